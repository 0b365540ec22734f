#include "brisnel/ui/FacebookShare.h"

#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/login/LoginEvent.h"

namespace brisnel {

FacebookShare::FacebookShare(std::shared_ptr<sorbel::UIButton> button) : _button(std::move(button)) {
    if (!_logins->endpoint(LoginEndpointType::FACEBOOK))
        _button->dispose();
    else if (!isConnected())
        _button->setLabelText("facebook_button_connect");
}

void FacebookShare::post(const char* eventType, std::shared_ptr<platform::Record> data) {
    if (!isConnected()) {
        connect();
        return;
    }
    _button->setEnabled(false);
    _bus->dispatchEvent(FacebookPostEvent(eventType, std::move(data), bound(this, [this](bool wasPosted) {
                                              if (!wasPosted)
                                                  _button->setEnabled(true);
                                          })));
}

void FacebookShare::connect() {
    _bus->dispatchEvent(LoginEvent(LoginEvent::START_LOGIN_FLOW, LoginEndpointType::FACEBOOK,
                                   platform::record({{"isIncentivized", false}})));
}

} // namespace brisnel
