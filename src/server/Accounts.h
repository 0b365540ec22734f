#pragma once

#include "server/Database.h"

#include <optional>

namespace server {

/// Who may play which account. Everything that opens one is a random text, of which only the digest is kept.
class Accounts {
public:
    explicit Accounts(Database& database);

    struct SignIn {
        std::string account;
        /// Good for one session.
        std::string code;
        /// Opens an anonymous account the next time.
        std::string secret;
    };
    /// Opens the account of that secret. One that isn't known here opens a new account, and stays the player's: it may
    /// be the only key to another server, or to this one as it was before it lost its data.
    SignIn signIn(const std::string& secret);
    /// Who a player is in another network, such as "google".
    struct External {
        std::string network;
        std::string id;
    };
    /// Opens the account that is linked to that of the other network, or a new one.
    SignIn signIn(const External& player);

    enum class Linking { done, taken, hasOther };
    /// From now on, the other network's account opens this one. Each has one link at the most.
    Linking link(const std::string& account, const External& player);
    /// None when it isn't linked.
    std::optional<std::string> accountOf(const External& player);
    /// Whom an account is linked to in that network; none for nobody.
    std::optional<External> linkOf(const std::string& account, const std::string& network);

    /// A session on a device, which ends those of the account on other devices. None when the code isn't for the
    /// account, or was used by another device.
    std::optional<std::string> authorize(const std::string& account, const std::string& code, const std::string& device,
                                         int hours);

    struct Session {
        enum class State { valid, unknown, elsewhere };
        State state = State::unknown;
        std::string account = {};
    };
    Session session(const std::string& token);
    /// The one that plays the account, or has last.
    std::string deviceOf(const std::string& account);

private:
    /// An account that nothing opens yet but what is linked to it.
    std::string addAccount(const std::string& key);
    SignIn open(const std::string& account);

    Database& _database;
};

} // namespace server
