/*
 * Removes the button where there is no Facebook login; elsewhere sets its label at once and again
 * with each login or logout.
 */
#include "brisnel/ui/FacebookShare.h"

namespace brisnel {

FacebookShare::FacebookShare(std::shared_ptr<UIButton> button) : _button(std::move(button)) {
    if (!_logins->endpoint(LoginEndpointType::FACEBOOK)) {
        _button->dispose();
        return;
    }
    _bus->on<FacebookLoggedIn, FacebookLoggedOut>(bound<&FacebookShare::update>(this));
    update();
}

void FacebookShare::update() {
    _button->setLabelText(isConnected() ? "facebook_button_share" : "facebook_button_connect");
}

} // namespace brisnel
