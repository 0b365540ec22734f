#pragma once

#include "brisnel/login/LoginEvents.h"
#include "sorbel/core/TickingTimer.h"
#include "sorbel/display/element/IAnimatedDisplayElement.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// Signs the player in or out at the network that the layout names as its `endpoint`; with the `mode` "connect", it
/// only signs in. Now and then it glitters and its logo moves for who isn't signed in. It isn't there on a device
/// without that network.
class LoginButtonView : public Described<LoginButtonView, UIContainerView> {
public:
    static inline const EventType BUTTON_CLICK = "LoginButtonViewEvents_BUTTON_CLICK";

    explicit LoginButtonView(std::shared_ptr<IDisplayElement> element) : Described(std::move(element)) {}

    static void describe(Description<LoginButtonView>& view) {
        using Self = LoginButtonView;
        view.assets<&Self::_button, &Self::_vfx>().extras<&Self::_logo, &Self::_network>();
    }

    LoginEndpointType endpointType() const { return endpointTypeNamed(layoutParams()->get("endpoint").text()); }
    void setLoggedIn(bool isLoggedIn);

protected:
    void onInitialize() override;

private:
    void invite();

    /// None until somebody has said so.
    std::optional<bool> _isLoggedIn;
    std::shared_ptr<UIButton> _button;
    std::shared_ptr<IDisplayElementContainer> _logo;
    std::shared_ptr<IAnimatedDisplayElement> _network;
    std::shared_ptr<IDisplayElementContainer> _vfx;
    TickingTimer _pause{5000, endless, bound<&LoginButtonView::invite>(this)};
};

class LoginButtonMediator : public Described<LoginButtonMediator, ViewMediator<LoginButtonView>> {
public:
    void onRegister() override;

private:
    void update();
    void press();

    Shared<LoginModel> _logins;
};

} // namespace brisnel
