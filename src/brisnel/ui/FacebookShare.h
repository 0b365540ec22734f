#pragma once

#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/login/LoginEvents.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// What a dialog's button to share something on Facebook does. Who isn't connected there is asked to connect first.
/// A device without Facebook has no such button.
class FacebookShare : public Described<FacebookShare, Object> {
public:
    explicit FacebookShare(std::shared_ptr<UIButton> button);

    bool isConnected() const { return _logins->isEndpointLoggedIn(LoginEndpointType::FACEBOOK); }
    /// Has the player post about something, once: a PostNewLevel, for example.
    template <class Post>
    void post(Post post) {
        if (!isConnected())
            return _bus->tell(StartLogin{LoginEndpointType::FACEBOOK, false});
        post.onComplete = bound<&FacebookShare::onPosted>(this);
        _button->setEnabled(false);
        _bus->tell(std::move(post));
    }

private:
    void update();
    void onPosted(bool wasPosted) { _button->setEnabled(!wasPosted); }

    std::shared_ptr<UIButton> _button;
    Shared<LoginModel> _logins;
    Shared<Bus> _bus;
};

} // namespace brisnel
