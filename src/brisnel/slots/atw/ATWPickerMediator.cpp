/*
 * Runs a pick-a-prize game from the first click to the payment. A click goes to the model, which
 * resolves it; the outcome is then shown on the item and the displays, and an award is sent out to
 * be saved. When the model says that the picker is over, the hidden items are revealed, and either
 * the offer is opened for another try or the game is settled after a pause. Settling happens once,
 * pays everything in one go and opens the results dialog, whose end leads out of the bonus. The
 * model is shared with the view, so it has to be changed before the view is told to update.
 */
#include "brisnel/slots/atw/ATWPickerMediator.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/AchievementEvents.h"
#include "brisnel/common/model/BonusModeStateData.h"
#include "brisnel/slots/atw/ATWPickerResultsDialogView.h"
#include "brisnel/slots/bonus/BonusChanges.h"
#include "brisnel/slots/bonus/BonusEnd.h"
#include "platform/core/Find.h"
#include "platform/runtime/Timer.h"
#include "proto/ATWPickerModes.h"
#include "sorbel/core/AutoProfiler.h"
#include "sorbel/game/audio/GameAudioViewEvents.h"

using namespace proto::ATWPickerModes;
using namespace brisnel::CommonIdentifiers;

namespace brisnel {
namespace {

constexpr const char* pickerProfile = "ATWPickerBonus";

} // namespace

// The view took the model from the injector when it was made, and this mediator has it from the
// view, so both keep it after the mapping is gone. The music started here is stopped in leave,
// while the profile is ended in onRemove.
void ATWPickerMediator::onRegister() {
    // It is for this screen only.
    Shared<Injector>()->unmap<PickerModel>();
    _model->pickerAwarded.add(bound<&ATWPickerMediator::onPickerAwarded>(this));
    view().bindEvent(ATWPickableView::PICKABLE_CLICKED, bound<&ATWPickerMediator::onPicked>(this));
    view().bindEvent(ATWOfferModeControlsView::ACCEPT_WINNINGS_CLICKED,
                     bound<&ATWPickerMediator::onAcceptWinnings>(this));
    view().bindEvent(ATWOfferModeControlsView::REJECT_WINNINGS_CLICKED,
                     bound<&ATWPickerMediator::onRejectWinnings>(this));
    GameAudioViewEvents::triggerPlayMusic(view(), "ATW_picker_loop");
    bus().tell(BeginProfile{pickerProfile, AutoProfilerEnum::FPS});
    bus().tell(TriggerAchievement{std::string(_catalogue->getParentSlotIdForBonusMode(_model->modeId)) + "_picker_" +
                                  _model->modeType});
    loadSounds();
}

/// The game can be played without.
void ATWPickerMediator::loadSounds() {
    // The failure callback does nothing: the sounds then stay null and prizeSoundOf falls back to
    // a fixed coin sound. The same happens for picks made before the configuration arrives.
    _configurations->getConfig<proto::PickerUIConfig>(
        _model->modeId + "_ui", bound(this, [this](auto sounds) { _sounds = std::move(sounds); }), [] {});
}

void ATWPickerMediator::onRemove() {
    bus().tell(EndProfile{pickerProfile, AutoProfilerEnum::FPS});
}

/// The pick that wins further ones is never the last.
void ATWPickerMediator::onPickerAwarded(const PickerAward& award) {
    // Raises the limit and leaves the picks made alone: with 5 available and an award of 2, the
    // limit becomes 7. Both isNearTheEnd and the display of remaining picks count against this
    // limit.
    if (award.name == AWARD_PICKS)
        _model->picksAvailable += static_cast<std::int32_t>(award.count);
}

// Resolves one click. The model goes first, as all that follows asks it for the state after this
// pick; the end of the game is checked last, so that the pick is shown and saved before the
// closing steps begin.
void ATWPickerMediator::onPicked(const IDataEvent& event) {
    // Kept from before the pick, since the pick may move the model on to another level, while the
    // result has to be read from the level that was clicked.
    const std::uint32_t level = _model->pickerLevel;
    const auto position = static_cast<std::size_t>(event.get("index").integer());
    const std::optional<std::uint32_t> choice = _model->pick(position);
    // No choice means that the model did not take the pick, so nothing is played or saved.
    if (!choice)
        return;
    const Picker& picker = _model->pickers[level];
    const PickerResult& result = picker.awards[position];
    view().playAudio("picker_reveal");
    if (isNearTheEnd())
        view().forAll(&ATWPickableView::playButtonAnticipation);
    react(view().itemAt(position), result);
    view().update();
    // A pick without an award, such as a plain whammy, sends nothing.
    if (const auto& award = _model->pickedAward())
        bus().tell(BonusPick{{.modeId = _model->modeId,
                              .pickerLevel = picker.level,
                              .pickerIndex = picker.index,
                              .choice = *choice,
                              .advance = result.type == PickerResult::Type::ADVANCE,
                              .awards = BonusStateHelper::generateProtoAwardsFromPickerAwards({*award})}});
    if (_model->isPickerOver())
        endGame();
}

/// Whether the next pick, or the next whammy, is the last one.
bool ATWPickerMediator::isNearTheEnd() const {
    // Asked after a pick was made. With 5 picks available it holds once 4 are made; with 3
    // whammies allowed, once 2 are found. The checks against zero keep it quiet before there is a
    // first pick or whammy to count.
    const std::uint32_t picks = _model->picksMade();
    const std::uint32_t whammys = _model->whammysMade();
    return (picks > 0 && _model->picksAvailable == std::int64_t(picks) + 1) ||
           (whammys > 0 && _model->whammysAllowed == whammys + 1);
}

// The order of the cases matters: a completed match comes before the type of the result, and a
// whammy before the prizes. In the match mode a pick that completes nothing is only shown as
// selected, without a prize sound.
void ATWPickerMediator::react(ATWPickableView& item, const PickerResult& result) {
    if (_model->matchWasMade()) {
        item.playMatch(ATWPickableView::Closed::open);
        view().playAudio("picker_match");
        if (_model->isPickerOver())
            view().playMatches(result);
    } else if (result.type == PickerResult::Type::WHAMMY) {
        item.playNegative();
        view().playAudio("picker_whammy");
        // The other whammies join in only when this one ended the game.
        if (_model->isPickerOver())
            view().playLose();
    } else if (_model->modeType != PICKER_MATCH) {
        item.playPositive();
        view().playPositiveSometimes();
        if (const std::string sound = prizeSoundOf(result); !sound.empty())
            view().playAudio(sound);
    } else {
        item.playSelect();
    }
}

/// The last sound of the last threshold that the prize fits into.
std::string ATWPickerMediator::prizeSoundOf(const PickerResult& result) const {
    // Diamonds and further picks have fixed sounds, so they need no configuration.
    if (result.name == AWARD_DIAMONDS)
        return "picker_diamond_win";
    if (result.name == AWARD_PICKS)
        return "picker_more_picks";
    const auto nameOf = [](const proto::PickerModeUIConfig& mode) { return *mode.modeName; };
    const proto::PickerModeUIConfig* const mode = _sounds ? findIn(_sounds->mode, _model->modeType, nameOf) : nullptr;
    if (!mode)
        return "picker_coin_win_1";
    std::string sound;
    // Later thresholds overrule earlier ones. If they are listed as 100, 50, 10, a prize of 20
    // fits the first two and gets the sound of 50. The added 1 lets in a count equal to the
    // threshold, and fractions just above it. If none fits, the result is empty and react plays no
    // sound.
    for (const proto::Threshold& threshold : mode->awardThreshold)
        if (result.count < *threshold.delta + 1.0)
            for (const proto::ThresholdAwardAction& action : threshold.awardAction)
                if (*action.actionType == "sfx")
                    sound = *action.assetName;
    return sound;
}

void ATWPickerMediator::endGame() {
    constexpr double revealMs = 1000;
    constexpr double offerMs = 1500;
    constexpr double resultsMs = 3000;
    view().forAll(&ATWPickableView::disableButton);
    after(revealMs, bound(this, [this] { view().forAll(&ATWPickableView::performReveal); }));
    // Another try is offered only in the reject mode, while retries are left and the levels are
    // not all completed. The used retries are cast so that the comparison is signed.
    const bool canTryAgain = _model->modeType == PICKER_REJECT &&
                             _model->retriesAllowed > static_cast<std::int64_t>(_model->retriesUsed()) &&
                             !_model->completedAllLevels();
    if (canTryAgain) {
        after(offerMs, bound(this, [this] { view().enableOfferModeControls(); }));
    } else {
        view().disableOfferModeControls();
        after(resultsMs, bound<&ATWPickerMediator::settle>(this));
    }
}

// Starts the same level over with newly drawn items. Clicks that come after settling, or while a
// picker is still being played, are ignored, so that no retry is spent on them.
void ATWPickerMediator::onRejectWinnings() {
    constexpr double shuffleMs = 1000;
    constexpr double anticipationMs = 2050;
    if (_isSettled || !_model->isPickerOver())
        return;
    // Spent before the controls are disabled, because disabling also writes the number of retries
    // left.
    _model->useRetry();
    view().disableOfferModeControls();
    // The model is redrawn before the grid is filled, as the items take their contents from it.
    _model->redrawLevel();
    view().updateGridItems();
    view().playAudio("picker_reject");
    view().forAll(&ATWPickableView::disableButton);
    after(shuffleMs, bound(this, [this] { view().forAll(&ATWPickableView::shuffle); }));
    // After the last retry is spent, the items show anticipation once the shuffle has had about a
    // second to play.
    if (!_model->canRetry())
        after(anticipationMs, bound(this, [this] { view().forAll(&ATWPickableView::playButtonAnticipation); }));
}

void ATWPickerMediator::onAcceptWinnings() {
    view().disableOfferModeControls();
    settle();
    view().playAudio("picker_accept");
}

void ATWPickerMediator::settle() {
    // The accept button and the timer of endGame both lead here; the flag lets only the first one
    // pay.
    if (std::exchange(_isSettled, true))
        return;
    // Has to come before the awards are read below, so that those of the level just played are
    // counted.
    _model->handleLevelAwards();
    // In the multiplier mode the bet itself is the starting amount: a bet of 5 with multipliers 2
    // and 3 gives 5, 10, then 30. In the other modes the sum starts at 0.
    double coins = _model->modeType == PICKER_MULTIPLIER ? _model->betMultiplier : 0;
    std::vector<PickerAward> paid;
    // A multiplier applies to the coins gathered so far, so the order of the awards counts: 100
    // coins, times 2, then 50 coins makes 250.
    for (const PickerAward& award : _model->awards) {
        if (award.name == AWARD_COINS)
            coins += award.count;
        else
            paid.push_back(award);
        if (award.name == AWARD_MULTIPLIER)
            coins *= award.count;
    }
    // Coins are paid as one total, even when it is 0; the single coin awards were left out of the
    // list above.
    paid.push_back({std::string(AWARD_COINS), coins});
    BonusEnd::settle(_model->modeId, paid, _model->modeType);
    showResults(coins);
}

void ATWPickerMediator::showResults(double coins) {
    double diamonds = 0;
    for (const PickerAward& award : _model->awards)
        if (award.name == AWARD_DIAMONDS)
            diamonds += award.count;

    view().playAudio("picker_summary");
    const auto dialog = create<ATWPickerResultsDialogView>(*view().config().layoutPack, *view().config().avatarPack,
                                                           bound<&ATWPickerMediator::leave>(this));
    // Leaves the bonus also if the dialog fails, as the player would otherwise be stuck on the
    // finished screen.
    dialog->callWhenFailed(bound<&ATWPickerMediator::leave>(this));
    const std::string& mode = _model->modeType;
    if (mode == PICKER_MULTIPLIER)
        dialog->addMultipliers(_model->betMultiplier, _model->awards);
    // These three modes show the coins even when nothing was won; the others leave out a zero.
    if (coins != 0 || mode == PICKER_MULTIPLIER || mode == PICKER_STANDARD || mode == PICKER_STRIKE)
        dialog->addCoins(coins);
    if (diamonds != 0 && mode != PICKER_MULTIPLIER)
        dialog->addDiamonds(diamonds);
    if (mode == PICKER_STANDARD)
        dialog->addPicks(_model->picksMade());
    _views->dialogManager().openDialogInFront(dialog);
}

void ATWPickerMediator::leave() {
    BonusEnd::leave(_model->modeId);
    GameAudioViewEvents::triggerStopMusic(view());
}

} // namespace brisnel
