/*
 * Asks the server for the bootstrap without a session, and hands the answer to the configuration
 * model, the save behaviour and the kill switch. Then it starts the loading of both indexes, and
 * tells BootstrapLoaded once the game is initialized and the configuration index is there. The
 * callback of the request holds a pointer to the command, which keeps it alive until the answer
 * comes.
 */
#include "brisnel/init/RequestBootstrapCommand.h"

#include "brisnel/common/Barrier.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/rest/Server.h"
#include "brisnel/config/GetConfigIndexCommand.h"
#include "brisnel/download/GetDlcIndexCommand.h"
#include "brisnel/save/SaveServiceAwareBehavior.h"
#include "platform/context/CommandMap.h"
#include "sorbel/game/GameInitEvents.h"

namespace brisnel {
namespace {

struct GetBootstrap {
    static constexpr const char* endpoint = "bootstrap_proto";
    static constexpr auto session = Server::Session::none;
    static constexpr bool holdsGame = true;
    using Answer = proto::BootStrapConfig;

    static void write(Record& values) { values.set("Accept", "application/x-protobuf"); }
    static void check(const Answer& config) {
        // One address doesn't make up for the other: either one empty is enough to refuse the
        // answer.
        if (config.assetConfig->clientAssetBaseUrl->empty() || config.configSettings->configBaseUrl->empty())
            throw Error("The bootstrap lacks an address");
    }
};

} // namespace

void RequestBootstrapCommand::execute() {
    server().ask(GetBootstrap{},
                 [self = sharedFrom(this)](const proto::BootStrapConfig& config) { self->apply(config); });
}

void RequestBootstrapCommand::apply(const proto::BootStrapConfig& config) {
    injector().get<BrisnelConfigModel>()->bootstrapConfig = std::make_shared<const proto::BootStrapConfig>(config);
    injector().get<SaveServiceAwareBehavior>()->configure(*config.saveIntervalConfig, *injector().get<AuthService>());
    injector().get<KillSwitchService>()->apply(config);

    const auto barrier = std::make_shared<Barrier>();
    barrier->onComplete = [&bus = bus()] { bus.tell(BootstrapLoaded{}); };
    // Both waits are set up before the commands run, since an event told during their run would
    // otherwise be missed.
    barrier->waitFor(GameInitialized::TYPE, bus());
    barrier->waitFor(ConfigIndexLoaded::TYPE, bus());
    commandMap().execute<GetDlcIndexCommand>();
    commandMap().execute<GetConfigIndexCommand>();
}

} // namespace brisnel
