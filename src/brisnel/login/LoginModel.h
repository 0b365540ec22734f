#pragma once

#include "platform/core/Callback.h"
#include "platform/core/Class.h"
#include "platform/core/Find.h"

#include <array>
#include <map>
#include <optional>
#include <set>
#include <string>

namespace brisnel {

/// The kinds of account that a player can sign in with besides the game's own.
enum class LoginEndpointType { AMAZON, APPLE, GOOGLE, FACEBOOK };

/// What is kept or shown for a kind of account goes by its name.
constexpr std::string_view nameOf(LoginEndpointType type) {
    return std::array<std::string_view, 4>{"amazon", "apple", "google", "facebook"}[static_cast<std::size_t>(type)];
}
inline constexpr std::array allLoginEndpointTypes{LoginEndpointType::AMAZON, LoginEndpointType::APPLE,
                                                  LoginEndpointType::GOOGLE, LoginEndpointType::FACEBOOK};
/// Facebook for any other name.
constexpr LoginEndpointType endpointTypeNamed(std::string_view name) {
    for (const LoginEndpointType type : allLoginEndpointTypes)
        if (nameOf(type) == name)
            return type;
    return LoginEndpointType::FACEBOOK;
}

/// The types of the events by which a service tells on the bus what has become of what it was asked for.
struct LoginOutcomes {
    const char* initialized;
    const char* loggedIn;
    const char* logInFailed;
    const char* loggedOut;
};

/// Signing out needs no answer, since the game keeps whether the account there counts.
constexpr double longestLogoutMs = 5000;

/// A service where the player has an account.
class ILoginEndpoint {
public:
    virtual ~ILoginEndpoint() = default;
    /// Whether the player could sign in now.
    virtual bool isLoginAvailable() const { return true; }
    virtual bool isLoggedIn() const = 0;
    /// What proves the sign-in to our account service; empty when there is none.
    virtual std::string accessToken() const = 0;
    /// Who the player is there; empty when nobody knows.
    virtual std::string accountId() const = 0;
    virtual LoginOutcomes outcomes() const = 0;
    /// Finds out whether the player is still signed in from an earlier run. The game's own sign-in waits for that.
    virtual void init() = 0;
    /// False when the device is too old for the service, which the player is told then.
    virtual bool checkDevice() { return true; }
    /// Only for who isn't signed in. By the time that this has succeeded, token and account are known.
    virtual void logIn() = 0;
    /// Always succeeds, also when nobody was signed in.
    virtual void logOut() = 0;
};

/// The login services that this device has.
class LoginModel : public Described<LoginModel, Object> {
public:
    void addEndpoint(LoginEndpointType type, std::shared_ptr<ILoginEndpoint> endpoint) {
        _endpoints[type] = std::move(endpoint);
    }
    /// None when the device hasn't got it.
    std::shared_ptr<ILoginEndpoint> endpoint(LoginEndpointType type) const { return valueIn(_endpoints, type); }
    bool isEndpointLoggedIn(LoginEndpointType type) const {
        const auto found = endpoint(type);
        return found && found->isLoggedIn();
    }
    const std::map<LoginEndpointType, std::shared_ptr<ILoginEndpoint>>& endpoints() const { return _endpoints; }
    /// Another account that the player is signed in with besides this one; none when there isn't any.
    std::optional<LoginEndpointType> otherLoggedIn(LoginEndpointType type) const {
        for (const auto& [other, endpoint] : _endpoints)
            if (other != type && endpoint->isLoggedIn())
                return other;
        return std::nullopt;
    }

    /// Those whose first link brings a reward, as the player was last told.
    std::set<LoginEndpointType> incentivized;
    /// What the player signs in for, and wants to see then; none for most.
    Callback<void()> goal;

private:
    std::map<LoginEndpointType, std::shared_ptr<ILoginEndpoint>> _endpoints;
};

} // namespace brisnel
