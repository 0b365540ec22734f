#include "brisnel/account/LoginButtonView.h"

#include "sorbel/game/GameEvents.h"

namespace brisnel {

void LoginButtonView::bindPresses(View& view, const Callback<void()>& callback) {
    for (const EventType& press : {BUTTON_CLICK, FACEBOOK_BUTTON_CLICK})
        view.bindEvent(press, [callback] { callback(); });
}

void LoginButtonView::onInitialize() {
    _button->setClickEvent(BUTTON_CLICK);
}

void LoginButtonView::setState(State state) {
    if (std::exchange(_state, state) == state)
        return;
    const bool isConnect = state == State::connect;
    _button->setLabelText(std::string(nameOf(endpointType())) + (isConnect ? "_button_connect" : "_button_disconnect"));
    if (isConnect)
        _vfx->start();
    else
        _vfx->stop();
}

void LoginButtonMediator::onRegister() {
    view().bindEvent(LoginButtonView::BUTTON_CLICK, bound<&LoginButtonMediator::press>(this));
    bus().on<GameResumed>(bound<&LoginButtonMediator::update>(this));
    if (const auto endpoint = _logins->endpoint(view().endpointType()))
        for (const char* change : {endpoint->outcomes().loggedIn, endpoint->outcomes().loggedOut})
            bus().addEventListener(change, bound<&LoginButtonMediator::update>(this));
    update();
}

void LoginButtonMediator::update() {
    const auto endpoint = _logins->endpoint(view().endpointType());
    const bool isLoggedIn = endpoint && endpoint->isLoggedIn();
    view().element()->setVisible(isLoggedIn || (endpoint && endpoint->isLoginAvailable()));
    view().setState(isLoggedIn ? LoginButtonView::State::disconnect : LoginButtonView::State::connect);
}

void LoginButtonMediator::press() {
    const LoginEndpointType type = view().endpointType();
    if (_logins->isEndpointLoggedIn(type))
        bus().tell(StartLogout{type});
    else
        bus().tell(StartLogin{type});
}

} // namespace brisnel
