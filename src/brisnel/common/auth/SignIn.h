#pragma once

#include "brisnel/common/FirstEvent.h"
#include "brisnel/common/auth/SignInWay.h"
#include "platform/core/Signal.h"
#include "proto/Auth.h"
#include "sorbel/rest/RestAnswer.h"

namespace brisnel {

/// One attempt to sign in: at the account service, with the account that the player has there or at another network,
/// and then at the game server. What it waits for ends with it.
class SignIn : public Described<SignIn, Object> {
public:
    /// Whom the account service knows the player as.
    struct Account {
        std::string id;
        /// Good for one session of the game server.
        std::string code;
        /// Opens an account without a network the next time. An answer can lack it.
        std::string secret;
    };

    /// The secret opens the device's own account, if there is one.
    SignIn(const SignInWay& way, std::string secret) : _way(way), _secret(std::move(secret)) {}

    /// Google's proof of who the player is can be too old. It is renewed once: first of all, or else when it is
    /// refused.
    enum class Proof { asItIs, renewed };
    void start(Proof proof);

    const SignInWay& way() const { return _way; }

    Signal<const Account&> accountKnown;
    Signal<const proto::AuthResponse&> succeeded;
    /// One of the two services has refused, or can't be reached.
    Signal<const RestAnswer&> failed;

private:
    void askAccountService();
    void renewProof(const RestAnswer& refusal);
    void onRefused(const RestAnswer& refusal);
    void askGameServer(const Account& account);

    const SignInWay& _way;
    std::string _secret;
    bool _isProofRenewed = false;
    /// There was no answer to that. The old one may do, and if it doesn't, that says nothing about the player.
    bool _isProofOld = false;
    FirstEvent _renewal;
};

} // namespace brisnel
