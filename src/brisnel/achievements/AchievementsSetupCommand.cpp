#include "brisnel/achievements/AchievementsSetupCommand.h"

#include "brisnel/achievements/CountSpinCommand.h"

namespace brisnel {

void AchievementsSetupCommand::execute() {
    on<CountSpinCommand, SpinEnded>();
}

} // namespace brisnel
