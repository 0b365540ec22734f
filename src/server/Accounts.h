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
    /// Opens the account of that secret, or a new one when there is none.
    SignIn signIn(const std::string& secret);
    /// Opens the account of a player whom another network knows by that token, or a new one.
    SignIn signIn(const std::string& network, const std::string& token);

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

private:
    SignIn open(const std::string& key);

    Database& _database;
};

} // namespace server
