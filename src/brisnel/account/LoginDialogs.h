#pragma once

#include "brisnel/account/LoginButtonView.h"
#include "brisnel/common/PlayersOwn.h"
#include "brisnel/common/analytics/AnalyticsService.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "platform/core/Current.h"
#include "proto/Award.h"
#include "sorbel/assets/injector/AssetReference.h"
#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/display/view/UIDialogView.h"

namespace brisnel {

/// The base of the dialogs about an account elsewhere.
class LoginDialogViewBase : public Described<LoginDialogViewBase, UIDialogView> {
protected:
    LoginDialogViewBase(std::string name, LoginEndpointType type) : Described(nullptr, std::move(name)), _type(type) {}

    LoginEndpointType type() const { return _type; }
    /// Fills "%login_type%" with what the network is called, besides other parameters.
    void fillText(ITextDisplayElement& text, std::shared_ptr<Record> parameters = record());
    /// What is only of interest about Facebook.
    void submitForFacebook(const char* event);
    /// The network's own button ends the dialog, and the goal follows when the player has signed in.
    void closeToSignIn(Callback<void()> goal);
    Bus& bus() const { return *_bus; }
    AnalyticsService& analytics() const { return *_analytics; }

private:
    LoginEndpointType _type;
    Shared<Bus> _bus;
    Shared<AnalyticsService> _analytics;
};

/// Offers to sign in. The network's own button does that, and each of them ends the dialog.
class LoginStartDialogView : public Described<LoginStartDialogView, LoginDialogViewBase>,
                             public Current<LoginStartDialogView> {
public:
    explicit LoginStartDialogView(const OfferLogin& event);

    static void describe(Description<LoginStartDialogView>& dialog) {
        dialog.property<&LoginStartDialogView::_symbol>("symbol")
            .asset("element", {.reference = "symbol"})
            .assets<&LoginStartDialogView::_btnClose, &LoginStartDialogView::_labelSubtitle>();
    }

protected:
    void onInitialize() override;

private:
    std::shared_ptr<AssetReference> _symbol;
    Callback<void()> _goal;
    std::string _reason;
    std::shared_ptr<UIButton> _btnClose;
    std::shared_ptr<ITextDisplayElement> _labelSubtitle;
};

/// Tells that the sign-in hasn't worked, and offers to try again.
class LoginErrorDialogView : public Described<LoginErrorDialogView, LoginDialogViewBase> {
public:
    explicit LoginErrorDialogView(const ShowLoginError& event) : Described("LoginErrorDialogView", event.endpoint) {}

    static void describe(Description<LoginErrorDialogView>& dialog) {
        using Self = LoginErrorDialogView;
        dialog.asset("element", {"login", "PanelFailed"})
            .assets<&Self::_btnClose, &Self::_labelSubtitle, &Self::_componentFacebook, &Self::_componentGoogle>();
    }

protected:
    void onInitialize() override;

private:
    std::shared_ptr<UIButton> _btnClose;
    std::shared_ptr<ITextDisplayElement> _labelSubtitle;
    std::shared_ptr<LoginButtonView> _componentFacebook;
    std::shared_ptr<LoginButtonView> _componentGoogle;
};

/// One of two games, for the player to choose.
class ChosenGameView : public Described<ChosenGameView, View> {
public:
    using Described::Described;

    static void describe(Description<ChosenGameView>& game) {
        game.extras<&ChosenGameView::_labelName, &ChosenGameView::_labelLevel, &ChosenGameView::_labelCoins>();
    }

    void show(const std::string& name, std::uint32_t level, double coins);

private:
    std::shared_ptr<ITextDisplayElement> _labelName;
    std::shared_ptr<ITextDisplayElement> _labelLevel;
    std::shared_ptr<ITextDisplayElement> _labelCoins;
};

/// The account elsewhere opens another one of the game. Shows both side by side, for the player to choose. Who closes
/// the dialog stays.
class LoginReplaceDataDialogView : public Described<LoginReplaceDataDialogView, LoginDialogViewBase> {
public:
    explicit LoginReplaceDataDialogView(const OfferToReplaceAccount& event)
        : Described("LoginReplaceDataDialogView", event.endpoint), _other(event.other) {}

    static void describe(Description<LoginReplaceDataDialogView>& dialog) {
        using Self = LoginReplaceDataDialogView;
        dialog.asset("element", {"login", "PanelReplaceData"})
            .assets<&Self::_labelSubtitle, &Self::_btnYes, &Self::_btnNo>()
            .extras<&Self::_thisGame, &Self::_otherGame>();
    }

    void close() override;

protected:
    void onInitialize() override;

private:
    void replace();

    const proto::GameSummary _other;
    bool _isDecided = false;
    std::shared_ptr<ITextDisplayElement> _labelSubtitle;
    std::shared_ptr<ChosenGameView> _thisGame;
    std::shared_ptr<ChosenGameView> _otherGame;
    /// Yes, stay: the other one leads on.
    std::shared_ptr<UIButton> _btnYes;
    std::shared_ptr<UIButton> _btnNo;
};

/// Tells that the accounts belong together, from now on or all along.
class LoginSuccessDialogView : public Described<LoginSuccessDialogView, LoginDialogViewBase> {
public:
    LoginSuccessDialogView(LoginEndpointType type, bool isNewUser)
        : Described("LoginSuccessDialogView", type), _isNewUser(isNewUser) {}

    static void describe(Description<LoginSuccessDialogView>& dialog) {
        using Self = LoginSuccessDialogView;
        dialog.asset("element", {"login", "PanelAllreadyConnected"})
            .assets<&Self::_labelTitle, &Self::_labelSubtitle, &Self::_btnContinue>();
    }

protected:
    void onInitialize() override;

private:
    bool _isNewUser;
    std::shared_ptr<ITextDisplayElement> _labelTitle;
    std::shared_ptr<ITextDisplayElement> _labelSubtitle;
    std::shared_ptr<UIButton> _btnContinue;
};

/// The same with a reward for the first link. It is saved already; the wallet shows it when the dialog has gone.
class LoginSuccessRewardDialogView : public Described<LoginSuccessRewardDialogView, LoginDialogViewBase> {
public:
    LoginSuccessRewardDialogView(LoginEndpointType type, proto::Award reward)
        : Described("LoginSuccessRewardDialogView", type), _reward(std::move(reward)) {
        _isOwed = true;
    }

    static void describe(Description<LoginSuccessRewardDialogView>& dialog) {
        using Self = LoginSuccessRewardDialogView;
        dialog.asset("element", {"login", "PanelSuccess"})
            .assets<&Self::_labelSubtitle, &Self::_btnClose, &Self::_btnContinue>()
            .extras<&Self::_labelReward>();
    }

    void dispose() override;

protected:
    void onInitialize() override;

private:
    const proto::Award _reward;
    /// The player has it when the dialog has gone, or in a wallet that is loaded anew.
    PlayersOwn<bool> _isOwed;
    std::shared_ptr<ITextDisplayElement> _labelSubtitle;
    std::shared_ptr<ITextDisplayElement> _labelReward;
    std::shared_ptr<UIButton> _btnClose;
    std::shared_ptr<UIButton> _btnContinue;
};

} // namespace brisnel
