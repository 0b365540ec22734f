/*
 * Keeps a network's sign-in button in step with the login state. The mediator reads that state
 * from LoginModel at registration, on resume and after a login or logout, and hands it to the
 * view, which sets label and effects. A press only sends an event; the button changes when the
 * outcome is announced.
 */
#include "brisnel/account/LoginButtonView.h"

#include "sorbel/game/GameEvents.h"

namespace brisnel {

void LoginButtonView::onInitialize() {
    _button->setClickEvent(BUTTON_CLICK);
    _network->startAnimation(nameOf(endpointType()));
    addTickHandler(_pause);
}

void LoginButtonView::setLoggedIn(bool isLoggedIn) {
    // _isLoggedIn starts empty, so the first call goes through even with false; later repeats
    // don't restart the animation.
    if (std::exchange(_isLoggedIn, isLoggedIn) == isLoggedIn)
        return;
    // With "connect", a signed-in player gets the connect label on a disabled button; in other
    // modes the label turns to disconnect and the button stays enabled.
    const bool isOnlyToConnect = layoutParams()->get("mode").text() == "connect";
    const char* const action = isLoggedIn && !isOnlyToConnect ? "_button_disconnect" : "_button_connect";
    _button->setLabelText(std::string(nameOf(endpointType())) + action);
    _button->setEnabled(!isLoggedIn || !isOnlyToConnect);
    if (isLoggedIn) {
        _pause.reset();
        _vfx->stopCurrentDisplayState();
        _vfx->setVisible(false);
    } else {
        _pause.restart();
        invite();
    }
}

void LoginButtonView::invite() {
    constexpr int timesGlittering = 2, timesMoving = 3;
    _vfx->setVisible(true);
    _vfx->playDisplayState("intro", [](IDisplayElementContainer& vfx) { vfx.setVisible(false); }, timesGlittering);
    _logo->playDisplayState("idle", {}, timesMoving);
}

void LoginButtonMediator::onRegister() {
    view().bindEvent(LoginButtonView::BUTTON_CLICK, bound<&LoginButtonMediator::press>(this));
    bus().on<GameResumed>(bound<&LoginButtonMediator::update>(this));
    if (const auto endpoint = _logins->endpoint(view().endpointType()))
        for (const char* change : {endpoint->outcomes().loggedIn, endpoint->outcomes().loggedOut})
            bus().addEventListener(change, bound<&LoginButtonMediator::update>(this));
    // The listeners report only changes, so the state at the start is read here.
    update();
}

void LoginButtonMediator::update() {
    const auto endpoint = _logins->endpoint(view().endpointType());
    const bool isLoggedIn = endpoint && endpoint->isLoggedIn();
    // Who is signed in keeps the button even when no new login is available.
    view().element()->setVisible(isLoggedIn || (endpoint && endpoint->isLoginAvailable()));
    view().setLoggedIn(isLoggedIn);
}

void LoginButtonMediator::press() {
    const LoginEndpointType type = view().endpointType();
    if (_logins->isEndpointLoggedIn(type))
        bus().tell(StartLogout{type});
    else
        bus().tell(StartLogin{type});
}

} // namespace brisnel
