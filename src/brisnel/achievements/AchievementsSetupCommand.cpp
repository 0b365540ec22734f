#include "brisnel/achievements/AchievementsManager.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/events/MachineEvents.h"

namespace brisnel {
namespace {

/// Each spin is a step, and each win another one.
class CountSpinCommand : public CommandOn<CountSpinCommand, SpinEnded> {
public:
    void execute(const SpinEnded& spin) override {
        const bool hasWon = spin.awards.getAwardSum(CommonIdentifiers::AWARD_COINS);
        if (hasWon && !spin.isBonusPending && !spin.machine.isFreeSpins())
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
