#pragma once

#include "brisnel/login/LoginEvents.h"
#include "brisnel/ui/GlitterView.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// Signs the player in or out at the network that the layout names as its `endpoint`. It glitters now and then for who
/// isn't signed in, and isn't there on a device without that network.
class LoginButtonView : public platform::Described<LoginButtonView, sorbel::UIContainerView> {
public:
    /// Facebook has a button of its own, which triggers the same, or the second.
    static inline const platform::EventType BUTTON_CLICK = "LoginButtonViewEvents_BUTTON_CLICK";
    static inline const platform::EventType FACEBOOK_BUTTON_CLICK = "FacebookButton_AddFriendsButtonPressed";
    /// Hears of whichever button within the view is pressed.
    static void bindPresses(sorbel::View& view, const platform::Callback<void()>& callback);

    explicit LoginButtonView(std::shared_ptr<sorbel::IDisplayElement> element) : Described(std::move(element)) {}

    static void describe(platform::Description<LoginButtonView>& view) {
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
    std::shared_ptr<sorbel::UIButton> _button;
    std::shared_ptr<GlitterView> _vfx;
};

class LoginButtonMediator : public platform::Described<LoginButtonMediator, sorbel::ViewMediator<LoginButtonView>> {
public:
    void onRegister() override;

private:
    void update();
    void press();

    platform::Shared<LoginModel> _logins;
};

} // namespace brisnel
