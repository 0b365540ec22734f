#include "brisnel/achievements/AchievementsManager.h"
#include "brisnel/common/Awards.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/events/MachineEvents.h"

namespace brisnel {
namespace {

/// Each spin is a step, whether it was paid or free, and each win another one.
class CountSpinCommand : public CommandOn<CountSpinCommand, SpinEnded> {
public:
    void execute(const SpinEnded& spin) override {
        if (numWins(spin.awards) > 0)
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
