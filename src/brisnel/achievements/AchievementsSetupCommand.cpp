#include "brisnel/achievements/AchievementsManager.h"
#include "brisnel/achievements/CountSpinCommand.h"
#include "brisnel/common/Features.h"

namespace brisnel {

void AchievementsSetupCommand::execute() {
    start<AchievementsManager>();
    on<CountSpinCommand>();
}

} // namespace brisnel
