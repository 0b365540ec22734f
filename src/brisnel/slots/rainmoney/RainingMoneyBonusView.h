#pragma once

#include "brisnel/common/Barrier.h"
#include "brisnel/common/CoinTextMeterView.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/picker/PickerModel.h"
#include "brisnel/slots/rainmoney/RainingMoneyCloudView.h"
#include "brisnel/slots/rainmoney/RainingMoneyMrQuandrelController.h"
#include "platform/context/Injector.h"
#include "proto/RainingMoney.h"
#include "sorbel/assets/injector/AssetReference.h"
#include "sorbel/display/view/ScreenLayerView.h"
#include "sorbel/display/widget/AnchorView.h"

namespace brisnel {

/// The screen of the raining money: a row of clouds, the mascot that goes to the one which is picked, what was won so
/// far, and panels that tell how the game goes on. It decides nothing: its mediator plays the game.
class RainingMoneyBonusView : public Described<RainingMoneyBonusView, ScreenLayerView> {
public:
    /// What its sounds answer to.
    static constexpr const char* SOUNDS = "raining_money_bonus";

    // Each tells that something has been seen to its end.
    static inline const EventType PICK_ANIMATION_COMPLETE = "RainingMoneyPickAnimationComplete";
    static inline const EventType READY_TO_SHOW_RESULTS = "RainingMoneyReadyToShowResults";
    static inline const EventType RESULTS_DISMISSED = "RainingMoneyDoneResultsDismissed";

    RainingMoneyBonusView();

    static void describe(Description<RainingMoneyBonusView>& view);

    /// Adds to what the next balances show.
    void awarded(const PickerAward& award);

    /// The mascot goes to the cloud that was picked, and all clouds show what they have: one award for each, none for
    /// a whammy.
    void startPickAnimation(std::size_t pick, const std::vector<std::optional<PickerAward>>& awards);
    /// Announces the round that the game has come to, and opens it.
    void showStartNextRound();
    /// Opens the same round again.
    void replayRound();
    void showPickerComplete();
    void showResults();

protected:
    void onInitialize() override;

private:
    void findClouds();
    void placePanels();

    using Clouds = std::vector<std::shared_ptr<RainingMoneyCloudView>>;
    void reset(std::function<void()> onComplete);
    /// Calls back when the last one has ended.
    void playTogether(const Clouds& clouds, void (RainingMoneyCloudView::*play)(Callback<void()>),
                      std::function<void()> onComplete);
    void openFirstRound();
    void openNextRound();
    void startIdleAnimations();
    void showTutorial(const char* textId);

    void goTo(std::size_t cloud);
    void reveal();
    void onPickAnimationsEnded();
    void rollBalances();
    /// Tells of the event after some seconds.
    void triggerLater(double seconds, EventType type);

    Shared<PickerModel> _game;
    std::shared_ptr<const proto::RainingMoneyBonusViewConfig> _config;

    std::shared_ptr<AssetReference> _screenSymbol;
    std::shared_ptr<AssetReference> _tutorialSymbol;
    std::shared_ptr<AssetReference> _roundSymbol;
    std::shared_ptr<AssetReference> _completeSymbol;
    std::shared_ptr<AssetReference> _hudSymbol;
    std::shared_ptr<AssetReference> _resultsSymbol;
    std::shared_ptr<AssetReference> _mascotSymbol;

    std::shared_ptr<AnchorView> _anchorTutorial;
    std::shared_ptr<AnchorView> _anchorNextRound;
    std::shared_ptr<AnchorView> _anchorBonusComplete;
    std::shared_ptr<AnchorView> _anchorHUD;
    std::shared_ptr<AnchorView> _anchorAward;

    std::shared_ptr<View> _tutorial;
    std::shared_ptr<View> _tutorialLight;
    std::shared_ptr<TextView> _tutorialText;
    std::shared_ptr<View> _round;
    std::shared_ptr<View> _roundLight;
    std::shared_ptr<TextView> _roundText;
    std::shared_ptr<View> _complete;
    std::shared_ptr<View> _completeLight;
    std::shared_ptr<View> _hud;
    std::shared_ptr<CoinTextMeterView> _coins;
    std::shared_ptr<TextMeterView> _diamonds;
    std::shared_ptr<View> _results;
    std::shared_ptr<CoinTextMeterView> _coinsWon;
    std::shared_ptr<TextMeterView> _diamondsWon;
    std::shared_ptr<AvatarView> _mascotView;

    /// From the left to the right, with the place below each where the mascot stops.
    Clouds _clouds;
    std::vector<double> _stops;
    std::shared_ptr<RainingMoneyMrQuandrelController> _mascot;
    /// Whether the player may pick a cloud.
    bool _isRoundOpen = false;
    bool _isHappy = false;
    double _accumulatedCoins = 0;
    double _accumulatedDiamonds = 0;
};

} // namespace brisnel
