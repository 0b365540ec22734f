/*
 * Switches between two buttons, one for a player who isn't signed in at Facebook and one for a
 * player who is, and turns presses into bus events. The mediator asks LoginModel for the state,
 * once at registration and again after each sign-in or sign-out, and has the view show the fitting
 * button. A press changes nothing here by itself: the buttons switch when the events about the
 * session come back.
 */
#include "brisnel/facebook/FacebookButtonView.h"

#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/login/LoginEvents.h"

namespace brisnel {

// Any other name, or none, means connect-only.
FacebookButtonMode FacebookButtonView::mode() const {
    const std::string& name = layoutParams()->get("mode").text();
    return name == "addFriends"   ? FacebookButtonMode::ADD_FRIENDS_MODE
           : name == "disconnect" ? FacebookButtonMode::DISCONNECT_MODE
                                  : FacebookButtonMode::CONNECT_ONLY_MODE;
}

void FacebookButtonView::onInitialize() {
    _connectButton->setClickEvent(BUTTON_CLICK);
    _connectButton->setLabelText("facebook_button_connect");
    _onlineStateButton->setClickEvent(ADD_FRIENDS_BUTTON_PRESSED);
}

void FacebookButtonView::setOfflineState() {
    _connectButton->show();
    _onlineStateButton->hide();
    _sparkleVfx->start();
}

void FacebookButtonView::setOnlineState() {
    const bool isForFriends = mode() == FacebookButtonMode::ADD_FRIENDS_MODE;
    const bool isForGood = mode() == FacebookButtonMode::CONNECT_ONLY_MODE;
    _onlineStateButton->setLabelText(isForFriends ? "facebook_button_add_friends"
                                     : isForGood  ? "facebook_button_connect"
                                                  : "facebook_button_disconnect");
    // In connect-only mode nothing is left to do, so the button is shown but disabled; that also
    // keeps a press from reaching the sign-out in onOnlineButtonPressed().
    _onlineStateButton->setEnabled(!isForGood);
    _onlineStateButton->show();
    _connectButton->hide();
    if (!isForFriends)
        _sparkleVfx->stop();
}

// ---- The mediator

void FacebookButtonMediator::onRegister() {
    view().bindEvent(FacebookButtonView::BUTTON_CLICK, bound<&FacebookButtonMediator::connect>(this));
    view().bindEvent(FacebookButtonView::ADD_FRIENDS_BUTTON_PRESSED,
                     bound<&FacebookButtonMediator::onOnlineButtonPressed>(this));
    bus().on<FacebookLoggedIn>(bound<&FacebookButtonMediator::update>(this));
    bus().on<FacebookLoggedOut>(bound<&FacebookButtonMediator::update>(this));
    // The endpoint is missing where FacebookSetupCommand found no support, and the button would
    // lead nowhere.
    if (!_logins->endpoint(LoginEndpointType::FACEBOOK))
        view().hide();
    // The events above only report changes, so the present state is asked for here.
    update();
}

void FacebookButtonMediator::update() {
    if (_logins->isEndpointLoggedIn(LoginEndpointType::FACEBOOK))
        view().setOnlineState();
    else
        view().setOfflineState();
}

void FacebookButtonMediator::connect() {
    if (view().mode() == FacebookButtonMode::ADD_FRIENDS_MODE)
        bus().tell(OfferLogin{LoginEndpointType::FACEBOOK});
    else
        bus().tell(StartLogin{LoginEndpointType::FACEBOOK, false});
}

void FacebookButtonMediator::onOnlineButtonPressed() {
    if (view().mode() == FacebookButtonMode::ADD_FRIENDS_MODE)
        bus().tell(ChooseFacebookFriends{});
    else
        bus().tell(StartLogout{LoginEndpointType::FACEBOOK});
}

} // namespace brisnel
