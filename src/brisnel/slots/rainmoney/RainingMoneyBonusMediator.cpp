#include "brisnel/slots/rainmoney/RainingMoneyBonusMediator.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/DirectionConstants.h"
#include "brisnel/common/events/FeatureEvents.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/slots/bonus/BonusChangeEvent.h"
#include "sorbel/core/AutoProfiler.h"
#include "sorbel/game/audio/GameAudioViewEvents.h"

#include <algorithm>

using namespace platform;
using namespace sorbel;

namespace brisnel {
namespace {

AutoProfilerEvent profile(const EventType& type) {
    return {type, "RainingMoneyBonus", AutoProfilerEnum::FPS};
}

} // namespace

void RainingMoneyBonusMediator::dispatch(const EventType& type, std::shared_ptr<Record> data) {
    bus().dispatchEvent(TarnelDataEvent(type, std::move(data)));
}

void RainingMoneyBonusMediator::onRegister() {
    using Self = RainingMoneyBonusMediator;
    view().bindEvent(RainingMoneyCloudView::CLOUD_CLICKED, bound<&Self::onCloudClicked>(this));
    view().bindEvent(RainingMoneyBonusView::PICK_ANIMATION_COMPLETE, bound<&Self::onPickAnimationComplete>(this));
    view().bindEvent(RainingMoneyBonusView::READY_TO_SHOW_RESULTS, bound<&Self::showResults>(this));
    view().bindEvent(RainingMoneyBonusView::RESULTS_DISMISSED, bound<&Self::leave>(this));
    GameAudioViewEvents::triggerPlayMusic(view(), "Raining_money_loop");
    bus().addEventListener(BonusUpsellEvents::ACCEPT_BONUS_UPSELL_RETRY, bound<&Self::retry>(this));
    bus().addEventListener(BonusUpsellEvents::DECLINE_BONUS_UPSELL_RETRY, bound<&Self::finish>(this));
    bus().dispatchEvent(profile(AutoProfilerEvent::BEGIN));
    dispatch(TutorialPopupEvents::GENERIC_TUTORIAL, record({{"type", view().name()}}));
}

/// Whoever leaves while the results are shown has them all the same.
void RainingMoneyBonusMediator::onRemove() {
    if (_isPaid)
        saveEnd();
    bus().dispatchEvent(profile(AutoProfilerEvent::END));
}

// ---- A pick

void RainingMoneyBonusMediator::onCloudClicked(const IDataEvent& event) {
    const auto pick = static_cast<std::size_t>(event.get("pick").integer());
    favourFirstTimer(pick);
    const Picks clouds = whatCloudsHave();
    const Picker round = _game->pickerForLevel();
    const std::optional<std::uint32_t> choice = _game->pick(pick);
    if (!choice)
        return;
    BonusPick change{.bonusModeId = _game->modeId,
                     .level = round.level,
                     .index = round.index,
                     .choice = *choice,
                     .advance = round.awards[pick].type == PickerResult::Type::ADVANCE};
    if (clouds[pick]) {
        view().awarded(*clouds[pick]);
        change.awards.push_back(*clouds[pick]);
    }
    view().startPickAnimation(pick, clouds);
    bus().dispatchEvent(BonusChangeEvent(std::move(change)));
}

/// Who has never come to the last round picks coins until then, and diamonds there, if there are any.
void RainingMoneyBonusMediator::favourFirstTimer(std::size_t pick) {
    const std::uint32_t flag = _firstTimes->getConfigMapping(endFlag());
    const bool isFirstTimer = !_stats->firstTimeFlagModel()->hasSeen(flag);
    if (isLastRound())
        dispatch(TutorialPopupEvents::MARK_TUTORIAL_SEEN, record({{"id", flag}}));
    std::vector<PickerResult>& results = _game->pickers.at(_game->pickerLevel).awards;
    if (!isFirstTimer || pick >= results.size())
        return;
    const std::string_view favoured =
        isLastRound() ? CommonIdentifiers::AWARD_DIAMONDS : CommonIdentifiers::AWARD_COINS;
    for (std::size_t turn = 0; turn < results.size() && results[pick].name != favoured; ++turn)
        std::ranges::rotate(results, results.begin() + 1);
}

RainingMoneyBonusMediator::Picks RainingMoneyBonusMediator::whatCloudsHave() const {
    Picks clouds;
    for (const PickerResult& result : _game->pickerForLevel().awards)
        clouds.push_back(_game->generateAwardFrom(result));
    return clouds;
}

void RainingMoneyBonusMediator::onPickAnimationComplete() {
    if (!_game->isPickerOver()) {
        view().showStartNextRound();
    } else if (_game->completedAllLevels()) {
        view().triggerNodeEvent("complete", RainingMoneyBonusView::SOUNDS);
        finish();
    } else {
        view().triggerNodeEvent("consolation", RainingMoneyBonusView::SOUNDS);
        offerRetry();
    }
}

void RainingMoneyBonusMediator::offerRetry() {
    dispatch(BonusUpsellEvents::SHOW_BONUS_UPSELL_REQUEST,
             record({{"cost", _game->retryCost},
                     {"type", _game->retryCostType},
                     {"picker_level", _game->pickerLevel},
                     {"mode", _game->modeId},
                     {"library", _catalogue->getRainMoneyConfigById(_game->modeId)->bonusPanelsPack}}));
}

void RainingMoneyBonusMediator::retry() {
    _game->redrawLevel();
    view().replayRound();
}

// ---- The end

void RainingMoneyBonusMediator::showResults() {
    view().triggerNodeEvent("you_won", RainingMoneyBonusView::SOUNDS);
    GameAudioViewEvents::triggerStopMusic(view());
    _isPaid = true;
    _wallet->credit(toAward(CommonIdentifiers::AWARD_COINS, view().accumulatedCoins()));
    _wallet->credit(toAward(CommonIdentifiers::AWARD_DIAMONDS, view().accumulatedDiamonds()));
    view().showResults();
    if (!_switches->questsEnabled)
        return;
    _questFacts->coinsEarned = view().accumulatedCoins();
    dispatch(QuestEvent::EVALUATE_QUEST_PROGRESS);
}

void RainingMoneyBonusMediator::saveEnd() {
    _isPaid = false;
    bus().dispatchEvent(
        BonusChangeEvent(BonusExit{.bonusModeId = _game->modeId,
                                   .awards = BonusStateHelper::generateProtoAwardsFromPickerAwards(_game->awards),
                                   .commitAward = true,
                                   .payment = SaveDeltaHelper::Payment::apart}));
    bus().dispatchEvent(BonusChangeEvent(BonusClear{_game->modeId}));
}

void RainingMoneyBonusMediator::leave() {
    saveEnd();
    if (!_stats->firstTimeFlagModel()->hasSeenById(endFlag()))
        dispatch(TutorialPopupEvents::GENERIC_TUTORIAL, record({{"type", endFlag()}}));
    dispatch(BurstlyEvent::SET_NEXT_INTERSTITIAL_TRIGGER, record({{"zoneName", "postbonus"}}));
    bus().dispatchEvent(EventOf(EnterMachine{std::string(_catalogue->getParentSlotIdForBonusMode(_game->modeId)),
                                             DirectionConstants::FROM_BONUS_MODE_TO_BASE_MODE}));
}

} // namespace brisnel
