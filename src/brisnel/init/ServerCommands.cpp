/*
 * Leads from the build's properties to a session. HandleBrisnelPropertiesLoadedCommand sets up a
 * barrier over the login networks and ServersFound, and tells FindServers.
 * LoadRestServiceConfigCommand reads the servers, shares their client and asks for the bootstrap,
 * and turns BootstrapLoaded into ServersFound. That event lets the networks begin, and when each
 * of them has reported, the barrier calls beginAuth().
 */
#include "brisnel/init/ServerCommands.h"

#include "brisnel/Options.h"
#include "brisnel/common/Barrier.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/ServerEvents.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/rest/Server.h"
#include "brisnel/config/GetConfigIndexCommand.h"
#include "brisnel/download/GetDlcIndexCommand.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "brisnel/login/LoginModel.h"
#include "brisnel/save/SaveServiceAwareBehavior.h"
#include "platform/context/CommandMap.h"
#include "platform/core/Log.h"
#include "platform/files/Xml.h"
#include "sorbel/game/GameInitEvents.h"
#include "sorbel/rest/RESTServiceManager.h"

namespace brisnel {
namespace {

constexpr const char* REST_CONFIG_PATH = "config/rest_config.xml";

/// The servers of the build, or the one that the program was told.
RESTServiceModel readServices(const std::optional<std::string>& server) {
    auto document = parseXml(files::read(files::applicationDirectory() / REST_CONFIG_PATH));
    // The address that was told replaces that of each server element, at any depth, so that they
    // all lead to the same place. Without one, the addresses of the file stand.
    if (server)
        for (const auto& match : document.select_nodes("//server"))
            match.node().attribute("url") = server->c_str();
    return RESTServiceModel(document.document_element());
}

struct GetBootstrap {
    static constexpr const char* endpoint = "bootstrap_proto";
    static constexpr auto session = Server::Session::none;
    static constexpr bool holdsGame = true;
    using Answer = proto::BootStrapConfig;

    static void write(Record& values) { values.set("Accept", "application/x-protobuf"); }
    static void check(const Answer& config) {
        if (config.assetConfig->clientAssetBaseUrl->empty() || config.configSettings->configBaseUrl->empty())
            throw Error("The bootstrap lacks an address");
    }
};

void applyBootstrap(const proto::BootStrapConfig& config) {
    Shared<BrisnelConfigModel>()->bootstrapConfig = std::make_shared<const proto::BootStrapConfig>(config);
    Shared<SaveServiceAwareBehavior>()->configure(*config.saveIntervalConfig, *Shared<AuthService>());
    Shared<KillSwitchService>()->apply(config);

    const Shared<Bus> bus;
    const auto barrier = std::make_shared<Barrier>();
    // Captures the bus itself and not the local handle, which ends with this function, while the
    // barrier completes later.
    barrier->onComplete = [&bus = *bus] { bus.tell(BootstrapLoaded{}); };
    // The waits come before the commands below, so that an event told during their run isn't
    // missed.
    barrier->waitFor(GameInitialized::TYPE, *bus);
    barrier->waitFor(ConfigIndexLoaded::TYPE, *bus);
    Shared<CommandMap>()->execute<GetDlcIndexCommand, GetConfigIndexCommand>();
}

/// Whoever can't begin holds up nobody.
void init(ILoginEndpoint& endpoint, Bus& bus) {
    try {
        endpoint.init();
    } catch (const std::exception& error) {
        logError("A network can't begin: {}", error.what());
        // Takes the place of the event that the network would have told. The barrier waits for it,
        // and without it beginAuth() would not run.
        bus.dispatchEvent(Event(endpoint.outcomes().initialized));
    }
}

} // namespace

void HandleBrisnelPropertiesLoadedCommand::execute() {
    // The sign-in depends on which other accounts the player is signed in with.
    const auto barrier = std::make_shared<Barrier>();
    barrier->onComplete = [session = injector().get<AuthService>()] { session->beginAuth(); };
    for (const auto& [type, endpoint] : injector().get<LoginModel>()->endpoints()) {
        // With two networks the barrier waits for three events: one from each network, and
        // ServersFound.
        barrier->waitFor(endpoint->outcomes().initialized, bus());
        // Who signed in there any sooner would come to a game that isn't there yet.
        bus().once<ServersFound>([endpoint, &bus = bus()] { init(*endpoint, bus); });
    }
    barrier->waitFor(ServersFound::TYPE, bus());
    // Told last, because the servers may be found at once, and by then the barrier and the
    // networks have to be listening.
    bus().tell(FindServers{});
}

void LoadRestServiceConfigCommand::execute() {
    try {
        injector().mapValue(create<RESTServiceManager>(readServices(injector().get<Options>()->server)));
    } catch (const std::exception& error) {
        const auto self = sharedFrom(this);
        injector().get<ErrorHandlingService>()->displayInstallationError(error.what(), [self] { self->execute(); });
        // Nothing below may be set up yet: the next try goes through this method again, and would
        // add the listeners a second time.
        return;
    }
    // Whoever has mistyped the address looks at the terminal. The alert speaks of the network.
    if (const auto& server = injector().get<Options>()->server)
        bus().once<ServerAnswered>([server](const ServerAnswered& answer) {
            if (!answer.isWell)
                fmt::print(stderr, "No game server answers at {}\n", *server);
        });
    // Set up before the request goes out, so that the answer finds a listener.
    bus().once<BootstrapLoaded>([&bus = bus()] { bus.tell(ServersFound{}); });
    commandMap().execute<RequestBootstrapCommand>();
}

void RequestBootstrapCommand::execute() {
    server().ask(GetBootstrap{}, applyBootstrap);
}

} // namespace brisnel
