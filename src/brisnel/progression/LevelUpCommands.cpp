/*
 * Turns earned experience into levels and passes the result on over the bus. One award can cross
 * several levels: LevelGained is told for each of them, LeveledUp once at the end. The first leads
 * to a save record, the second to the dialog, the score, the unlock check and analytics.
 */
#include "brisnel/progression/LevelUpCommands.h"

#include "brisnel/common/analytics/AnalyticsEvent.h"
#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/events/FacebookEvents.h"
#include "proto/SaveChange.h"
#include "sorbel/core/Numbers.h"

namespace brisnel {

void XpEarnedCommand::execute(const XpEarned& earned) {
    XPModel& xp = *_stats->xp();
    xp.setPoints(xp.points() + earned.points);
    // Kept to find out below whether the loop raised anything, as raiseLevel() changes the model
    // in place.
    const std::uint32_t before = xp.level();
    while (raiseLevel())
        ;
    if (xp.level() != before)
        bus().tell(LeveledUp{.level = xp.level(), .isBonusPending = earned.isBonusPending});
}

// Takes one step per call and carries the surplus over. With 250 points, and levels 1 and 2 taking
// 100 and 120, two calls lead to level 3 with 30 points left.
bool XpEarnedCommand::raiseLevel() {
    XPModel& xp = *_stats->xp();
    const proto::XPLevelConfig* const level = _catalogue->getXPLevelConfig(xp.level());
    // A level that doesn't say what the next one takes is the last.
    if (!level || *level->xpToNextLevel == 0 || xp.points() < static_cast<double>(*level->xpToNextLevel))
        return false;
    const proto::XPLevelConfig* const next = _catalogue->getXPLevelConfig(xp.level() + 1);
    if (!next)
        return false;
    xp.setLevel(next->level);
    xp.setPoints(xp.points() - static_cast<double>(*level->xpToNextLevel));
    bus().tell(LevelGained{
        .level = xp.level(), .points = xp.points(), .coinsAwarded = static_cast<double>(*next->coinsToAward)});
    return true;
}

void SendLevelUpChangeCommand::execute(const LevelGained& gained) {
    _changes->record(proto::LevelUpChange{
        .xp = proto::XP{.level = gained.level, .points = static_cast<std::uint64_t>(gained.points)},
        .coinsToAward = toInt32(gained.coinsAwarded),
        .diamondsToAward = 0});
    // Flushed for each level gained, so a jump over two levels makes two records and two flushes.
    _changes->flush();
}

void LevelUpProgressionCommand::execute(const LeveledUp& levelUp) {
    bus().tell(ShowLevelUp{.level = levelUp.level, .isBonusPending = levelUp.isBonusPending});
    bus().tell(SetFacebookScore{levelUp.level});
    bus().tell(CheckForUnlocks{});
    bus().tell(AnalyticsEvent(AnalyticsEvents::LEVEL_UP, {"level", "xp", "coins", "diamonds"}));
}

} // namespace brisnel
