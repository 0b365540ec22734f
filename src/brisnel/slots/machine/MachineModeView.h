#pragma once

#include "brisnel/common/CoinTextMeterView.h"
#include "brisnel/common/TopHUDHold.h"
#include "brisnel/common/action/ActionQueue.h"
#include "brisnel/slots/machine/BasicSlotMrQCaptionView.h"
#include "brisnel/slots/machine/MachineModeModel.h"
#include "brisnel/slots/machine/XPProgressMeter.h"
#include "brisnel/slots/machine/reel/ReelView.h"
#include "brisnel/slots/machine/reel/symbol/SymbolState.h"
#include "brisnel/ui/AvatarView.h"
#include "platform/context/Injector.h"
#include "platform/runtime/Alarm.h"
#include "sorbel/assets/injector/AssetReference.h"
#include "sorbel/display/view/ScreenLayerView.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/display/widget/UIButton.h"
#include "sorbel/game/ScreenNavigationPath.h"

namespace brisnel {

class HighlightView;
class PatternsManager;

/// Lies over the reels. It has an anchor for each window, of the window's name, for the symbols that win.
class WinSymbolHolderView : public Described<WinSymbolHolderView, View> {
public:
    using Described::Described;

    std::vector<std::shared_ptr<AnchorView>> winSymbolAnchors() { return getChildViewsByClass<AnchorView>(); }
};

/// The content of a machine's screen: reels, background, bet panel and mascot.
///
/// It shows and animates, and decides nothing. The spin loop, its mediator, hears from the events below what the player
/// does and how far a spin is, and tells it what to do. The machine's loader must have filled the machine model.
class MachineModeView : public Described<MachineModeView, ScreenLayerView> {
public:
    // What the player does.
    static inline const EventType SPIN_BUTTON_PRESS = "spinButtonPress";
    static inline const EventType SPIN_BUTTON_RELEASE = "spinButtonRelease";
    static inline const EventType SPIN_BUTTON_GIVEN_UP = "spinButtonGivenUp";
    static inline const EventType STOP_BUTTON_HIT = "stopButtonHit";
    static inline const EventType PLUS_BET_BUTTON_HIT = "plusBetButtonHit";
    static inline const EventType MINUS_BET_BUTTON_HIT = "minusBetButtonHit";
    /// One of these two, while it is off.
    static inline const EventType REFUSED_BET_HIT = "refusedBetHit";
    static inline const EventType MAX_BET_BUTTON_HIT = "maxBetButtonHit";
    static inline const EventType GAMBLE_BUTTON_PRESS = "gambleButtonPress";
    static inline const EventType PAY_TABLES_BUTTON_HIT = "payTablesButtonHit";
    /// A reel has landed, and may still spring back. The data has its number, from 1, as `index`.
    static inline const EventType REEL_DONE = ReelView::REEL_DONE;
    /// All reels are at rest. Comes once for each spin.
    static inline const EventType SPIN_DONE = "spinDone";
    // What the presentation asks of the spin loop.
    static inline const EventType CANCEL_AUTO_SPIN = "cancelAutoSpin";
    static inline const EventType RESTART_PATTERNS = "restartPattern";
    static inline const EventType SPIN_SEQUENCE_DONE = "BasicSlotMode_spinSequenceDone";

    /// The mascot's pose while nothing happens, and the one that lasts until whoever chose it takes another.
    static constexpr const char* AVATAR_IDLE_STATE = "idle01";
    static constexpr const char* AVATAR_TRIGGER_STATE = "triggerStart";

    MachineModeView();

    static void describe(Description<MachineModeView>& view);

    const proto::SlotConfig& slotConfig() const { return *_slotConfig; }
    const proto::SuiteConfig& suiteConfig() const { return *_suiteConfig; }
    /// The direction of the navigation that led here.
    const std::string& loadingContext() const { return _loadingContext; }

    // ---- A spin

