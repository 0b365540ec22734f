#include "brisnel/slots/spin/BasicSlotModeMediator.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/AchievementsContextEvent.h"
#include "brisnel/common/events/CancelAutoSpinEvent.h"
#include "brisnel/common/events/DirectionConstants.h"
#include "brisnel/common/events/FeatureEvents.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/events/TournamentsContextEvent.h"
#include "brisnel/common/model/BonusModeStateData.h"
#include "brisnel/slots/action/FlowActions.h"
#include "brisnel/slots/bonus/BonusChangeEvent.h"
#include "brisnel/slots/paytable/PayTableView.h"
#include "brisnel/slots/ride/RideConfigEvents.h"
#include "platform/core/Log.h"
#include "platform/display/NativeStage.h"
#include "sorbel/core/AutoProfiler.h"
#include "sorbel/game/GameEvents.h"
#include "sorbel/game/ScreenNavigationEvents.h"
#include "sorbel/game/audio/GameAudioViewEvents.h"

using namespace platform;
using namespace sorbel;

namespace brisnel {
namespace {

using namespace CommonIdentifiers;

AutoProfilerEvent profile(const EventType& type, const std::string& mode) {
    return {type, "Slot" + mode, AutoProfilerEnum::FPS};
}

} // namespace

BasicSlotModeMediator::BasicSlotModeMediator(std::shared_ptr<BasicSlotModeView> view)
    : BasicSlotModeMediator(*view, std::make_unique<SpinPresentation>(*view)) {}

BasicSlotModeMediator::BasicSlotModeMediator(MachineModeView& view, std::unique_ptr<SpinPresentation> presentation)
    : _view(std::static_pointer_cast<MachineModeView>(view.shared_from_this())), _modeName(_view->slotConfig().id),
      _presentation(std::move(presentation)) {}

void BasicSlotModeMediator::dispatch(const char* type, std::shared_ptr<Record> data) {
    bus().dispatchEvent(TarnelDataEvent(type, std::move(data)));
}

// ---- Coming and going

void BasicSlotModeMediator::onRegister() {
    constexpr double holdStepMs = 100;
    _holdTimer = create<Timer>(holdStepMs);
    _holdTimer->fired.add(bound<&BasicSlotModeMediator::onHold>(this));
    _slotModel = _stats->getSlot(_modeName);
    _stats->currentSlot = _modeName;
    if (QuestsConditionsModel* const facts = quests()) {
        facts->slotName = _modeName;
        facts->minigameName.clear();
    }
    _view->updatePaylinesText(_model->evaluator().payLines());
    hearPlayer();
    hearView();
    hearBus();
    submitAnalytics("slot_game_start");
    bus().dispatchEvent(profile(AutoProfilerEvent::BEGIN, _modeName));

    RideModel& rides = *_model->evaluator().rides();
    rides.setCurrentMode(_modeName);
    if (const std::string& ride = _stats->rideStatus().rideId; !ride.empty())
        bus().dispatchEvent(RequestRideConfigEvent(
            ride, _modeName, [&rides, mode = _modeName] { rides.beginSpins(mode); },
            [&rides] { rides.beginSpins(""); }));

    dispatch(TutorialPopupEvents::GENERIC_TUTORIAL, record({{"type", _view->name()}}));
    enterMachine();
    GameAudioViewEvents::triggerStopMusic(*_view);
    GameAudioViewEvents::triggerPlayMusic(*_view, "Music_machine_loop");
    dispatch(SlotDownloadingQueueEvent::START_SLOT_DOWNLOADING_QUEUE);
    dispatch(BurstlyEvent::SET_NEXT_INTERSTITIAL_TRIGGER, record({{"zoneName", "postslot"}}));
}

void BasicSlotModeMediator::hearPlayer() {
    _xp = _stats->xp();
    _xp->pointsUpdated.add(bound<&BasicSlotModeMediator::onPlayerXpPointsUpdated>(this));
    _xp->levelUpdated.add(bound<&BasicSlotModeMediator::onPlayerLeveledUp>(this));
    if (!_stats->isInitialized())
        return;
    showXp();
    updateMaxBetLevel(_xp->level());
}

void BasicSlotModeMediator::hearView() {
    using Self = BasicSlotModeMediator;
    const auto on = [this](const EventType& type, View::Listener listener) {
        _view->bindEvent(type, std::move(listener));
    };
    on(MachineModeView::SPIN_BUTTON_PRESS, bound<&Self::onSpinBtnPress>(this));
    on(MachineModeView::SPIN_BUTTON_RELEASE, bound<&Self::onSpinBtnRelease>(this));
    on(MachineModeView::STOP_BUTTON_HIT, bound<&Self::onStopBtnHit>(this));
    on(MachineModeView::PLUS_BET_BUTTON_HIT, bound<&Self::onPlusBetBtnHit>(this));
    on(MachineModeView::MINUS_BET_BUTTON_HIT, bound<&Self::onMinusBetBtnHit>(this));
    on(MachineModeView::MAX_BET_BUTTON_HIT, bound<&Self::onMaxBetBtnHit>(this));
    on(MachineModeView::GAMBLE_BUTTON_PRESS, bound<&Self::onGambleBtnHit>(this));
    on(MachineModeView::PAY_TABLES_BUTTON_HIT, bound<&Self::onPayTablesButtonHit>(this));
    on(MachineModeView::REEL_DONE, bound<&Self::onReelDone>(this));
    on(MachineModeView::SPIN_DONE, bound<&Self::onSpinDone>(this));
    on(MachineModeView::CANCEL_AUTO_SPIN, bound<&Self::cancelAutoSpin>(this));
    on(MachineModeView::RESTART_PATTERNS, bound<&Self::onRestartPattern>(this));
    on(MachineModeView::SPIN_SEQUENCE_DONE, bound<&Self::onSpinSequenceDone>(this));
    on(TournamentsHUDViewEventTypes::MAX_VIEW_SHOWN, bound<&Self::onHandleReelShifting>(this));
    on(UpdateXPBalanceAction::UPDATE_XP_BALANCE, bound<&Self::onUpdateXpBalance>(this));
    on(FreeSpinAwardAction::ACTION_EVENT, bound<&Self::onFreeSpinsAwarded>(this));
}

void BasicSlotModeMediator::hearBus() {
    using Self = BasicSlotModeMediator;
    bus().addEventListener(CollectiblesEvents::BUTTON_HIT, bound<&Self::disableBtns>(this));
    bus().addEventListener(CollectiblesEvents::CLOSED, bound<&Self::enableBtns>(this));
    bus().addEventListener(LevelUpNewSlotDialogEvents::PLAY_PRESSED, bound<&Self::disableBtns>(this));
    bus().addEventListener(GambleChangeEvent::SEND_GAMBLE_CHANGE, bound<&Self::onGambleBalanceUpdate>(this));
    bus().addEventListener(CancelAutoSpinEvent::CANCEL_AUTO_SPIN_REDISPATCH, bound<&Self::cancelAutoSpin>(this));
    bus().addEventListener(RideConfigEvents::RIDE_START_EVENT,
                           bound(this, [this] { _model->evaluator().rides()->beginSpins(_modeName); }));
    for (const EventType& failure :
         {EventType(BonusModeTransitionEvent::FAILED_EVENT), ScreenNavigationEvents::SCREEN_FAILED})
        bus().addEventListener(failure, bound<&Self::goOnWithoutBonus>(this));
    _mainSprite->rootView()->bindEvent(GameEvents::PAUSED, bound<&Self::onPaused>(this));
    _mainSprite->rootView()->bindEvent(GameEvents::RESUMED, bound<&Self::onResumed>(this));
}

bool BasicSlotModeMediator::isFromElsewhere() const {
    const std::string& context = _view->loadingContext();
    return context == DirectionConstants::FROM_LOBBY_TO_BASE_MODE ||
           context == DirectionConstants::FROM_DIALOG_TO_BASE_MODE ||
           context == DirectionConstants::FROM_TOURNAMENTS_HUD_TO_BASE_MODE;
}

/// The player begins with the highest bet, and comes back from a bonus game to the same as before.
void BasicSlotModeMediator::enterMachine() {
    setBetLevel(isFromElsewhere() ? _maxBetLevel : _model->evaluator().betLevel(), BetButtons::enableLater);
    if (isFromElsewhere() && _slotModel && _slotModel->bonusModeState) {
        _isBonusPending = true;
        disableBtns();
        after(1, bound<&BasicSlotModeMediator::resumeBonus>(this));
    }
    if (_view->loadingContext() == DirectionConstants::FROM_BONUS_MODE_TO_BASE_MODE && _slotModel->lastBonusCoins > 0)
        _view->updateLastWinAmount(_slotModel->lastBonusCoins);
    setupTournamentsView();
}

void BasicSlotModeMediator::setupTournamentsView() {
    if (!_switches->tournamentsEnabled)
        return;
    dispatch(TournamentsContextEvent::SHOW_SLOT_HUD,
             record({{"slotId", _slotModel->id}, {"anchor", _view->tournamentsAnchor()}}));
    after(1, bound<&BasicSlotModeMediator::checkForUnclaimedTournamentWins>(this));
}

void BasicSlotModeMediator::onHandleReelShifting(const IDataEvent& event) {
    _view->handleReelShifting(event.get("maxViewShown").boolean(), event.get("width").number());
}

void BasicSlotModeMediator::onRemove() {
    // The player has left while the reels turned. The spin counts all the same.
    if (std::exchange(_isSpinning, false)) {
        awardLuckyPacks();
        sendSpinChange();
    }
    bus().dispatchEvent(profile(AutoProfilerEvent::END, _modeName));
    if (QuestsConditionsModel* const facts = quests())
        facts->endSpin();
    stopHoldTimer();
    submitAnalytics("slot_game_end");
    keepAwake(false);
}

void BasicSlotModeMediator::keepAwake(bool isKeptAwake) {
    _displayList->nativeStage()->setKeptAwake(isKeptAwake);
}

void BasicSlotModeMediator::submitAnalytics(const char* event) {
    _analytics->submitEventWithAutoParameters(
        event, {"level", "timestamp", "coins", "diamonds"},
        {{_modeName, "machine"}, {std::to_string(_model->sessionCurrencySummary), "sessionCurrency"}});
}

void BasicSlotModeMediator::onPaused() {
    stopHoldTimer();
    submitAnalytics("slot_game_end");
}

// ---- The player's level and the bet

void BasicSlotModeMediator::showXp() {
    if (const proto::XPLevelConfig* const level = _catalogue->getXPLevelConfig(_xp->level()))
        _view->setPlayerXpProgress(*_xp, level->xpToNextLevel);
}

/// Each bet has a level from which on it can be chosen. The first that is still locked ends them.
void BasicSlotModeMediator::updateMaxBetLevel(std::uint32_t playerLevel) {
    _view->setPlayerXpLevel(playerLevel);
    _model->evaluator().setXpLevel(playerLevel);
    _maxBetLevel = 0;
    if (const proto::MachineModeDescription* const mode = _model->description()) {
        const auto firstLocked = std::ranges::find_if(
            mode->betMultipliers, [playerLevel](const auto& bet) { return bet.level > playerLevel; });
        const auto numAllowed = firstLocked - mode->betMultipliers.begin();
        _maxBetLevel = static_cast<std::uint32_t>(std::max<std::ptrdiff_t>(numAllowed - 1, 0));
    }
}

void BasicSlotModeMediator::onPlayerLeveledUp(std::uint32_t, std::uint32_t level) {
    updateMaxBetLevel(level);
    setBetLevel(_model->evaluator().betLevel());
    onLeveledUp();
}

MachineModeView::BetSteps BasicSlotModeMediator::betSteps() const {
    const std::uint32_t level = _model->evaluator().betLevel();
    return {.down = level > 0, .up = level != _maxBetLevel};
}

void BasicSlotModeMediator::setBetLevel(std::int64_t level, BetButtons buttons) {
    constexpr double enableDelayMs = 500;
    MachineModeEvaluator& evaluator = _model->evaluator();
    evaluator.setBetLevel(static_cast<std::uint32_t>(std::clamp<std::int64_t>(level, 0, _maxBetLevel)));
    const auto enable = [this] {
        if (!_view->isDisposed() && isIdle())
            _view->enableBetBtns(betSteps());
    };
    if (buttons == BetButtons::enable)
        enable();
    else if (buttons == BetButtons::enableLater)
        after(enableDelayMs, bound(this, enable));
    _view->betAmt().setCurrentValue(static_cast<double>(evaluator.bet()));
}

void BasicSlotModeMediator::forceAcceptableBetLevel() {
    MachineModeEvaluator& evaluator = _model->evaluator();
    while (_wallet->coins() < static_cast<double>(evaluator.bet()) && evaluator.betLevel() > 0)
        setBetLevel(std::int64_t(evaluator.betLevel()) - 1);
}

void BasicSlotModeMediator::changeBet(int steps) {
    setBetLevel(std::int64_t(_model->evaluator().betLevel()) + steps);
    stopWinCycle.dispatch();
}

// ---- What starts and stops a spin

/// From here on the touch is timed: held long enough, it begins auto-spin.
void BasicSlotModeMediator::onSpinBtnPress() {
    if (QuestsConditionsModel* const facts = quests())
        facts->startSpin();
    _holdCounter = 0;
    _stopPressed = false;
    _holdTimer->start();
}

void BasicSlotModeMediator::onHold() {
    constexpr double stepsPerSecond = 10;
    const bool spinsAlready = _autoSpinOn && !_stopPressed;
    const proto::ReelConfigs& reels = *_model->reelConfigs;
    const double threshold = spinsAlready ? reels.autoSpinIntervalIdle : reels.holdTimeAutoTrigger;
    if (!(++_holdCounter / stepsPerSecond >= threshold) || _stopPressed)
        return;
    stopHoldTimer();
    keepAwake(true);
    if (!spinsAlready) {
        dispatch(TournamentsContextEvent::COLLAPSE_MORE_PANE);
        autoSpinOn();
    }
    doSpins();
}

void BasicSlotModeMediator::onSpinBtnRelease() {
    dispatch(TournamentsContextEvent::COLLAPSE_MORE_PANE);
    stopHoldTimer();
    const bool isMeant = !_autoSpinOn && !_stopPressed && !_autoSpinCancelled;
    _autoSpinCancelled = false;
    if (!isMeant)
        return;
    keepAwake(true);
    doSpins();
}

void BasicSlotModeMediator::stopHoldTimer() {
    _holdCounter = 0;
    _holdTimer->stop();
}

void BasicSlotModeMediator::onMaxBetBtnHit() {
    _stopPressed = false;
    setBetLevel(_maxBetLevel);
    stopWinCycle.dispatch();
    if (_autoSpinOn) {
        cancelAutoSpin();
        return;
    }
    keepAwake(true);
    dispatch(TournamentsContextEvent::COLLAPSE_MORE_PANE);
    doSpins();
}

void BasicSlotModeMediator::autoSpinOn() {
    _autoSpinOn = true;
    _view->setAutoSpinOnReels(true);
}

void BasicSlotModeMediator::cancelAutoSpinBase() {
    stopHoldTimer();
    _autoSpinOn = false;
    _view->setAutoSpinOnReels(false);
    keepAwake(false);
}

/// While the reels turn, the buttons wait for their end.
void BasicSlotModeMediator::cancelAutoSpin() {
    cancelAutoSpinBase();
    if (_view->isDisposed() || !isIdle())
        return;
    _view->activateSpinButtonState();
    _view->enableBtns(betSteps());
}

void BasicSlotModeMediator::onStopBtnHit() {
    _stopPressed = true;
    _view->forceStop();
    stopWinCycle.dispatch();
    _presentation->start("stop");
    if (_autoSpinOn)
        cancelAutoSpin();
    evaluateQuests();
}

/// A finger that is on the spin button then starts nothing more.
void BasicSlotModeMediator::disableBtns() {
    stopHoldTimer();
    _view->disableBtns();
}

void BasicSlotModeMediator::enableBtns() {
    if (isIdle())
        _view->enableBtns(betSteps());
}

void BasicSlotModeMediator::onPayTablesButtonHit() {
    const MachineModeEvaluator& evaluator = _model->evaluator();
    bus().dispatchEvent(ShowPayTableEvent({.slotId = _view->name(),
                                           .resourcesPack = _view->slotConfig().resourcesPack,
                                           .model = evaluator.voModel(),
                                           .bet = evaluator.bet(),
                                           .coinFactor = evaluator.awardFactor(AWARD_COINS)}));
}

// ---- A spin

void BasicSlotModeMediator::doSpins() {
    if (_isSpinning)
        return;
    forceAcceptableBetLevel();
    _shouldEvaluateQuestMilestones = quests();
    MachineModeEvaluator& evaluator = _model->evaluator();
    const std::shared_ptr<const Result> before = evaluator.lastResult();
    if (!evaluator.compute()) {
        logError("onSpinBtnHit: evaluator failed to generate a result.");
        return;
    }
    stopWinCycle.dispatch();
    if (!applySpinCost()) {
        // Nobody has paid for the new result, so what it wins must not be there to gamble with.
        evaluator.setLastResult(before);
        if (_autoSpinOn) {
            cancelAutoSpin();
            _autoSpinCancelled = true;
        }
        dispatch(StoreEvents::SHOW_STORE, record({{"tab", StoreEvents::TAB_COINS}}));
        return;
    }
    if (_autoSpinOn)
        keepAwake(true);
    if (_gambleTimer)
        _gambleTimer->stop();
    _awardSummary = _model->getAwardSummary();
    _isSpinning = true;
    _stopPressed = false;
    _isBonusPending = hasWonBonus();
    const double coinsWon = evaluator.getTotalAward(AWARD_COINS);
    _model->sessionCurrencySummary += static_cast<std::int64_t>(coinsWon);
    const ActualAward* const anticipation = _awardSummary.getAwardMax(AWARD_ANTICIPATION);
    _view->startSpin(evaluator.lastResult(), anticipation ? static_cast<int>(anticipation->delta) : -1);
    disableBtns();
    if (QuestsConditionsModel* const facts = quests()) {
        facts->coinsEarned = coinsWon;
        facts->simultaneousPaylineWins = evaluator.lastResult()->wins.size();
        facts->updateWinStreak(!evaluator.lastResult()->wins.empty());
    }
}

bool BasicSlotModeMediator::applySpinCost() {
    const proto::MachineModeDescription& mode = *_model->description();
    const std::int64_t bet = _model->evaluator().bet();
    const auto coins = static_cast<double>(bet);
    if (mode.costToCover.awardId == AWARD_COINS) {
        if (_wallet->coins() < coins)
            return false;
        _wallet->setCoins(_wallet->coins() - coins);
        _model->sessionCurrencySummary -= bet;
    }
    _cost = {.awardId = mode.costToCover.awardId,
             .bet = bet,
             .xp = mode.betMultipliers[_model->evaluator().betLevel()].xpFromSpin};
    if (_cost.xp > 0) {
        _xp->setPoints(_xp->points() + _cost.xp);
        _view->playXpAnim(_cost.xp);
        if (QuestsConditionsModel* const facts = quests())
            facts->earnXp = _cost.xp;
    }
    _view->betAmt().setCurrentValue(coins);
    return true;
}

void BasicSlotModeMediator::onReelDone(const IDataEvent& event) {
    if (!_stopPressed)
        _presentation->start("resolve_" + std::to_string(event.get("index").integer()));
}

void BasicSlotModeMediator::onSpinDone() {
    _isSpinning = false;
    onCoinAward();
    updateBalances();
    bus().dispatchEvent(AchievementsContextEvent("spin", AchievementsContextEvent::Kind::category));
    if (isTransitioningToBonusMode()) {
        _view->activateSpinButtonState(MachineModeView::MaxBet::keep);
        disableBtns();
    } else if (_autoSpinOn) {
        checkCancelAutoSpinForTournaments();
    } else {
        keepAwake(false);
        _view->activateSpinButtonState();
        _view->enableBtns(betSteps());
    }
    sendSpinChange();
    const ActualAward* const coins = _awardSummary.getAwardSum(AWARD_COINS);
    dispatch(TournamentsContextEvent::HANDLE_SLOT_SPIN_DONE, record({{"slotId", _slotModel->id},
                                                                     {"coinsWon", coins ? coins->delta : 0},
                                                                     {"betAmount", _model->evaluator().bet()}}));
    _presentation->start("resolve");
    if (_stopPressed)
        _view->triggerNodeEvent("resolve", "reel");
}

void BasicSlotModeMediator::onCoinAward() {
    constexpr double delayMs = 500;
    if (!_model->evaluator().hadCoinAward() || isTransitioningToBonusMode())
        return;
    bus().dispatchEvent(AchievementsContextEvent("spinAndWin", AchievementsContextEvent::Kind::category));
    _gambleTimer = after(delayMs, bound(this, [this] {
                             if (!_view->isDisposed())
                                 _view->showGambleButton();
                         }));
}

void BasicSlotModeMediator::updateBalances() {
    if (const double coins = _model->evaluator().getTotalAward(AWARD_COINS); coins != 0)
        _view->updateLastWinAmount(coins);
    awardLuckyPacks();
}

void BasicSlotModeMediator::awardLuckyPacks() {
    const ActualAward* const packs = _awardSummary.getAwardSum(AWARD_COLLECTIBLE);
    if (!packs || packs->delta == 0)
        return;
    _stats->collectiblesProgress()->addLuckyPacks(_modeName, static_cast<std::int32_t>(packs->delta));
    Shared<SaveDeltaHelper>()->record(proto::CollectiblesChange{.luckyPackDeltas = {toAward(_modeName, packs->delta)}});
    if (_stats->firstTimeFlagModel()->hasSeenById("collectibles"))
        return;
    cancelAutoSpin();
    dispatch(TutorialPopupEvents::GENERIC_TUTORIAL, record({{"type", "collectibles"}}));
}

void BasicSlotModeMediator::sendSpinChange() {
    bus().dispatchEvent(SpinChangeEvent(_modeName, _cost, _awardSummary));
    if (_isBonusPending)
        saveWonBonus();
}

void BasicSlotModeMediator::checkCancelAutoSpinForTournaments() {
    dispatch(TournamentsContextEvent::CHECK_CANCEL_AUTOSPIN);
}

void BasicSlotModeMediator::checkForUnclaimedTournamentWins() {
    dispatch(TournamentsContextEvent::CHECK_UNCLAIMED_WINS);
}

// ---- After the presentation

void BasicSlotModeMediator::onUpdateXpBalance(const IDataEvent& event) {
    bus().dispatchEvent(
        EventOf(XpEarned{.points = event.get("points").number(), .isBonusPending = isTransitioningToBonusMode()}));
}

void BasicSlotModeMediator::onRestartPattern() {
    if (!_autoSpinOn)
        _presentation->cycleWins();
}

void BasicSlotModeMediator::onSpinSequenceDone() {
    checkForUnclaimedTournamentWins();
    dispatch(QuestEvent::APPLY_QUEST_REWARD);
    if (isTransitioningToBonusMode() && _awardSummary.getAwardSum(AWARD_RAINMONEY)) {
        requestPickerGame(bonusContent(_view->slotConfig().rainingMoneyConfig->id));
    } else if (isTransitioningToBonusMode() && _awardSummary.getAwardSum(AWARD_ATW_PICKER)) {
        requestPickerGame(bonusContent(_view->slotConfig().atwPickerConfig->id));
    } else if (_autoSpinOn && !isTransitioningToBonusMode()) {
        logInfo("Auto spin is on. Spinning again!");
        doSpins();
    }
    evaluateQuests();
}

/// Once a spin.
void BasicSlotModeMediator::evaluateQuests() {
    if (quests() && std::exchange(_shouldEvaluateQuestMilestones, false))
        dispatch(QuestEvent::EVALUATE_QUEST_PROGRESS);
}

// ---- Bonus games

bool BasicSlotModeMediator::hasWonBonus() const {
    return std::ranges::any_of(std::array{AWARD_FREESPINS, AWARD_RAINMONEY, AWARD_ATW_PICKER},
                               [this](std::string_view id) { return _model->evaluator().getTotalAward(id) > 0; });
}

/// Together with the spin, so that the bonus isn't lost when the game ends while the spin is still celebrated.
void BasicSlotModeMediator::saveWonBonus() {
    const proto::SlotConfig& slot = _view->slotConfig();
    const auto state = std::make_shared<BonusModeStateData>();
    if (const double spins = _model->evaluator().getTotalAward(AWARD_FREESPINS); spins > 0) {
        state->modeId = slot.freespinSlotConfig->id;
        state->data = FreeSpinModeTypeData{.remainingSpins = static_cast<std::uint32_t>(spins)};
    } else {
        state->modeId =
            _awardSummary.getAwardSum(AWARD_RAINMONEY) ? slot.rainingMoneyConfig->id : slot.atwPickerConfig->id;
        state->data = PickerModeTypeData();
    }
    if (state->modeId.empty())
        return;
    state->betLevel = _model->evaluator().betLevel();
    state->reelPositions = _model->evaluator().lastResult()->reelPositions;
    _slotModel->bonusModeState = state;
    bus().dispatchEvent(BonusChangeEvent(BonusEntry{state->modeId}));
}

BonusModeTransitionEvent::Content BasicSlotModeMediator::bonusContent(std::string destModeId) const {
    BonusModeTransitionEvent::Content content{.srcModeId = _modeName,
                                              .destModeId = std::move(destModeId),
                                              .suiteId = _view->suiteConfig().id,
                                              .betLevel = _model->evaluator().betLevel()};
    if (const auto& result = _model->evaluator().lastResult())
        content.reelPositions = result->reelPositions;
    return content;
}

void BasicSlotModeMediator::requestBonus(const char* type, BonusModeTransitionEvent::Content content) {
    if (bus().hasEventListener(type)) {
        bus().dispatchEvent(BonusModeTransitionEvent(type, std::move(content)));
        return;
    }
    logWarn("Nobody plays the bonus mode {}.", content.destModeId);
    goOnWithoutBonus();
}

void BasicSlotModeMediator::goOnWithoutBonus() {
    if (std::exchange(_isBonusPending, false))
        cancelAutoSpin();
}

void BasicSlotModeMediator::onFreeSpinsAwarded(const IDataEvent& event) {
    BonusModeTransitionEvent::Content content = bonusContent(event.get("freeSpinMode").text());
    content.spinsAwarded = static_cast<std::uint32_t>(event.get("freeSpinAwardCount").integer());
    content.alternatePopup = event.get("freeSpinPopupMode").text();
    requestBonus(BonusModeTransitionEvent::TRIGGER_FREESPIN_EVENT, std::move(content));
}

void BasicSlotModeMediator::requestPickerGame(BonusModeTransitionEvent::Content content) {
    const proto::SlotConfig& slot = _view->slotConfig();
    const auto request = [&](const char* type, const char* minigame) {
        if (QuestsConditionsModel* const facts = quests())
            facts->minigameName = minigame;
        requestBonus(type, std::move(content));
    };
    if (slot.rainingMoneyConfig.has() && slot.rainingMoneyConfig->id == content.destModeId)
        request(BonusModeTransitionEvent::TRIGGER_RAINMONEY_EVENT, QuestsConditionsModel::MINIGAME_RAINING_MONEY);
    else if (slot.atwPickerConfig.has() && slot.atwPickerConfig->id == content.destModeId)
        request(BonusModeTransitionEvent::TRIGGER_ATW_PICKER_EVENT, QuestsConditionsModel::MINIGAME_PICKER);
    else
        goOnWithoutBonus();
}

void BasicSlotModeMediator::onGambleBtnHit() {
    cancelAutoSpin();
    BonusModeTransitionEvent::Content content = bonusContent({});
    content.winAmount = _model->evaluator().getTotalAward(AWARD_COINS);
    // A celebration would come when the win may be lost.
    stopWinCycle.dispatch();
    bus().dispatchEvent(BonusModeTransitionEvent(BonusModeTransitionEvent::TRIGGER_GAMBLE_EVENT, std::move(content)));
    _view->gambleButton().hide();
}

void BasicSlotModeMediator::onGambleBalanceUpdate(const GambleChangeEvent& event) {
    _view->updateLastWinAmount(event.visualWin);
}

/// The player left the game during a bonus, which now goes on.
void BasicSlotModeMediator::resumeBonus() {
    const std::shared_ptr<const BonusModeStateData> state = _slotModel->bonusModeState;
    if (!state || _view->isDisposed())
        return;
    BonusModeTransitionEvent::Content content = bonusContent(state->modeId);
    content.betLevel = state->betLevel;
    content.reelPositions = state->reelPositions;
    const auto* const freeSpins = std::get_if<FreeSpinModeTypeData>(&state->data);
    if (!freeSpins) {
        requestPickerGame(std::move(content));
    } else if (freeSpins->remainingSpins == 0) {
        bus().dispatchEvent(BonusChangeEvent(BonusExit{.bonusModeId = state->modeId}));
        bus().dispatchEvent(BonusChangeEvent(BonusClear{state->modeId}));
        goOnWithoutBonus();
    } else {
        content.spinsAwarded = freeSpins->remainingSpins;
        content.alternatePopup = *_view->slotConfig().freespinSlotConfig->freeSpinType;
        content.die1 = freeSpins->die1Result;
        content.die2 = freeSpins->die2Result;
        requestBonus(BonusModeTransitionEvent::TRIGGER_FREESPIN_EVENT, std::move(content));
    }
}

} // namespace brisnel
