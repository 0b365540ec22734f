/*
 * Tells the bus of one or two achievement categories for each spin that has ended.
 */
#include "brisnel/achievements/CountSpinCommand.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/AchievementEvents.h"

namespace brisnel {

void CountSpinCommand::execute(const SpinEnded& spin) {
    const auto count = [this](const char* what) { bus().tell(TriggerAchievementCategory{what}); };
    // A free spin that wins coins tells only "spin".
    if (spin.awards.getAwardSum(CommonIdentifiers::AWARD_COINS) && !spin.isBonusPending && !spin.machine.isFreeSpins())
        count("spinAndWin");
    count("spin");
}

} // namespace brisnel
