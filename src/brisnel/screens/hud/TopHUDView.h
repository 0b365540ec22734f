#pragma once

#include "brisnel/common/CoinTextMeterView.h"
#include "brisnel/common/TopHUDHold.h"
#include "brisnel/common/events/TopHUDEvents.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/screens/hud/OutageWatch.h"
#include "platform/context/Command.h"
#include "sorbel/display/layout/VitrelDisplayObjectBuilder.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/display/view/UIView.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// The bar over all screens: what the player has, the way to the options, and the buttons that features add to it by a
/// word in its layout.
class TopHUDView : public Described<TopHUDView, UIView> {
public:
    static constexpr const char* NAME = "TopHUDView";

    static inline const EventType OPTIONS_BUTTON_HIT = "TopHUDView_optionsButtonHit";

    TopHUDView() : Described(nullptr, NAME) {}

    static void describe(Description<TopHUDView>& hud);

    /// Rolls the meter to an amount. It appears with the first one.
    void setPlayerCoinBalance(double hundredths);
    void setPlayerDiamondBalance(double diamonds);
    /// Has coins or diamonds fly to the wallet. Their meter waits for the first of them.
    void fly(const WinningsCollected& winnings);
    /// What the player wins meanwhile is sent later.
    void showOutage(bool isShown) { _outage->setVisible(isShown); }

protected:
    void onInitialize() override;

private:
    /// What the wallet has of a currency.
    struct Purse {
        std::shared_ptr<IDisplayElement> icon;
        std::shared_ptr<TextMeterView> meter;
        double balance = 0;
        /// Until the first coin or diamond of those that fly has arrived.
        bool isAwaited = false;
    };

    void enableFreeButtons();
    static void setBalance(Purse& purse, double balance);
    static void roll(Purse& purse);
    void onLanded(Purse& purse, const IDisplayElement& coin);

    Shared<TopHUDHolds> _holds;
    Shared<VitrelDisplayObjectBuilder> _builder;
    Purse _coins;
    Purse _diamonds;
    std::shared_ptr<IDisplayElement> _coinIcon;
    std::shared_ptr<IDisplayElement> _gemIcon;
    std::shared_ptr<CoinTextMeterView> _playerCoinBalanceText;
    std::shared_ptr<TextMeterView> _playerDiamondBalanceText;
    std::shared_ptr<UIButton> _optionsBtn;
    std::shared_ptr<IDisplayElement> _outage;
};

/// Shows in the bar what the player has.
class TopHUDMediator : public Described<TopHUDMediator, ViewMediator<TopHUDView>> {
public:
    void onRegister() override;

private:
    void showCoins();
    void showDiamonds();
    void answerRequest(const GetTopHUDView& request);

    std::shared_ptr<OutageWatch> _server = create<OutageWatch>();
    Shared<BasePlayerModel> _wallet;
};

/// Lets screens switch the bar. It hears them before there is a bar: the first lobby can be there sooner.
class TopHUDSwitch : public Described<TopHUDSwitch, Object> {
protected:
    void onCreated() override;

private:
    void setEnabled(bool isEnabled);
    void saveStateAndSetEnabled(bool isEnabled);
    void restoreState();

    /// There from the start: the first screen ends it.
    std::optional<TopHUDHold> _hold{std::in_place};
    /// Whether the bar was on.
    std::vector<bool> _savedStates;
};

/// Puts the bar over all screens, or takes it away.
class ToggleGlobalHUDCommand : public CommandOn<ToggleGlobalHUDCommand, ToggleTopHUD> {
public:
    void execute(const ToggleTopHUD& event) override;

private:
    Shared<MainViewManager> _views;
};

} // namespace brisnel
