#pragma once

#include "brisnel/account/FirstEvent.h"
#include "brisnel/common/SaveService.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/login/LoginEvents.h"
#include "platform/context/Bus.h"
#include "sorbel/rest/RESTServiceManager.h"

namespace brisnel {

/// Has the player sign in with another network, and links that account with the one that is played. Each account of the
/// game has one link with a network at the most, and the other way round. When the account there already opens another
/// one of the game, the player may go on with that: see AccountSwitch.
class LoginFlow : public platform::Described<LoginFlow, platform::Object> {
protected:
    void onCreated() override;

private:
    void start(const StartLogin& event);
    void signIn();
    using AnswerHandler = platform::Callback<void(const sorbel::RestAnswer&)>;
    /// Asks the server about the account there.
    void ask(const char* request, std::shared_ptr<platform::Record> account, AnswerHandler onSuccess,
             AnswerHandler onFailure);
    void findLinks();
    void judge(const sorbel::RestAnswer& answer);
    void createLink();
    void onLinkAnswer(const sorbel::RestAnswer& answer);
    /// The account there belongs to another one of the game. Nobody chooses between the two without having seen both.
    void findOther();
    void offerOther(const sorbel::RestAnswer& game);

    // The ends. After each of them the player can touch the game again.

    void succeed(bool isNewUser);
    void fail();
    void refuse(const char* reason);

    ILoginEndpoint& endpoint() const { return *_logins->endpoint(*_type); }
    template <class Content>
    void end(Content content);

    /// Of whom the player signs in with; none when nobody does.
    std::optional<LoginEndpointType> _type;
    FirstEvent _outcome;
    FirstEvent _loadStart;
    platform::Shared<platform::Bus> _bus;
    platform::Shared<LoginModel> _logins;
    platform::Shared<AuthService> _session;
    platform::Shared<SaveService> _saves;
};

} // namespace brisnel
