#pragma once

#include "platform/extension/SimulatedAccounts.h"

#include <map>
#include <stdexcept>
#include <string>
#include <vector>

namespace platform {

/// Why the network refuses a request.
struct FacebookError : std::runtime_error {
    FacebookError(std::string type, const std::string& message) : std::runtime_error(message), type(std::move(type)) {}

    std::string type;
};

/// What the simulated social network knows: the people in the application's folder "facebook", and what they have done
/// since, on any device.
class FacebookPeople {
public:
    using Parameters = std::map<std::string, std::string>;

    FacebookPeople();

    struct Person {
        std::string id;
        std::string name;
    };
    /// Those who have an account on this device.
    std::vector<Person> accounts() const;
    /// The friends who don't play.
    std::vector<Person> friendsToInvite() const;

    /// Who is signed in; empty for nobody.
    const std::string& player() const { return _accounts.player(); }
    void signIn(const std::string& id) { _accounts.signIn(id); }
    void signOut() { signIn(""); }

    bool hasPermission(const std::string& permission) const;
    void grant(const std::string& permission);

    /// Answers the player: what there is at a path, such as "me" or "/me/likes/12". Throws a FacebookError.
    nlohmann::json get(std::string_view path, const Parameters& parameters) const;
    /// Takes what the player has to say there. Throws a FacebookError.
    nlohmann::json post(std::string_view path, const Parameters& parameters);

private:
    using json = nlohmann::json;

    /// As the person is by now.
    json find(const std::string& id) const;
    json me() const { return find(player()); }
    void change(const char* key, const json& value) {
        _accounts.change([&](json& player) { player[key] = value; });
    }
    json permissions() const;
    json scores() const;
    json likes(std::string_view pageId) const;

    std::map<std::string, json, std::less<>> _people;
    SimulatedAccounts _accounts{"simulated-facebook"};
};

} // namespace platform
