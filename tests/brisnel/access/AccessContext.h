#pragma once

#include "brisnel/common/AnalyticsRecorder.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/PlayerAdmission.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/config/GetConfigIndexCommand.h"
#include "brisnel/init/LoadingCommands.h"
#include "brisnel/init/PlayerLoader.h"
#include "brisnel/init/ServerCommands.h"
#include "brisnel/login/LoginModel.h"
#include "brisnel/save/FakeSaves.h"
#include "brisnel/save/SaveServiceAwareBehavior.h"
#include "platform/context/Context.h"
#include "platform/files/Files.h"
#include "platform/files/Xml.h"
#include "sorbel/core/LocalizationService.h"
#include "sorbel/display/view/ViewComponentBuilderDirector.h"
#include "sorbel/rest/RESTServiceManager.h"

#include <fmt/format.h>

/// The part of the game that speaks to the servers, as it runs on one device.
class AccessContext : public platform::Described<AccessContext, platform::Context> {
public:
    explicit AccessContext(int port) : _port(port) {}

    /// Has the player loaded after the sign-in, and saved.
    void addPlayer() {
        platform::CommandMap& commands = *commandMap();
        commands.execute<brisnel::PlayerSetupCommand>();
        commands.execute<brisnel::MapSaveCommands>();
        commands.map<brisnel::InitBrisnelConfigCommand, brisnel::ConfigIndexLoaded>();
        injector()->mapSingleton<brisnel::PlayerLoader>();
        // The result is dropped: the call is there so that the loader exists from now on, and not
        // only once something asks for it.
        injector()->get<brisnel::PlayerLoader>();
    }
    /// Finds out what the game is made of.
    void start() { commandMap()->execute<brisnel::RequestBootstrapCommand>(); }

protected:
    void startup() override {
        commandMap()->execute<sorbel::InjectLocalizationCommand>();
        // AccessFixture casts this service and the next back to these types with a dynamic_cast to
        // a reference, which throws std::bad_cast when another implementation is mapped.
        injector()->mapSingleton<brisnel::AnalyticsService, AnalyticsRecorder>();
        injector()->mapSingleton<brisnel::SaveService, FakeSaves>();
        injector()->mapSingleton<brisnel::SaveServiceAwareBehavior>();
        injector()->mapSingleton<brisnel::LoginModel>();
        injector()->mapSingleton<brisnel::BrisnelConfigModel>();
        injector()->mapSingleton<brisnel::PlayerAdmission>();
        injector()->mapSingleton<brisnel::BuildConfigModel>();
        injector()->mapSingleton<sorbel::ViewComponentBuilderDirector>();
        injector()->get<brisnel::BuildConfigModel>()->init(
            {{"client.version", "1.2-dev"}, {"device.platform.region", "US"}});
        commandMap()->execute<brisnel::ServerAccessSetupCommand>();

        auto document = platform::parseXml(
            platform::files::read(platform::files::applicationDirectory() / "config/rest_config.xml"));
        for (pugi::xml_node server : document.document_element().child("environments").child("env").children())
            server.attribute("url") = fmt::format("http://127.0.0.1:{}/", _port).c_str();
        // Comes after the loop, because the model is built from the document as it is now.
        injector()->mapValue(
            platform::create<sorbel::RESTServiceManager>(sorbel::RESTServiceModel(document.document_element())));
    }

private:
    // Fixed at construction, since startup() writes it into the urls; another port takes another
    // context.
    int _port;
};
