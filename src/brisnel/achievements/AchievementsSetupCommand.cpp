#include "brisnel/achievements/AchievementsManager.h"
#include "brisnel/common/Awards.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/events/MachineEvents.h"

namespace brisnel {
namespace {

/// Each spin is a step, and each win another one.
class CountSpinCommand : public CommandOn<CountSpinCommand, SpinEnded> {
public:
    void execute(const SpinEnded& spin) override {
        if (numWins(spin.awards) > 0 && !spin.isBonusPending && !spin.machine.isFreeSpins())
            bus().tell(TriggerAchievementCategory{"spinAndWin"});
        bus().tell(TriggerAchievementCategory{"spin"});
    }
};

} // namespace

void AchievementsSetupCommand::execute() {
    start<AchievementsManager>();
    on<CountSpinCommand>();
}

} // namespace brisnel
