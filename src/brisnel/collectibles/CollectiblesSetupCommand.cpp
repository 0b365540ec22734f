#include "brisnel/collectibles/CollectiblesSetupCommand.h"

#include "brisnel/collectibles/AwardLuckyPacksCommand.h"

namespace brisnel {

void CollectiblesSetupCommand::execute() {
    on<AwardLuckyPacksCommand, SpinEnded>();
}

} // namespace brisnel
