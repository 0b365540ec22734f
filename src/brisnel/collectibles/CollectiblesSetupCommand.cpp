#include "brisnel/collectibles/CollectiblesSetupCommand.h"

#include "brisnel/collectibles/AwardLuckyPacksCommand.h"
#include "brisnel/collectibles/CollectiblesButtonView.h"

namespace brisnel {

void CollectiblesSetupCommand::execute() {
    addLayoutWord<CollectiblesButtonView>("CollectiblesButtonComponent");
    mediate<CollectiblesButtonView, CollectiblesButtonMediator>();
    on<AwardLuckyPacksCommand, SpinEnded>();
}

} // namespace brisnel
