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

/// Which other accounts open the game that the player has chosen last, and whose they are.
class AuthPersistentExternalLoginFlags : public Described<AuthPersistentExternalLoginFlags, Object> {
public:
    AuthPersistentExternalLoginFlags();

    bool isEndpointEnabled(LoginEndpointType type) const;
    /// From now on, the account of whoever is signed in there opens the game, or none does.
    void setEndpointEnabled(LoginEndpointType type, bool isEnabled);
    void clear();
    /// Whether that person is signed in there, and not somebody else, whose game nobody has chosen.
    bool isPlayerIn(LoginEndpointType type) const;

private:
    void rememberPerson(LoginEndpointType type);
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