    /// Ends what is left of the last spin, and has the reels turn until they stop where the result says. From the
    /// anticipation reel on, they keep the player waiting; there is none at -1.
    void startSpin(std::shared_ptr<const Result> result, int anticipationIndex = -1);
    /// Ends what is left of the last one: its lines, its celebration, and the gamble.
    void clearLastSpin();
    /// Stops the reels as soon as they can.
    void forceStop();
    void setAutoSpinOn(bool isOn);
    /// The reel that shows a window of the machine; none for an unknown one.
    const ReelView* reelOfWindow(std::string_view windowId) const;
    /// Makes room for the unfolded bar of a tournament, of that width at the left of the screen; or takes it back.
    void handleReelShifting(bool isShifted, double barWidth);
    void onStageResize() override;
    /// Over the reels.
    WinSymbolHolderView& symbolContainer() const { return *_symbolContainer; }

    // ---- Buttons

    enum class MaxBet { keep, enable };
    /// The steps of the bet that there are from here.
    struct BetSteps {
        bool down = true;
        bool up = true;
    };

    void activateStopButtonState();
    /// Brings the spin button back after the machine's slam-stop timeout, unless a spin begins before that. The last
    /// call counts.
    void activateSpinButtonState(MaxBet maxBet = MaxBet::enable);
    void disableBtns();
    void enableBtns(BetSteps steps);
    /// Only those of the bet panel.
    void enableBetBtns(BetSteps steps);
    UIButton& spinBtn() const { return *_spinBtn; }
    UIButton& gambleButton() const { return *_gambleButton; }
    /// Brings the gamble button in. The next spin hides it.
    void showGambleButton();

    // ---- What the panel tells

    CoinTextMeterView& betAmt() const { return *_betAmt; }
    /// Rolls from 0 to the amount, in hundredths of a coin.
    void updateLastWinAmount(double amount);
    void updatePaylinesText(std::uint32_t value);
    void setPlayerXpLevel(std::uint32_t level);
    void setPlayerXpProgress(const XPModel& xp, std::uint32_t xpToNextLevel);
    /// The experience that a spin brings floats up.
    void playXpAnim(std::uint32_t amount);
    /// The place for the bar of a tournament.
    const std::shared_ptr<AnchorView>& tournamentsAnchor() const { return _tournamentsAnchor; }
    AvatarView& avatar() const { return *_avatar; }
    BasicSlotMrQCaptionView& mrQuandrelCaptionView() const { return *_caption; }

    // ---- The presentation

    ActionQueue& actionQueue() { return _actionQueue; }
    /// Shows the line of a win, and has its symbols play a state. Only wins of the last spin can be shown.
    void showPattern(const WinningCombination& win, SymbolState::Ptr state = SymbolState::WIN,
                     bool showWinSymbolFrame = true);
    void hidePattern(const WinningCombination& win);
    /// The lines of all wins at once.
    void showSplat();
    void hideSplat();
    /// Whether a wild still grows over its reel, or has only just done so.
    bool isWildGrowing() const;
    void playBetControlsAnimation(const std::string& animation);
    void restartPatterns() { triggerEvent(RESTART_PATTERNS); }
    void cancelAutospin() { triggerEvent(CANCEL_AUTO_SPIN); }
    virtual void onSpinSequenceDone() { triggerEvent(SPIN_SEQUENCE_DONE); }

    void dispose() override;

protected:
    /// Has the mascot stand beside the bets.
    void hostAvatar() { _avatarAnchor->setView(_avatar); }
    /// The mascot rests, unless it was told to stay as it is.
    void resetAvatar();

private:
    void setUp();
    void placeScenery();
    void placeLandscape();
    void setUpPanel();
    /// What moves in front of the scenery: the lines of wins, and over them the symbols of all reels.
    void makeLayers();
    void makeReels(IClippableDisplayElementContainer& symbolsLayer);
    void makeRoom();
    /// Whether a reel after the anticipation reel can still complete what those before it have begun.
    ReelView::Chance chanceOf(std::size_t reel, const Result& result) const;
    void showAnticipation(bool isShown);
    /// Nobody waits for a reel any more.
    void endAnticipation();
    void onReelAtRest(int reelNumber);

