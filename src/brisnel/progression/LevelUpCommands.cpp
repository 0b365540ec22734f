#include "brisnel/progression/LevelUpCommands.h"

#include "brisnel/common/analytics/AnalyticsEvent.h"
#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/events/FacebookEvents.h"
#include "sorbel/core/Numbers.h"

using sorbel::EventOf;

namespace brisnel {

void XpEarnedCommand::execute() {
    XPModel& xp = *_stats->xp();
    xp.setPoints(xp.points() + _earned.points);
    const std::uint32_t before = xp.level();
    while (raiseLevel())
        ;
    if (xp.level() != before)
        bus().dispatchEvent(EventOf(LeveledUp{.level = xp.level(), .isBonusPending = _earned.isBonusPending}));
}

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
    bus().dispatchEvent(EventOf(LevelGained{
        .level = xp.level(), .points = xp.points(), .coinsAwarded = static_cast<double>(*next->coinsToAward)}));
    return true;
}

void SendLevelUpChangeCommand::execute() {
    _changes->record(proto::LevelUpChange{
        .xp = proto::XP{.level = _gained.level, .points = static_cast<std::uint64_t>(_gained.points)},
        .coinsToAward = sorbel::toInt32(_gained.coinsAwarded),
        .diamondsToAward = 0});
    _changes->flush();
}

void LevelUpProgressionCommand::execute() {
    bus().dispatchEvent(EventOf(ShowLevelUp{.level = _levelUp.level, .isBonusPending = _levelUp.isBonusPending}));
    bus().dispatchEvent(EventOf(SetFacebookScore{_levelUp.level}));
    bus().dispatchEvent(EventOf(CheckForUnlocks{}));
    bus().dispatchEvent(AnalyticsEvent(AnalyticsEvents::LEVEL_UP, {"level", "xp", "coins", "diamonds"}));
}

} // namespace brisnel
