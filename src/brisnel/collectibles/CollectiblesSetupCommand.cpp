/*
 * Ties the collections into the game. The command shares both models first, has their
 * configurations loaded once the catalogue is initialized, and then binds commands to events and
 * mediators to views. The loading callbacks look up the shared models and fill them when a
 * configuration arrives.
 */
#include "brisnel/collectibles/CollectiblesAchievements.h"
#include "brisnel/collectibles/CollectiblesButtonView.h"
#include "brisnel/collectibles/CollectiblesCommands.h"
#include "brisnel/collectibles/CollectiblesLuckyPacksDialogMediator.h"
#include "brisnel/collectibles/CollectiblesMediator.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/config/ConfigService.h"

namespace brisnel {
namespace {

/// The rules also need the catalogue.
void loadConfigurations() {
    const Shared<ConfigService> configurations;
    // The catalogue's own configuration is read when the rules arrive, not when they are
    // requested.
    configurations->getConfig<proto::CollectiblesConfig>(
        "collectibles_config", [rules = Shared<CollectiblesConfigModel>(), catalogue = Shared<BrisnelConfigModel>()](
                                   auto config) { rules->initWithConfig(std::move(config), catalogue->config()); });
    configurations->getConfig<proto::CollectiblesUIConfig>(
        "collectibles_ui_config",
        [look = Shared<CollectiblesUIConfigModel>()](auto config) { look->initFromConfig(std::move(config)); });
}

} // namespace

void CollectiblesSetupCommand::execute() {
    share<CollectiblesConfigModel>();
    share<CollectiblesUIConfigModel>();
    // Both requests wait for the catalogue, because the rules are initialized with its
    // configuration.
    injector().get<BrisnelConfigModel>()->whenInitialized(&loadConfigurations);
    addLayoutWord<CollectiblesButtonView>("CollectiblesButtonComponent");
    mediate<CollectiblesButtonView, CollectiblesButtonMediator>();
    on<AwardLuckyPacksCommand>();
    on<PromiseFirstPackCommand>();
    on<ExplainLuckyPacksCommand>();
    on<OpenCollectiblesDialogCommand<CollectiblesLuckyPacksDialogView>, OpenLuckyPacks>();
    mediate<CollectiblesLuckyPacksDialogView, CollectiblesLuckyPacksDialogMediator>();
    on<OpenCollectiblesDialogCommand<CollectiblesView>, OpenCollectibles>();
    mediate<CollectiblesView, CollectiblesMediator>();
    // Bound to two events: the check runs when the player is ready and also whenever the
    // collections are opened.
    on<CheckCollectiblesAchievementsAfterAuthCommand, PlayerReady, OpenCollectibles>();
}

} // namespace brisnel
