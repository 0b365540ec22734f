#pragma once

#include "brisnel/common/AnalyticsRecorder.h"
#include "brisnel/common/ServerAccessSetupCommand.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/common/rest/GameServerCommand.h"
#include "brisnel/config/ConfigCommands.h"
#include "brisnel/download/GetDlcIndexCommand.h"
#include "brisnel/init/RequestBootstrapCommand.h"
#include "brisnel/save/FakeSaves.h"
#include "brisnel/save/SaveServiceAwareBehavior.h"
#include "platform/TemporaryStorage.h"
#include "platform/context/Context.h"
#include "platform/extension/NativeAlert.h"
#include "platform/files/Xml.h"
#include "platform/runtime/Loop.h"
#include "server/Server.h"
#include "sorbel/LogRecorder.h"
#include "sorbel/core/LocalizationService.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

/// The part of the game that speaks to the servers, as it runs on one device.
class AccessContext : public platform::Described<AccessContext, platform::Context> {
public:
    explicit AccessContext(int port) : _port(port) {}

protected:
    void startup() override {
        commandMap()->execute<sorbel::InjectLocalizationCommand>();
        injector()->mapSingleton<brisnel::AnalyticsService, AnalyticsRecorder>();
        injector()->mapSingleton<brisnel::SaveService, FakeSaves>();
        injector()->mapSingleton<brisnel::SaveServiceAwareBehavior>();
        injector()->mapSingleton<brisnel::LoginModel>();
        injector()->mapSingleton<brisnel::BrisnelConfigModel>();
        injector()->mapSingleton<brisnel::BuildConfigModel>();
        injector()->get<brisnel::BuildConfigModel>()->init(
            {{"client.version", "1.2-dev"}, {"device.platform.region", "US"}});
        commandMap()->execute<brisnel::ServerAccessSetupCommand>();
        using Request = brisnel::RestServiceCommandEvent;
        commandMap()->map<brisnel::RequestBootstrapCommand, Request>(Request::BOOTSTRAP);
        commandMap()->map<brisnel::GetDlcIndexCommand, Request>(Request::DLC_INDEX);
        commandMap()->map<brisnel::GetConfigIndexCommand, Request>(Request::CONFIG_INDEX);

        auto document = platform::parseXml(
            platform::files::read(platform::files::applicationDirectory() / "config/rest_config.xml"));
        for (pugi::xml_node server : document.document_element().child("environments").child("env").children())
            server.attribute("url") = fmt::format("http://127.0.0.1:{}/", _port).c_str();
        injector()->mapValue(
            platform::create<sorbel::RESTServiceManager>(sorbel::RESTServiceModel(document.document_element())));
    }

private:
    int _port;
};

/// The client and the real server, with the client's time in the test's hands.
class AccessFixture : public testing::Test {
protected:
    using Request = brisnel::RestServiceCommandEvent;

    AccessFixture() {
        platform::files::setApplicationDirectory(PACKED_CONTENT "/application");
        restart();
    }

    /// Ends the client, and starts it on the same device, with what it has kept.
    void restart() {
        context.reset();
        context = platform::create<AccessContext>(port);
        context->bus()->addEventListener(brisnel::AuthEvent::AUTH_COMPLETE, [this] { ++authenticated; });
    }
    template <class T>
    T& get() {
        return *context->injector()->template get<T>();
    }
    brisnel::AuthService& auth() { return get<brisnel::AuthService>(); }
    AnalyticsRecorder& analytics() { return dynamic_cast<AnalyticsRecorder&>(get<brisnel::AnalyticsService>()); }
    FakeSaves& saves() { return dynamic_cast<FakeSaves&>(get<brisnel::SaveService>()); }
    void dispatch(platform::Event&& event) { context->bus()->dispatchEvent(event); }

    bool waitFor(const std::function<bool()>& condition, double ms = 60'000) { return loop.runUntil(condition, ms); }
    bool signIn() {
        auth().beginAuth();
        return waitFor([this] { return isAuthorized(); });
    }
    bool isAuthorized() { return auth().state() == brisnel::AuthStates::AUTHORIZED; }
    bool waitForAlert() {
        return waitFor([] { return platform::NativeAlert::visible() != nullptr; });
    }
    /// The title of the alert that is up; empty when there is none.
    static std::string alert() {
        const auto* alert = platform::NativeAlert::visible();
        return alert ? alert->title() : "";
    }

    TemporaryStorage storage;
    LogRecorder log;
    /// Before the loop, whose end closes the connections that the server would wait for.
    server::Server server{PACKED_CONTENT "/downloads", storage / "server.db"};
    int port = server.start();
    platform::SteppedClock clock;
    platform::Clock::Replacement replacement{clock};
    platform::Loop loop{&clock};
    std::shared_ptr<AccessContext> context;
    int authenticated = 0;
};
