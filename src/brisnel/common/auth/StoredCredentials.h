#pragma once

#include "brisnel/common/PersistentKeyStringValue.h"
#include "brisnel/login/LoginModel.h"

namespace brisnel {

/// The only key to an anonymous account.
class AnonAuthSecret : public Described<AnonAuthSecret, PersistentKeyStringValue> {
public:
    AnonAuthSecret() : Described("anon-secret") {}
};

/// The last session of the game server.
class SessionTokenPersistence : public Described<SessionTokenPersistence, PersistentKeyStringValue> {
public:
    SessionTokenPersistence() : Described("session-token") {}
};

/// Which other accounts the player has chosen to sign in with.
class AuthPersistentExternalLoginFlags : public Described<AuthPersistentExternalLoginFlags, Object> {
public:
    AuthPersistentExternalLoginFlags();

    bool isEndpointEnabled(LoginEndpointType type) const;
    void setEndpointEnabled(LoginEndpointType type, bool isEnabled);
    void clear();

    /// Keeps whose account there opens the game.
    void remember(LoginEndpointType type, const std::string& accountId);
    /// Whether that is known, and not this one.
    bool isSomebodyElse(LoginEndpointType type, const std::string& accountId) const;

private:
    void save();

    PersistentKeyStringValue _stored{"auth-external-login"};
    std::map<std::string, bool, std::less<>> _flagByEndpointName;
    PersistentKeyStringValue _storedPeople{"auth-external-people"};
};

/// The player's account at the account service; none before the first sign-in of the run.
struct OrxId : public Described<OrxId, Object> {
    std::string value;
};

} // namespace brisnel
