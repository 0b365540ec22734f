#include "brisnel/progression/LevelUpCommands.h"

#include "brisnel/common/analytics/AnalyticsEvent.h"
#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/common/events/FeatureEvents.h"
#include "brisnel/common/events/ProgressionEvent.h"

using platform::create;
using platform::record;
using sorbel::TarnelDataEvent;

namespace brisnel {

void XpEarnedCommand::execute() {
    XPModel& xp = *_stats->xp();
    xp.setPoints(xp.points() + _points);
    const std::uint32_t before = xp.level();
    while (raiseLevel())
        ;
    if (xp.level() != before)
        bus().dispatchEvent(TarnelDataEvent(ProgressionEvent::LEVELED_UP,
                                            record({{"level", xp.level()}, {"bonusPending", _isBonusPending}})));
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

    const auto reached = create<XPModel>();
    reached->setLevel(xp.level());
    reached->setPoints(xp.points());
    bus().dispatchEvent(TarnelDataEvent(ProgressionEvent::SEND_LEVEL_UP_CHANGE,
                                        record({{"xp", reached}, {"coinsAwarded", *next->coinsToAward}})));
    return true;
}

void SendLevelUpChangeCommand::execute() {
    _changes->beginLevelUpChange(*_xp, _coinsAwarded);
    _changes->batchChange();
    _changes->flush();
}

void LevelUpProgressionCommand::execute() {
    bus().dispatchEvent(TarnelDataEvent(ProgressionEvent::SHOW_LEVEL_UP_DIALOG, _levelUp));
    bus().dispatchEvent(TarnelDataEvent(FacebookEvents::SET_SCORE_REQUEST, _levelUp));
    bus().dispatchEvent(platform::Event(SlotEvents::CHECK_FOR_UNLOCKS));
    bus().dispatchEvent(AnalyticsEvent(AnalyticsEvents::LEVEL_UP, {"level", "xp", "coins", "diamonds"}));
}

} // namespace brisnel
