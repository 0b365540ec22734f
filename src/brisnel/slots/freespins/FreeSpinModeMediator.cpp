/*
 * Runs a machine's free spins as a loop of automatic spins. The view's first tick leads to begin,
 * and goOn then either lets the base class carry on or calls end, depending on the spins left.
 * applySpinCost takes a spin off the count before its result is booked, and sendSpinChange adds
 * what it won. The mediator and its presentation share one FreeSpinStateLogic that writes straight
 * into the player's bonus state. Whether a retrigger still counts is fixed in applySpinCost and
 * holds until the next spin.
 */
#include "brisnel/slots/freespins/FreeSpinModeMediator.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/slots/action/PopUpActions.h"
#include "brisnel/slots/bonus/BonusChanges.h"
#include "brisnel/slots/freespins/FreeSpinCommands.h"
#include "sorbel/game/audio/GameAudioViewEvents.h"

namespace brisnel {
namespace {

using namespace CommonIdentifiers;

/// The dice also say what a retrigger brings, and nothing promises one that can't come.
class FreeSpinPresentation : public SpinPresentation {
public:
    FreeSpinPresentation(MachineModeView& view, std::shared_ptr<const FreeSpinStateLogic> counts)
        : SpinPresentation(view), _counts(std::move(counts)) {}

protected:
    // The category for reaching the limit passes only if the spin began with no retrigger left.
    // The spin that uses up the last retrigger therefore doesn't show it yet.
    bool requirementsMet(const Category& category) const override {
        return (category.category != MAX_RETRIGGER_RESULT_CATEGORY || _counts->hitMaxRetriggers()) &&
               SpinPresentation::requirementsMet(category);
    }
    void addActionToQueue(const std::shared_ptr<WinCyclerActionBase>& action) override {
        if (const auto retrigger = std::dynamic_pointer_cast<ShowFreeSpinsRetriggerAction>(action))
            retrigger->setFreeSpinsOverride(_counts->diceSum());
        SpinPresentation::addActionToQueue(action);
    }

private:
    std::shared_ptr<const FreeSpinStateLogic> _counts;
};

/// Counts in the state of the machine that the free spins belong to.
std::shared_ptr<FreeSpinStateLogic> makeCounts(const std::string& mode) {
    const std::shared_ptr<BonusModeStateData> state = Shared<PlayerStatsModel>()->getSlot(mode)->bonusModeState;
    // The pointer refers to the free spin data inside the state but shares ownership of the whole
    // state, so the data can't be freed under the counter. std::get throws if the state holds
    // another kind of bonus.
    return std::make_shared<FreeSpinStateLogic>(
        std::shared_ptr<FreeSpinModeTypeData>(state, &std::get<FreeSpinModeTypeData>(state->data)),
        *Shared<MachineModeModel>()->description()->freeSpin);
}

} // namespace

FreeSpinModeMediator::FreeSpinModeMediator(std::shared_ptr<FreeSpinModeView> view)
    : FreeSpinModeMediator(*view, makeCounts(view->slotConfig().id)) {}

// The presentation gets a copy of the pointer first. The move into _counts comes later, because
// bases are initialised before members.
FreeSpinModeMediator::FreeSpinModeMediator(FreeSpinModeView& view, std::shared_ptr<FreeSpinStateLogic> counts)
    : Described(view, std::make_unique<FreeSpinPresentation>(view, counts),
                Rules{.isUpToPlayer = false, .hasBonus = false}),
      _counts(std::move(counts)) {}

void FreeSpinModeMediator::onRegister() {
    Described::onRegister();
    // The spins are played at the bet level kept in the bonus state, not at one chosen on this
    // screen.
    bets().setLevel(_stats->getSlot(machine().slotId)->bonusModeState->betLevel);
    view().bindEvent(FreeSpinModeView::START_FREE_SPINS, bound<&FreeSpinModeMediator::begin>(this));
    GameAudioViewEvents::triggerPlayMusic(view(), "Music_freespinloop");
    view().disableBtns();
    showRemainingSpins();
}

void FreeSpinModeMediator::showRemainingSpins() {
    static_cast<FreeSpinModeView&>(view()).showRemainingSpins(_counts->remainingSpins());
}

void FreeSpinModeMediator::begin() {
    autoSpinOn();
    goOn();
}

std::optional<SpinCost> FreeSpinModeMediator::applySpinCost() {
    // The count is unsigned, so a spin must be left here; goOn checks that before it continues.
    // With 7 left and 0 played this gives 6 and 1, and the sum of both stays the number awarded.
    _counts->onSpin();
    return SpinCost{.awardId = {}, .bet = _model->evaluator().bet()};
}

/// Also when the player leaves while the reels turn.
void FreeSpinModeMediator::sendSpinChange(const AwardSummary& awards) {
    if (const ActualAward* const coins = awards.getAwardSum(AWARD_COINS))
        _counts->onEarnedCoins(coins->delta);
    const ActualAward* const more = awards.getAwardSum(AWARD_FREESPINS);
    const std::uint32_t retrigger = more && !_counts->hitMaxRetriggers() ? static_cast<std::uint32_t>(more->delta) : 0;
    // Where there are dice, their sum replaces the number that the reels award: with dice 3 and 4,
    // an award of 10 adds 7 spins. At the limit retrigger is 0 and the count stays as it is.
    if (retrigger > 0)
        _counts->onEarnedFreeSpins(_counts->diceSum() ? _counts->diceSum() : retrigger);
    bus().tell(BonusSpin{{.modeId = machine().modeId,
                          .awards = BonusStateHelper::generateProtoAwardsFromActualAwards(awards.awardSums()),
                          .retrigger = retrigger}});
    showRemainingSpins();
}

void FreeSpinModeMediator::goOn() {
    // A state that comes back with no spins left goes straight to the end, without a spin.
    if (_counts->remainingSpins() > 0)
        Described::goOn();
    else
        end();
}

void FreeSpinModeMediator::end() {
    autoSpinOff();
    bus().tell(BonusGameEnded{.coinsEarned = _counts->earnedCoins()});
    GameAudioViewEvents::triggerStopMusic(view());
    // They were paid spin by spin.
    bus().tell(BonusExit{
        {.modeId = machine().modeId, .commitAward = false, .awards = {toAward(AWARD_COINS, _counts->earnedCoins())}}});
    bus().tell(BonusClear{machine().modeId});
    // By now no spins remain, so the number awarded equals the number played: 7 from the dice and
    // one retrigger of 7 give 14.
    bus().tell(LeaveFreeSpins{.modeId = machine().modeId,
                              .slotId = machine().slotId,
                              .panelsPack = *view().slotConfig().bonusPanelsPack,
                              .coins = _counts->earnedCoins(),
                              .spins = _counts->freeSpinsAwarded()});
}

} // namespace brisnel
