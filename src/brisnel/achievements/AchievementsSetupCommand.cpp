#include "brisnel/achievements/AchievementsSetupCommand.h"

#include "brisnel/achievements/AchievementsManager.h"
#include "brisnel/achievements/CountSpinCommand.h"

namespace brisnel {

void AchievementsSetupCommand::execute() {
    start<AchievementsManager>();
    on<CountSpinCommand>();
}

} // namespace brisnel
