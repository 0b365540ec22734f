#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/events/GambleEvents.h"
#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/slots/spin/MachineBets.h"
#include "brisnel/slots/spin/MachineBonus.h"
#include "brisnel/slots/spin/SpinPresentation.h"
#include "platform/context/MediatorMap.h"
#include "platform/display/DisplayList.h"
#include "platform/runtime/Alarm.h"
#include "sorbel/game/MainVitrelSprite.h"

namespace brisnel {

/// The spin loop of a machine.
///
/// A touch on the spin button has the evaluator compute a result, and takes the bet. The reels turn until they show
/// that result. Then the spin is saved, which credits its winnings, and only then presented. The end of that begins a
/// picker game or, in auto-spin, the next spin.
///
/// The loop knows no other feature. It tells all of them how far it is, by the MachineEvents.
class BasicSlotModeMediator : public Described<BasicSlotModeMediator, Mediator> {
public:
    /// The player wants to go on: what is still being presented comes to its end.
    static inline Signal<> stopWinCycle;

    explicit BasicSlotModeMediator(std::shared_ptr<BasicSlotModeView> view = Shared<BasicSlotModeView>());

    void onRegister() override;
    void onRemove() override;

protected:
    /// What free spins do in another way, besides the functions that follow.
    struct Rules {
        /// The player chooses the bet, and when to spin. Otherwise nothing stops the spins but their end.
        bool isUpToPlayer = true;
        /// A spin can lead to a bonus game or to a gamble.
        bool hasBonus = true;
    };

    BasicSlotModeMediator(MachineModeView& view, std::unique_ptr<SpinPresentation> presentation, Rules rules);

    /// Takes what a spin costs; none when the player can't pay.
    virtual std::optional<SpinCost> applySpinCost();
    /// Saves the spin, which credits what it has won.
    virtual void sendSpinChange(const AwardSummary& awards);
    /// A spin has been presented, and nothing else wants the player.
    virtual void goOn();

    void autoSpinOn();
    void autoSpinOff();
    void doSpins(bool isByHand);

    MachineModeView& view() const { return *_view; }
    const MachineMode& machine() const { return _machine; }
    MachineBets& bets() const { return *_bets; }

    Shared<MachineModeModel> _model;
    Shared<PlayerStatsModel> _stats;
    Shared<DialogQueue> _dialogs;

private:
    void hearView();
    void hearBus();
    void enterMachine();

    // ---- What the player does
    void onSpinBtnPress();
    void onHeld();
    void onSpinBtnRelease();
    void onStopBtnHit();
    void onPlusBetBtnHit() { changeBet(1); }
    void onMinusBetBtnHit() { changeBet(-1); }
    void changeBet(int steps);
    void onRefusedBetHit();
    void onMaxBetBtnHit();
    void onPayTablesButtonHit();
    void onGambleBtnHit();

    // ---- Who may touch what
    void cancelAutoSpin();
    /// Whether the player can do anything but wait for the reels, or for a bonus game.
    bool isPlayersTurn() const { return _rules.isUpToPlayer && !isSpinning() && !_bonus->isPending(); }
    void disableBtns();
    void enableBtns();
    void stayAwakeWhileSpinning();
    void mayFallAsleep();

    // ---- A spin

    /// From the start of the reels until the next one starts. What comes after a while is bound to the spin that it
    /// belongs to, so it never acts on the next.
    struct Spin : Described<Spin, Object> {
        enum class Stage { turning, presented, over };

        SpinCost cost;
        AwardSummary awards;
        Stage stage = Stage::over;
        /// The presentation has yet to tell of the experience that the spin has won.
        bool isXpOwed = false;
        /// Other dialogs wait until it is over.
        std::optional<DialogQueue::Hold> dialogHold;
    };

    bool isSpinning() const { return _spin->stage == Spin::Stage::turning; }
    void resumeBonus();
    void startReels(const SpinCost& cost, bool isByHand);
    void onReelDone(const IDataEvent& event);
    void onSpinDone();
    void settleSpin();
    void showWin();
    void onUpdateXpBalance(const IDataEvent& event);
    void earnXp(double points);
    void onRestartPattern();
    void onSpinSequenceDone();
    /// False when it has ended before.
    bool endPresentation();

    void onHandleReelShifting(const IDataEvent& event);
    void onGambleBalanceUpdate(const GambleRound& round);

    Shared<BasePlayerModel> _wallet;
    Shared<MainVitrelSprite> _mainSprite;
    Shared<DisplayList> _displayList;
    std::shared_ptr<MachineModeView> _view;
    MachineMode _machine;
    std::unique_ptr<SpinPresentation> _presentation;
    Rules _rules;
    std::shared_ptr<MachineBets> _bets;
    std::shared_ptr<MachineBonus> _bonus;

    /// The last one.
    std::shared_ptr<Spin> _spin = create<Spin>();
    bool _autoSpinOn = false;
    /// Since the spin button was last touched.
    bool _stopPressed = false;
    /// Auto-spin has ended for want of coins, so that the finger that is still on the button starts nothing.
    bool _autoSpinCancelled = false;
    /// Runs while the spin button is held.
    Alarm _holdAlarm;
    Alarm _sleepAlarm;
};

} // namespace brisnel