    std::string _loadingContext;
    Shared<MachineModeModel> _model;
    /// The model may hold those of the next machine while this screen still fades.
    const std::shared_ptr<const proto::ReelConfigs> _reelConfigs = _model->reelConfigs;
    bool _isOfFreeSpins;
    const proto::SlotConfig* _slotConfig;
    const proto::SuiteConfig* _suiteConfig;

    std::shared_ptr<AssetReference> _layoutSymbol;
    std::shared_ptr<AssetReference> _betPanelSymbol;
    std::shared_ptr<AssetReference> _backgroundSymbol;
    std::shared_ptr<AssetReference> _lifeSymbol;
    std::shared_ptr<AssetReference> _foregroundSymbol;
    std::shared_ptr<AssetReference> _avatarSymbol;

    std::shared_ptr<IDisplayElementContainer> _background;
    /// Behind the reels; it doesn't make room with them.
    std::shared_ptr<IDisplayElementContainer> _landscape;
    /// What moves in the landscape.
    std::shared_ptr<IDisplayElementContainer> _life;
    std::shared_ptr<IDisplayElementContainer> _foreground;
    std::shared_ptr<WinSymbolHolderView> _symbolContainer;
    std::shared_ptr<AvatarView> _avatar;

    std::shared_ptr<View> _betPanel;
    std::shared_ptr<AnchorView> _avatarAnchor;
    std::shared_ptr<AnchorView> _tournamentsAnchor;
    std::shared_ptr<BasicSlotMrQCaptionView> _caption;
    std::shared_ptr<UIButton> _spinBtn;
    std::shared_ptr<UIButton> _stopBtn;
    std::shared_ptr<UIButton> _maxBetBtn;
    std::shared_ptr<UIButton> _plusBtn;
    std::shared_ptr<UIButton> _minusBtn;
    std::shared_ptr<UIButton> _payTablesBtn;
    std::shared_ptr<UIButton> _gambleButton;
    std::shared_ptr<CoinTextMeterView> _lastWinAmt;
    std::shared_ptr<CoinTextMeterView> _betAmt;
    std::shared_ptr<TextView> _linesPlaying;
    std::shared_ptr<TextView> _playerXpText;
    std::shared_ptr<TextView> _playerXpAmountText;
    std::shared_ptr<TextView> _playerNextLevelXpAmountText;
    std::shared_ptr<XPProgressMeter> _xpMeter;
    std::shared_ptr<IDisplayElementContainer> _xpAnim;
    std::shared_ptr<TextView> _xpAmount;
    std::shared_ptr<IDisplayElementContainer> _betDisplay;
    std::shared_ptr<IAnimatedDisplayElement> _winColorCycle;

    ActionQueue _actionQueue;
    std::shared_ptr<PatternsManager> _patterns;
    /// From the left to the right, as many as the math model has.
    std::vector<std::shared_ptr<ReelView>> _reels;
    std::vector<std::shared_ptr<HighlightView>> _highlights;
    Alarm _spinButtonAlarm;
    std::optional<TopHUDHold> _hudHold;
    int _anticipationIndex = -1;
    /// What the bar of a tournament takes at the left of the screen.
    double _barWidth = 0;
    std::size_t _reelsStopped = 0;
    /// Counts the spins, so that a reel that stops knows whether another has begun meanwhile.
    std::uint64_t _numSpins = 0;
};

/// The screen of a machine's base game, where the mascot stands beside the bets.
class BasicSlotModeView : public Described<BasicSlotModeView, MachineModeView> {
public:
    static void describe(Description<BasicSlotModeView>& view) { view.setUp<&BasicSlotModeView::setUp>(); }

    void onSpinSequenceDone() override;

private:
    void setUp();
};

} // namespace brisnel
