#pragma once

#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/common/events/BonusModeTransitionEvent.h"
#include "brisnel/common/events/GambleChangeEvent.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/common/model/QuestsConditionsModel.h"
#include "brisnel/slots/SlotEvents.h"
#include "brisnel/slots/spin/SpinPresentation.h"
#include "platform/context/MediatorMap.h"
#include "platform/display/DisplayList.h"
#include "sorbel/game/MainVitrelSprite.h"

namespace brisnel {

/// The spin loop of a machine.
///
/// A touch on the spin button has the evaluator compute a result, and takes the bet. The reels turn until they show
/// that result. Then the spin is saved and its winnings are credited, and only then presented. The end of that begins a
/// picker game or, in auto-spin, the next spin.
///
/// The free spins of a machine go the same way; their mediator overrides what differs.
class BasicSlotModeMediator : public platform::Described<BasicSlotModeMediator, platform::Mediator> {
public:
    /// The player wants to go on: what is still being presented comes to its end.
    static inline platform::Signal<> stopWinCycle;

    explicit BasicSlotModeMediator(std::shared_ptr<BasicSlotModeView> view);

    void onRegister() override;
    void onRemove() override;

protected:
    BasicSlotModeMediator(MachineModeView& view, std::unique_ptr<SpinPresentation> presentation);

    // ---- Bets
    enum class BetButtons { keep, enable, enableLater };
    /// Takes the nearest level that the player may choose.
    void setBetLevel(std::int64_t level, BetButtons buttons = BetButtons::enable);
    /// Goes down to a bet that the player can pay, if there is one.
    virtual void forceAcceptableBetLevel();

    // ---- What starts a spin
    void autoSpinOn();
    virtual void cancelAutoSpin();
    void cancelAutoSpinBase();
    virtual void onStopBtnHit();
    virtual void onLeveledUp() { cancelAutoSpin(); }
    void disableBtns();
    void enableBtns();

    // ---- A spin
    virtual void doSpins();
    /// Takes what the spin costs. False when the player can't pay.
    virtual bool applySpinCost();
    virtual void onSpinDone();
    virtual void onCoinAward();
    /// Shows what was won, and credits what isn't saved with the spin.
    virtual void updateBalances();
    /// Saves the spin, which credits what it has won.
    virtual void sendSpinChange();
    virtual void onSpinSequenceDone();

    // ---- Bonus games
    /// Whether the last spin of this screen has won one, which is about to begin.
    virtual bool isTransitioningToBonusMode() const { return _isBonusPending; }
    virtual void onFreeSpinsAwarded(const sorbel::IDataEvent& event);

    // ---- What other features do in between
    /// Has the bar of the machine's tournament appear.
    virtual void setupTournamentsView();
    virtual void checkCancelAutoSpinForTournaments();
    virtual void checkForUnclaimedTournamentWins();

    MachineModeView& view() const { return *_view; }
    SpinPresentation& presentation() const { return *_presentation; }
    const std::string& modeName() const { return _modeName; }
    const AwardSummary& awardSummary() const { return _awardSummary; }
    bool isStopPressed() const { return _stopPressed; }
    /// None while quests are switched off.
    QuestsConditionsModel* quests() const { return _switches->questsEnabled ? _questFacts.get() : nullptr; }
    void forgetQuestMilestones() { _shouldEvaluateQuestMilestones = false; }
    void dispatch(const char* type, std::shared_ptr<platform::Record> data = nullptr);

    platform::Shared<MachineModeModel> _model;
    platform::Shared<BasePlayerModel> _wallet;
    platform::Shared<PlayerStatsModel> _stats;
    platform::Shared<BrisnelConfigModel> _catalogue;

private:
    void hearView();
    void hearBus();
    void hearPlayer();
    void enterMachine();
    bool isFromElsewhere() const;
    void submitAnalytics(const char* event);
    void onPaused();
    void onResumed() { submitAnalytics("slot_game_start"); }

    void updateMaxBetLevel(std::uint32_t playerLevel);
    void showXp();
    void onPlayerXpPointsUpdated() { showXp(); }
    void onPlayerLeveledUp(std::uint32_t before, std::uint32_t level);
    MachineModeView::BetSteps betSteps() const;
    /// Whether the player can do anything but wait for the reels, or for a bonus game.
    bool isIdle() const { return !_isSpinning && !isTransitioningToBonusMode(); }
    void changeBet(int steps);

    void onSpinBtnPress();
    void onHold();
    void onSpinBtnRelease();
    void onPlusBetBtnHit() { changeBet(1); }
    void onMinusBetBtnHit() { changeBet(-1); }
    void onMaxBetBtnHit();
    void onPayTablesButtonHit();
    void onGambleBtnHit();
    void onHandleReelShifting(const sorbel::IDataEvent& event);
    void onGambleBalanceUpdate(const GambleChangeEvent& event);
    void stopHoldTimer();
    void keepAwake(bool isKeptAwake);

    void onReelDone(const sorbel::IDataEvent& event);
    void awardLuckyPacks();
    void onUpdateXpBalance(const sorbel::IDataEvent& event);
    void onRestartPattern();
    void evaluateQuests();

    bool hasWonBonus() const;
    void saveWonBonus();
    /// A bonus game of this machine, as the last spin has it.
    BonusModeTransitionEvent::Content bonusContent(std::string destModeId) const;
    void requestPickerGame(BonusModeTransitionEvent::Content content);
    void requestBonus(const char* type, BonusModeTransitionEvent::Content content);
    void resumeBonus();
    /// No bonus game begins after all.
    void goOnWithoutBonus();

    platform::Shared<KillSwitchService> _switches;
    platform::Shared<QuestsConditionsModel> _questFacts;
    platform::Shared<AnalyticsService> _analytics;
    platform::Shared<sorbel::MainVitrelSprite> _mainSprite;
    platform::Shared<platform::DisplayList> _displayList;
    std::shared_ptr<MachineModeView> _view;
    std::string _modeName;
    std::unique_ptr<SpinPresentation> _presentation;
    std::shared_ptr<SlotModel> _slotModel;
    std::shared_ptr<XPModel> _xp;

    std::uint32_t _maxBetLevel = 0;
    /// Of the last spin, and what that cost.
    AwardSummary _awardSummary;
    SpinCost _cost;
    /// From the start of the reels until the spin is saved.
    bool _isSpinning = false;
    bool _isBonusPending = false;
    bool _autoSpinOn = false;
    /// Since the spin button was last touched.
    bool _stopPressed = false;
    /// Auto-spin has ended for want of coins, so that the finger on the button starts nothing.
    bool _autoSpinCancelled = false;
    bool _shouldEvaluateQuestMilestones = false;
    /// Counts tenths of a second while the spin button is held.
    std::shared_ptr<platform::Timer> _holdTimer;
    int _holdCounter = 0;
    std::shared_ptr<platform::Timer> _gambleTimer;
};

} // namespace brisnel
