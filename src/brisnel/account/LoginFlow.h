#pragma once

#include "brisnel/common/FirstEvent.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/login/LoginEvents.h"
#include "platform/context/Bus.h"

namespace brisnel {

/// Has the player sign in with another network, and links that account with the one that is played. Each account of the
/// game has one link with a network at the most, and the other way round. When the account there already opens another
/// one of the game, the player may go on with that: see AccountSwitch.
class LoginFlow : public Described<LoginFlow, Object> {
protected:
    void onCreated() override;

private:
    void start(const StartLogin& event);
    void signIn();
    void findLinks();
    void judge(const proto::AccountLinkDefinitions& links);
    void createLink();
    void onLinked();
    void onLinkRefused(const RestAnswer& refusal);
    /// The account there belongs to another one of the game. Nobody chooses between the two without having seen both.
    void findOther();
    void offerOther(const proto::GameSummary& game);

    // The ends. After each of them the player can touch the game again.

    void fail();
    void refuse(const char* reason);

    ILoginEndpoint& endpoint() const { return *_logins->endpoint(*_type); }
    template <class Content>
    void end(Content content);

    /// Of whom the player signs in with; none when nobody does.
    std::optional<LoginEndpointType> _type;
    FirstEvent _outcome;
    Shared<Bus> _bus;
    Shared<LoginModel> _logins;
    Shared<AuthService> _session;
};

} // namespace brisnel
