#include "brisnel/collectibles/AwardLuckyPacksCommand.h"
#include "brisnel/collectibles/CollectiblesAchievements.h"
#include "brisnel/collectibles/CollectiblesButtonView.h"
#include "brisnel/collectibles/CollectiblesConfigLoader.h"
#include "brisnel/collectibles/CollectiblesLuckyPacksDialogMediator.h"
#include "brisnel/collectibles/CollectiblesMediator.h"
#include "brisnel/collectibles/ExplainLuckyPacksCommand.h"
#include "brisnel/collectibles/OpenCollectiblesDialogCommand.h"
#include "brisnel/collectibles/PromiseFirstPackCommand.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/events/PlayerEvents.h"

namespace brisnel {

void CollectiblesSetupCommand::execute() {
    share<CollectiblesConfigModel>();
    share<CollectiblesUIConfigModel>();
    start<CollectiblesConfigLoader>();
    addLayoutWord<CollectiblesButtonView>("CollectiblesButtonComponent");
    mediate<CollectiblesButtonView, CollectiblesButtonMediator>();
    on<AwardLuckyPacksCommand>();
    on<PromiseFirstPackCommand>();
    on<ExplainLuckyPacksCommand>();
    on<OpenCollectiblesDialogCommand<CollectiblesLuckyPacksDialogView>, OpenLuckyPacks>();
    mediate<CollectiblesLuckyPacksDialogView, CollectiblesLuckyPacksDialogMediator>();
    on<OpenCollectiblesDialogCommand<CollectiblesView>, OpenCollectibles>();
    mediate<CollectiblesView, CollectiblesMediator>();
    on<CheckCollectiblesAchievementsAfterAuthCommand, PlayerLoaded>();
}

} // namespace brisnel
