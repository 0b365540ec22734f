#include "brisnel/progression/ProgressionSetupCommand.h"

namespace brisnel {

void ProgressionSetupCommand::execute() {
    on<XpEarnedCommand, ProgressionEvent>(ProgressionEvent::XP_EARNED);
}

void XpEarnedCommand::execute() {
    XPModel& xp = *_stats->xp();
    xp.setPoints(xp.points() + _points);
    const std::uint32_t before = xp.level();
    while (raiseLevel())
        ;
    if (xp.level() != before)
        bus().dispatchEvent(ProgressionEvent(ProgressionEvent::LEVELED_UP, xp.level(), _isBonusPending));
}

bool XpEarnedCommand::raiseLevel() {
    XPModel& xp = *_stats->xp();
    const proto::XPLevelConfig* const level = _catalogue->getXPLevelConfig(xp.level());
    if (!level || *level->xpToNextLevel == 0 || xp.points() < static_cast<double>(*level->xpToNextLevel))
        return false;
    const proto::XPLevelConfig* const next = _catalogue->getXPLevelConfig(xp.level() + 1);
    if (!next)
        return false;
    xp.setLevel(next->level);
    xp.setPoints(xp.points() - static_cast<double>(*level->xpToNextLevel));
    _changes->beginLevelUpChange(xp, next->coinsToAward);
    _changes->batchChange();
    _changes->flush();
    return true;
}

} // namespace brisnel
