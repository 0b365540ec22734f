/*
 * Carries a player from experience to levels and from levels to machines. Earned points raise the
 * level step by step, each step being recorded and flushed, and the whole jump is then announced
 * once with its first and last level. That announcement also asks for an unlock check, which goes
 * through the catalogue and tells of suites and machines to be unlocked. The commands for those
 * record the change, and the machine's marks its model as owned.
 */
#include "brisnel/progression/ProgressionCommands.h"

#include "brisnel/common/analytics/AnalyticsEvent.h"
#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/events/FacebookEvents.h"
#include "proto/SaveChange.h"

namespace brisnel {

void XpEarnedCommand::execute(const XpEarned& earned) {
    XPModel& xp = *_stats->xp();
    xp.setPoints(xp.points() + earned.points);
    const std::uint32_t before = xp.level();
    while (raiseLevel())
        ;
    // Carries the whole range, so that the dialog can sum up all levels crossed. Going from 3 to 5
    // tells LeveledUp once, with 3 and 5, after two LevelGained.
    if (xp.level() != before)
        bus().tell(LeveledUp{{before, xp.level(), earned.isBonusPending}});
}

// Pays for one level and keeps the rest. With 250 points, and levels 1 and 2 taking 100 and 120,
// it succeeds twice and leaves level 3 with 30 points.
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
    // The price is that of the level just left. It was checked above, so the points can't fall
    // below zero.
    xp.setPoints(xp.points() - static_cast<double>(*level->xpToNextLevel));
    bus().tell(LevelGained{
        .level = xp.level(), .points = xp.points(), .coinsAwarded = static_cast<double>(*next->coinsToAward)});
    return true;
}

void SendLevelUpChangeCommand::execute(const LevelGained& gained) {
    // The record holds whole points: 30.7 goes out as 30, while the model keeps the fraction.
    _changes->record(proto::LevelUpChange{
        .xp = proto::XP{.level = gained.level, .points = static_cast<std::uint64_t>(gained.points)},
        .coinsToAward = static_cast<std::int64_t>(gained.coinsAwarded),
        .diamondsToAward = 0});
    _changes->flush();
}

void LevelUpProgressionCommand::execute(const LeveledUp& levelUp) {
    bus().tell(ShowLevelUp{levelUp});
    bus().tell(SetFacebookScore{levelUp.level});
    bus().tell(CheckForUnlocks{});
    bus().tell(AnalyticsEvent(AnalyticsEvents::LEVEL_UP, {"level", "xp", "coins", "diamonds"}));
}

void CheckForSlotUnlocksCommand::execute() {
    // Comes first because the loop below decides by the slot models.
    _stats->updateModelsBasedOffXP();
    for (const std::string& suiteId : _catalogue->suiteIds())
        for (const std::string& slotId : _catalogue->getSlotIdsInSuite(suiteId)) {
            if (!isToBeUnlocked(slotId))
                continue;
            // The suite is announced before its machine, so UnlockSuite is told ahead of the
            // UnlockMachine that needs it.
            if (!_stats->hasSuiteProgress(suiteId))
                unlockSuite(suiteId);
            bus().tell(UnlockMachine{slotId});
        }
}

// Expects both a config and a model for the id, as neither is tested for null.
bool CheckForSlotUnlocksCommand::isToBeUnlocked(const std::string& slotId) const {
    return _catalogue->getSlotConfigById(slotId)->unlockLevel <= _stats->xp()->level() &&
           !_stats->getSlot(slotId)->persisted;
}

void CheckForSlotUnlocksCommand::unlockSuite(const std::string& suiteId) {
    _stats->suiteProgress().push_back(_stats->getSuiteProgress(suiteId));
    bus().tell(UnlockSuite{suiteId});
}

void SuiteUnlockCommand::execute(const UnlockSuite& event) {
    _changes->record(proto::SuiteUnlockChange{.suiteProgressId = event.suiteId});
}

void SlotUnlockCommand::execute(const UnlockMachine& event) {
    const std::shared_ptr<SlotModel> slot = _stats->getSlot(event.slotId);
    if (!slot || slot->isTransitionElement)
        return;
    // Keeps isToBeUnlocked() from choosing this machine again. Transition elements left above
    // without the mark, so they are told of at each check and dropped here.
    slot->persisted = true;
    _changes->record(proto::SlotUnlockChange{.machineId = event.slotId, .suiteProgressId = slot->suiteId});
}

} // namespace brisnel
