#pragma once

#include "brisnel/login/LoginEvents.h"
#include "brisnel/ui/GlitterView.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// Signs the player in or out at the network that the layout names as its `endpoint`. It glitters now and then for who
/// isn't signed in, and isn't there on a device without that network.
class LoginButtonView : public Described<LoginButtonView, UIContainerView> {
public:
    /// Facebook has a button of its own, which triggers the same, or the second.
    static inline const EventType BUTTON_CLICK = "LoginButtonViewEvents_BUTTON_CLICK";
    static inline const EventType FACEBOOK_BUTTON_CLICK = "FacebookButton_AddFriendsButtonPressed";
    /// Hears of whichever button within the view is pressed.
    static void bindPresses(View& view, const Callback<void()>& callback);

    explicit LoginButtonView(std::shared_ptr<IDisplayElement> element) : Described(std::move(element)) {}

    static void describe(Description<LoginButtonView>& view) {
        view.assets<&LoginButtonView::_button, &LoginButtonView::_vfx>();
    }

    LoginEndpointType endpointType() const { return endpointTypeNamed(layoutParams()->get("endpoint").text()); }
    enum class State { connect = 1, disconnect };
    /// Does nothing when it is in that state.
    void setState(State state);

protected:
    void onInitialize() override;

private:
    std::optional<State> _state;
    std::shared_ptr<UIButton> _button;
    std::shared_ptr<GlitterView> _vfx;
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
