/*
 * Leads a machine through its spins, from entering to leaving. Events from the view and the bus
 * end up in a few steps: doSpins gets a result and has it paid for, startReels turns the reels,
 * settleSpin saves the spin, and endPresentation closes it so that goOn can follow. These steps
 * share _spin, whose stage goes from turning to presented to over; it decides whether a new spin
 * may start and whether the buttons may come back. Settling has to come before the end of the
 * presentation, which does nothing in another stage.
 */
#include "brisnel/slots/spin/BasicSlotModeMediator.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/CollectiblesEvents.h"
#include "brisnel/common/events/DirectionConstants.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/events/TimedBonusEvents.h"
#include "brisnel/common/events/TournamentEvents.h"
#include "brisnel/slots/action/FlowActions.h"
#include "brisnel/slots/paytable/PayTableView.h"
#include "brisnel/slots/spin/SpinCommands.h"
#include "platform/core/Log.h"
#include "platform/display/NativeStage.h"
#include "sorbel/core/TickingTimer.h"
#include "sorbel/game/GameEvents.h"
#include "sorbel/game/audio/GameAudioViewEvents.h"

namespace brisnel {

using namespace CommonIdentifiers;

BasicSlotModeMediator::BasicSlotModeMediator(std::shared_ptr<BasicSlotModeView> view)
    : BasicSlotModeMediator(*view, std::make_unique<SpinPresentation>(*view), Rules()) {}

// The view must already be owned by a shared_ptr, since shared_from_this gives the mediator its
// share. _stats is declared before _machine, so it can be asked for the slot here; keep that
// order. The slot has to exist, as the pointer is followed unchecked.
BasicSlotModeMediator::BasicSlotModeMediator(MachineModeView& view, std::unique_ptr<SpinPresentation> presentation,
                                             Rules rules)
    : _view(std::static_pointer_cast<MachineModeView>(view.shared_from_this())),
      _machine{.slotId = _stats->getSlot(view.slotConfig().id)->id, .modeId = view.slotConfig().id},
      _presentation(std::move(presentation)), _rules(rules), _bets(create<MachineBets>(view)),
      _bonus(create<MachineBonus>(view)) {}

// ---- Coming and going

void BasicSlotModeMediator::onRegister() {
    _stats->currentSlot = _machine.modeId;
    _view->updatePaylinesText(_model->evaluator().payLines());
    // The listeners come before enterMachine, which may already set the bet and bring back a bonus
    // game.
    hearView();
    hearBus();
    stayAwakeWhileSpinning();
    enterMachine();
    GameAudioViewEvents::triggerStopMusic(*_view);
    GameAudioViewEvents::triggerPlayMusic(*_view, "Music_machine_loop");
    // Told last, so listeners find the bet chosen and the view ready.
    bus().tell(MachineEntered{.machine = _machine, .anchor = _view->tournamentsAnchor()});
}

void BasicSlotModeMediator::hearView() {
    using Self = BasicSlotModeMediator;
    const auto on = [this](const EventType& type, View::Listener listener) {
        _view->bindEvent(type, std::move(listener));
    };
    on(MachineModeView::SPIN_BUTTON_PRESS, bound<&Self::onSpinBtnPress>(this));
    on(MachineModeView::SPIN_BUTTON_RELEASE, bound<&Self::onSpinBtnRelease>(this));
    // A touch that is given up only stops the timer. It neither spins nor begins auto-spin.
    on(MachineModeView::SPIN_BUTTON_GIVEN_UP, bound(this, [this] { _holdAlarm.stop(); }));
    on(MachineModeView::STOP_BUTTON_HIT, bound<&Self::onStopBtnHit>(this));
    on(MachineModeView::PLUS_BET_BUTTON_HIT, bound<&Self::onPlusBetBtnHit>(this));
    on(MachineModeView::MINUS_BET_BUTTON_HIT, bound<&Self::onMinusBetBtnHit>(this));
    on(MachineModeView::REFUSED_BET_HIT, bound<&Self::onRefusedBetHit>(this));
    on(MachineModeView::MAX_BET_BUTTON_HIT, bound<&Self::onMaxBetBtnHit>(this));
    on(MachineModeView::GAMBLE_BUTTON_PRESS, bound<&Self::onGambleBtnHit>(this));
    on(MachineModeView::PAY_TABLES_BUTTON_HIT, bound<&Self::onPayTablesButtonHit>(this));
    on(MachineModeView::REEL_DONE, bound<&Self::onReelDone>(this));
    on(MachineModeView::SPIN_DONE, bound<&Self::onSpinDone>(this));
    on(MachineModeView::CANCEL_AUTO_SPIN, bound<&Self::cancelAutoSpin>(this));
    on(MachineModeView::RESTART_PATTERNS, bound<&Self::onRestartPattern>(this));
    on(MachineModeView::SPIN_SEQUENCE_DONE, bound<&Self::onSpinSequenceDone>(this));
    on(UpdateXPBalanceAction::UPDATE_XP_BALANCE, bound<&Self::onUpdateXpBalance>(this));
    on(FreeSpinAwardAction::ACTION_EVENT, bound<&MachineBonus::beginFreeSpins>(_bonus.get()));
    on(TournamentsHUDViewEventTypes::MAX_VIEW_SHOWN, bound<&Self::onHandleReelShifting>(this));
}

void BasicSlotModeMediator::hearBus() {
    using Self = BasicSlotModeMediator;
    bus().on<CollectiblesOpened>(bound<&Self::disableBtns>(this));
    // Closing the collectibles can happen at a bad moment, but enableBtns itself checks whether it
    // is the player's turn.
    bus().on<CollectiblesClosed>(bound<&Self::enableBtns>(this));
    bus().on<PlayNewMachine>(bound<&Self::disableBtns>(this));
    bus().on(bound<&Self::onGambleBalanceUpdate>(this));
    bus().on<AutoSpinCancelled>(bound<&Self::cancelAutoSpin>(this));
    // Without this, a touch that was begun before a pause could still turn into auto-spin.
    _mainSprite->rootView()->bindEvent(GamePaused::TYPE, bound(this, [this] { _holdAlarm.stop(); }));
    _stats->xp()->levelUpdated.add(bound<&Self::cancelAutoSpin>(this));
    _bonus->putOff.add(bound<&Self::cancelAutoSpin>(this));
}

/// The player begins with the highest bet, or with the bonus game that was left, at the bet that has won it. From a
/// bonus game the way leads back to the same bet as before.
void BasicSlotModeMediator::enterMachine() {
    const std::string& context = _view->loadingContext();
    const bool isNew = context == DirectionConstants::FROM_LOBBY_TO_BASE_MODE ||
                       context == DirectionConstants::FROM_DIALOG_TO_BASE_MODE ||
                       context == DirectionConstants::FROM_TOURNAMENTS_HUD_TO_BASE_MODE;
    if (isNew)
        _bets->takeHighest();
    else
        _bets->change(0);
    // takeUp is asked only on a new entry. On other ways in, a bonus game that is still pending
    // makes isPlayersTurn false, so the bet buttons aren't enabled here.
    if (isNew && _bonus->takeUp())
        resumeBonus();
    else if (isPlayersTurn())
        _view->enableBetBtns(_bets->steps());
    const double bonusCoins = _stats->getSlot(_machine.slotId)->lastBonusCoins;
    if (context == DirectionConstants::FROM_BONUS_MODE_TO_BASE_MODE && bonusCoins > 0)
        _view->updateLastWinAmount(bonusCoins);
}

void BasicSlotModeMediator::onRemove() {
    // The player has left while the reels turned. The spin counts all the same.
    if (isSpinning())
        settleSpin();
    // Works for a spin that was just settled as well, because settleSpin has moved it to
    // presented. Its experience is then still told before MachineLeft.
    endPresentation();
    _holdAlarm.stop();
    mayFallAsleep();
    bus().tell(MachineLeft{_machine});
}

// ---- What the player does

/// From here on the touch is timed: held long enough, it begins auto-spin.
void BasicSlotModeMediator::onSpinBtnPress() {
    constexpr double msPerSecond = 1000;
    // A new touch forgets the last stop and the last lack of coins; otherwise onHeld and
    // onSpinBtnRelease would go on ignoring the button.
    _stopPressed = _autoSpinCancelled = false;
    const proto::ReelConfigs& reels = *_model->reelConfigs;
    // While auto-spin is on, another hold time applies than for beginning it. Both are in seconds,
    // so 0.5 would set the alarm to 500 ms.
    const double seconds = _autoSpinOn ? reels.autoSpinIntervalIdle : reels.holdTimeAutoTrigger;
    _holdAlarm.set(seconds * msPerSecond, bound<&BasicSlotModeMediator::onHeld>(this));
}

void BasicSlotModeMediator::onHeld() {
    if (_stopPressed)
        return;
    // Read before autoSpinOn changes the flag: the spin that begins auto-spin counts as made by
    // hand, one from a hold during auto-spin doesn't.
    const bool isByHand = !_autoSpinOn;
    autoSpinOn();
    doSpins(isByHand);
}

void BasicSlotModeMediator::onSpinBtnRelease() {
    _holdAlarm.stop();
    // Only a short touch spins here. After a long one auto-spin is already on, and after a stop or
    // a lack of coins the finger merely leaves the button.
    if (!_autoSpinOn && !_stopPressed && !_autoSpinCancelled)
        doSpins(true);
}

void BasicSlotModeMediator::onStopBtnHit() {
    // The flag outlasts this call: onReelDone then skips the reels' own presentations, and
    // onSpinDone makes up for them with a single event.
    _stopPressed = true;
    _view->forceStop();
    stopWinCycle.dispatch();
    _presentation->start("stop");
    if (_autoSpinOn)
        cancelAutoSpin();
    bus().tell(SpinStopped{_machine});
}

void BasicSlotModeMediator::changeBet(int steps) {
    _bets->change(steps);
    // Has to follow the change, since the steps that the buttons offer depend on the new level.
    enableBtns();
    stopWinCycle.dispatch();
}

void BasicSlotModeMediator::onRefusedBetHit() {
    if (isPlayersTurn())
        _bets->tellNextLevel();
}

void BasicSlotModeMediator::onMaxBetBtnHit() {
    _stopPressed = false;
    _bets->takeHighest();
    stopWinCycle.dispatch();
    // In auto-spin the button only raises the bet and ends the series; otherwise it spins at once.
    if (_autoSpinOn)
        cancelAutoSpin();
    else
        doSpins(true);
}

void BasicSlotModeMediator::onPayTablesButtonHit() {
    const MachineModeEvaluator& evaluator = _model->evaluator();
    bus().tell(ShowPayTable{{.slotId = _view->name(),
                             .resourcesPack = _view->slotConfig().resourcesPack,
                             .model = evaluator.voModel(),
                             .bet = evaluator.bet(),
                             .coinFactor = evaluator.awardFactor(AWARD_COINS)}});
}

/// A celebration would come when the win may be lost.
void BasicSlotModeMediator::onGambleBtnHit() {
    // Auto-spin has to end first, or its next spin could start in the middle of the gamble.
    cancelAutoSpin();
    stopWinCycle.dispatch();
    _bonus->gamble();
    _view->gambleButton().hide();
}

void BasicSlotModeMediator::onGambleBalanceUpdate(const GambleRound& round) {
    _view->updateLastWinAmount(round.visualWin);
    // Nothing is left of the win, so its presentation ends too. If that is already over,
    // endPresentation changes nothing.
    if (round.visualWin == 0) {
        endPresentation();
        _view->clearLastSpin();
    }
}

void BasicSlotModeMediator::onHandleReelShifting(const IDataEvent& event) {
    _view->handleReelShifting(event.get("maxViewShown").boolean(), event.get("width").number());
}

// ---- Who may touch what

void BasicSlotModeMediator::autoSpinOn() {
    _autoSpinOn = true;
    _view->setAutoSpinOn(true);
}

void BasicSlotModeMediator::autoSpinOff() {
    // A hold that is still being timed would otherwise switch auto-spin on again.
    _holdAlarm.stop();
    _autoSpinOn = false;
    _view->setAutoSpinOn(false);
}

/// While the reels turn, the buttons wait for their end.
void BasicSlotModeMediator::cancelAutoSpin() {
    // Where the player has no say, as the rules may set it, neither a level-up nor a stop ends the
    // series.
    if (!_rules.isUpToPlayer)
        return;
    autoSpinOff();
    // Auto-spin is off by now even if the reels turn. onSpinDone sees that and gives the buttons
    // back, unless a bonus game is pending.
    if (_view->isDisposed() || !isPlayersTurn())
        return;
    _view->activateSpinButtonState();
    enableBtns();
}

/// A finger that is on the spin button then starts nothing more.
void BasicSlotModeMediator::disableBtns() {
    _holdAlarm.stop();
    _view->disableBtns();
}

void BasicSlotModeMediator::enableBtns() {
    if (isPlayersTurn())
        _view->enableBtns(_bets->steps());
}

/// Nobody has to touch the device while spins go on. The machine's own seconds ask for it again and again, so when a
/// dialog or a pause stops the machine, that ends by itself.
void BasicSlotModeMediator::stayAwakeWhileSpinning() {
    constexpr std::uint32_t secondMs = 1000;
    const auto seconds = std::make_shared<TickingTimer>(
        secondMs, endless, bound(this, [this] {
            if (_spin->stage == Spin::Stage::over)
                return;
            _displayList->nativeStage()->setKeptAwake(true);
            // Two seconds outlast the gap of one second between ticks. With the last tick at
            // second 5, the device may sleep from second 7 on.
            _sleepAlarm.set(2 * secondMs, bound<&BasicSlotModeMediator::mayFallAsleep>(this));
        }));
    seconds->start();
    _view->addTickHandler(seconds);
}

void BasicSlotModeMediator::mayFallAsleep() {
    _displayList->nativeStage()->setKeptAwake(false);
}

// ---- A spin

void BasicSlotModeMediator::doSpins(bool isByHand) {
    if (isSpinning())
        return;
    // A player who doesn't wait for the end of the presentation gets to see what waits for it.
    endPresentation();
    // Asked only after endPresentation, which lets go of the spin's hold on other dialogs: one
    // that has waited may come up just now.
    if (_dialogs->isBusy()) {
        stopWinCycle.dispatch();
        cancelAutoSpin();
        return;
    }
    if (_rules.hasBonus && _bonus->takeUp()) {
        resumeBonus();
        return;
    }
    // The bet has to be lowered before compute, so that the result belongs to the bet that is then
    // charged.
    if (_rules.isUpToPlayer)
        _bets->takePayable();
    MachineModeEvaluator& evaluator = _model->evaluator();
    const std::shared_ptr<const Result> before = evaluator.lastResult();
    // Nothing has been charged yet, so a failure here costs the player no coins.
    if (!evaluator.compute()) {
        logError("onSpinBtnHit: evaluator failed to generate a result.");
        return;
    }
    stopWinCycle.dispatch();
    if (const std::optional<SpinCost> cost = applySpinCost()) {
        startReels(*cost, isByHand);
        return;
    }
    // Nobody has paid for the new result, so what it wins must not be there to gamble with.
    evaluator.setLastResult(before);
    if (_autoSpinOn) {
        cancelAutoSpin();
        // The finger may still be down. Since auto-spin is off again, only this flag keeps its
        // release from trying another spin.
        _autoSpinCancelled = true;
    }
    // The bet has gone down as far as it can.
    enableBtns();
    bus().tell(CoinsRunOut{});
}

std::optional<SpinCost> BasicSlotModeMediator::applySpinCost() {
    const proto::MachineModeDescription& mode = *_model->description();
    const MachineModeEvaluator& evaluator = _model->evaluator();
    // Built before any points are added, so a level-up further down can't alter what this spin is
    // said to have cost.
    const SpinCost cost{.awardId = mode.costToCover.awardId,
                        .bet = evaluator.bet(),
                        .xp = mode.betMultipliers[evaluator.betLevel()].xpFromSpin};
    const auto coins = static_cast<double>(cost.bet);
    if (cost.awardId == AWARD_COINS) {
        // Exactly enough will do: 100 coins pay a bet of 100 and leave 0. With 99 nothing is taken
        // and no experience is given. A cost in another award than coins isn't charged here at
        // all.
        if (_wallet->coins() < coins)
            return std::nullopt;
        _wallet->setCoins(_wallet->coins() - coins);
    }
    if (cost.xp > 0) {
        XPModel& xp = *_stats->xp();
        xp.setPoints(xp.points() + cost.xp);
        _view->playXpAnim(cost.xp);
    }
    return cost;
}

void BasicSlotModeMediator::startReels(const SpinCost& cost, bool isByHand) {
    // A fresh object rather than a reset one: callbacks bound to the previous spin must not find
    // this one.
    _spin = create<Spin>();
    _spin->cost = cost;
    _spin->awards = _model->getAwardSummary();
    // Set before anything is told, so that a call of enableBtns from elsewhere has no effect until
    // the reels stand.
    _spin->stage = Spin::Stage::turning;
    _spin->dialogHold.emplace();
    _stopPressed = false;
    _bets->show();
    const AwardSummary& awards = _spin->awards;
    if (_rules.hasBonus)
        _bonus->expect(awards);
    const ActualAward* const anticipation = awards.getAwardMax(AWARD_ANTICIPATION);
    // Without an anticipation award the view gets -1.
    _view->startSpin(awards.result(), anticipation ? static_cast<int>(anticipation->delta) : -1);
    _view->triggerNodeEvent("start", "reel");
    disableBtns();
    bus().tell(SpinStarted{.machine = _machine, .cost = cost, .awards = awards, .isByHand = isByHand});
}

void BasicSlotModeMediator::onReelDone(const IDataEvent& event) {
    // The reel's index picks the presentation: index 2 starts "resolve_2".
    if (!_stopPressed)
        _presentation->start("resolve_" + std::to_string(event.get("index").integer()));
}

void BasicSlotModeMediator::onSpinDone() {
    // First of all, so that the win is saved before anything shows it.
    settleSpin();
    showWin();
    if (_bonus->isPending()) {
        _view->activateSpinButtonState(MachineModeView::MaxBet::keep);
        disableBtns();
    } else if (!_autoSpinOn) {
        _view->activateSpinButtonState();
        enableBtns();
    }
    _presentation->start("resolve");
    if (_stopPressed)
        _view->triggerNodeEvent("resolve", "reel");
}

/// Whatever cuts the presentation short, nothing depends on it.
void BasicSlotModeMediator::settleSpin() {
    // From here on isSpinning is false, so listeners to SpinEnded already find the reels at rest.
    _spin->stage = Spin::Stage::presented;
    _spin->isXpOwed = true;
    // Whoever has paid the bet also gets what it has won, such as a pack.
    Shared<SaveService>()->batchTogether([this] {
        // The change is sent before SpinEnded, whose listeners can count on it having been told.
        sendSpinChange(_spin->awards);
        bus().tell(SpinEnded{.machine = _machine,
                             .cost = _spin->cost,
                             .awards = _spin->awards,
                             .isBonusPending = _bonus->isPending(),
                             .isAutoSpinOn = _autoSpinOn});
    });
}

void BasicSlotModeMediator::sendSpinChange(const AwardSummary& awards) {
    bus().tell(SpinChange{.modeId = _machine.modeId, .cost = _spin->cost, .awards = awards});
    _bonus->save();
}

void BasicSlotModeMediator::showWin() {
    constexpr double gambleDelayMs = 500;
    const ActualAward* const coins = _spin->awards.getAwardSum(AWARD_COINS);
    // Without a coin award there is neither an amount to show nor anything to gamble.
    if (!coins)
        return;
    if (coins->delta != 0)
        _view->updateLastWinAmount(coins->delta);
    if (_rules.hasBonus && !_bonus->isPending())
        after(gambleDelayMs, bound(_spin.get(), [this] { _view->showGambleButton(); }));
}

// ---- While it is presented

void BasicSlotModeMediator::onUpdateXpBalance(const IDataEvent& event) {
    // The debt is cleared here so that endPresentation doesn't tell of the same experience again.
    _spin->isXpOwed = false;
    earnXp(event.get("points").number());
}

void BasicSlotModeMediator::earnXp(double points) {
    bus().tell(XpEarned{.points = points, .isBonusPending = _bonus->isPending()});
}

void BasicSlotModeMediator::onRestartPattern() {
    // In auto-spin the next spin is about to come, so the wins aren't shown over again.
    if (!_autoSpinOn)
        _presentation->cycleWins();
}

void BasicSlotModeMediator::onSpinSequenceDone() {
    // When a new spin or a lost gamble has already ended the presentation, this is false, and a
    // late event can't set off a second goOn.
    if (endPresentation())
        _dialogs->whenFree(bound(_spin.get(), [this] { goOn(); }));
}

/// The next spin ends it, too, and so does leaving. Then the player hasn't yet got the experience.
bool BasicSlotModeMediator::endPresentation() {
    if (_spin->stage != Spin::Stage::presented)
        return false;
    // Changed before the bus is told: a listener that leads back here gets false, and nothing is
    // told twice.
    _spin->stage = Spin::Stage::over;
    if (std::exchange(_spin->isXpOwed, false)) {
        const ActualAward* const xp = _spin->awards.getAwardSum(AWARD_XP);
        earnXp(xp ? xp->delta : 0);
    }
    bus().tell(SpinSequenceEnded{.machine = _machine, .awards = _spin->awards, .isAutoSpinOn = _autoSpinOn});
    // Let go only after the listeners have heard of the end, so waiting dialogs come after them.
    _spin->dialogHold.reset();
    return true;
}

/// The player waits for it, at the bet that has won it.
void BasicSlotModeMediator::resumeBonus() {
    // setLevel keeps this within the bets that the player's level allows.
    _bets->setLevel(_bonus->betLevel());
    disableBtns();
    // The player sees first where that is.
    constexpr double lookMs = 500;
    after(lookMs, bound<&MachineBonus::resume>(_bonus.get()));
}

void BasicSlotModeMediator::goOn() {
    // A bonus game goes before auto-spin, which stays switched on meanwhile.
    if (_bonus->isPending())
        _bonus->beginPickerGame();
    else if (_autoSpinOn)
        doSpins(false);
}

} // namespace brisnel
