#pragma once

#include "brisnel/login/LoginModel.h"
#include "brisnel/ui/GlitterView.h"
#include "platform/context/Injector.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// What the button is for once the player is signed in at Facebook.
enum class FacebookButtonMode { CONNECT_ONLY_MODE, ADD_FRIENDS_MODE, DISCONNECT_MODE };

/// Connects the player with Facebook, and draws attention to that. Whoever is connected sees another button, as the
/// layout's `mode` says: "addFriends", "disconnect", or none for one that does nothing.
class FacebookButtonView : public Described<FacebookButtonView, UIContainerView> {
public:
    static inline const EventType BUTTON_CLICK = "LoginButtonViewEvents_BUTTON_CLICK";
    static inline const EventType ADD_FRIENDS_BUTTON_PRESSED = "FacebookButton_AddFriendsButtonPressed";

    explicit FacebookButtonView(std::shared_ptr<IDisplayElement> element) : Described(std::move(element)) {}

    static void describe(Description<FacebookButtonView>& view) {
        using Self = FacebookButtonView;
        view.asset<&Self::_connectButton>({.name = "btnFacebookA"})
            .asset<&Self::_onlineStateButton>({.name = "btnFacebookB"})
            .asset<&Self::_sparkleVfx>({.name = "collectVFX"});
    }

    FacebookButtonMode mode() const;
    void setOfflineState();
    void setOnlineState();

protected:
    void onInitialize() override;

private:
    std::shared_ptr<UIButton> _connectButton;
    std::shared_ptr<UIButton> _onlineStateButton;
    std::shared_ptr<GlitterView> _sparkleVfx;
};

class FacebookButtonMediator : public Described<FacebookButtonMediator, ViewMediator<FacebookButtonView>> {
public:
    void onRegister() override;

private:
    void update();
    void connect();
    void onOnlineButtonPressed();

    Shared<LoginModel> _logins;
};

} // namespace brisnel
