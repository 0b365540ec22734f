#include "brisnel/slots/freespins/FreeSpinModeMediator.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/FeatureEvents.h"
#include "brisnel/slots/action/PopUpActions.h"
#include "brisnel/slots/bonus/BonusChangeEvent.h"
#include "brisnel/slots/freespins/FreeSpinCommands.h"
#include "sorbel/game/audio/GameAudioViewEvents.h"

using namespace platform;
using namespace sorbel;

namespace brisnel {
namespace {

using namespace CommonIdentifiers;

/// The dice also say what a retrigger brings, and nothing promises one that can't come.
class FreeSpinPresentation : public SpinPresentation {
public:
    FreeSpinPresentation(MachineModeView& view, std::shared_ptr<const FreeSpinStateLogic> counts)
        : SpinPresentation(view), _counts(std::move(counts)) {}

protected:
    bool requirementsMet(const Category& category) const override {
        return (category.category != "max_retrigger" || _counts->hitMaxRetriggers()) &&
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
    return std::make_shared<FreeSpinStateLogic>(
        std::shared_ptr<FreeSpinModeTypeData>(state, &std::get<FreeSpinModeTypeData>(state->data)),
        *Shared<MachineModeModel>()->description()->freeSpin);
}

} // namespace

FreeSpinModeMediator::FreeSpinModeMediator(std::shared_ptr<FreeSpinModeView> view)
    : FreeSpinModeMediator(*view, makeCounts(view->slotConfig().id)) {}

FreeSpinModeMediator::FreeSpinModeMediator(FreeSpinModeView& view, std::shared_ptr<FreeSpinStateLogic> counts)
    : Described(view, std::make_unique<FreeSpinPresentation>(view, counts)), _counts(std::move(counts)) {}

void FreeSpinModeMediator::onRegister() {
    Described::onRegister();
    if (QuestsConditionsModel* const facts = quests())
        facts->minigameName = QuestsConditionsModel::MINIGAME_FREESPINS;
    setBetLevel(_stats->getSlot(modeName())->bonusModeState->betLevel, BetButtons::keep);
    view().bindEvent(FreeSpinModeView::START_FREE_SPINS, bound<&FreeSpinModeMediator::begin>(this));
    GameAudioViewEvents::triggerPlayMusic(view(), "Music_freespinloop");
    disableBtns();
    freeSpinView().showRemainingSpins(_counts->remainingSpins());
}

void FreeSpinModeMediator::begin() {
    autoSpinOn();
    doSpins();
}

bool FreeSpinModeMediator::applySpinCost() {
    if (_counts->remainingSpins() == 0)
        return false;
    _counts->onSpin();
    forgetQuestMilestones();
    return true;
}

void FreeSpinModeMediator::onSpinDone() {
    Described::onSpinDone();
    disableBtns();
    freeSpinView().showRemainingSpins(_counts->remainingSpins());
}

/// Also when the player leaves while the reels turn.
void FreeSpinModeMediator::sendSpinChange() {
    const AwardSummary& awards = awardSummary();
    if (const ActualAward* const coins = awards.getAwardSum(AWARD_COINS))
        _counts->onEarnedCoins(coins->delta);
    const ActualAward* const more = awards.getAwardSum(AWARD_FREESPINS);
    const std::uint32_t retrigger = more && !_counts->hitMaxRetriggers() ? static_cast<std::uint32_t>(more->delta) : 0;
    if (retrigger > 0)
        _counts->onEarnedFreeSpins(_counts->diceSum() ? _counts->diceSum() : retrigger);
    bus().dispatchEvent(
        BonusChangeEvent(BonusSpin{.bonusModeId = modeName(),
                                   .awards = BonusStateHelper::generateProtoAwardsFromActualAwards(awards.awardSums()),
                                   .retrigger = retrigger}));
}

void FreeSpinModeMediator::onSpinSequenceDone() {
    if (_counts->remainingSpins() > 0)
        Described::onSpinSequenceDone();
    else
        end();
}

void FreeSpinModeMediator::end() {
    cancelAutoSpinBase();
    if (QuestsConditionsModel* const facts = quests()) {
        facts->coinsEarned = _counts->earnedCoins();
        dispatch(QuestEvent::EVALUATE_QUEST_PROGRESS);
    }
    GameAudioViewEvents::triggerStopMusic(view());
    bus().dispatchEvent(BonusChangeEvent(
        BonusExit{.bonusModeId = modeName(), .awards = {toAward(AWARD_COINS, _counts->earnedCoins())}}));
    bus().dispatchEvent(BonusChangeEvent(BonusClear{modeName()}));
    dispatch(FreeSpinTransitionBackCommand::TYPE,
             record({{"source", modeName()},
                     {"destination", _catalogue->getParentSlotIdForBonusMode(modeName())},
                     {"FREESPIN_PACK", *view().slotConfig().bonusPanelsPack},
                     {"FREESPIN_COINS", _counts->earnedCoins()},
                     {"FREESPIN_AWARDED", _counts->freeSpinsAwarded()}}));
    view().enableHUDBtns();
}

} // namespace brisnel
