#pragma once

#include <nlohmann/json.hpp>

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
/// since, which lies with the game's data.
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
    const std::string& player() const { return _player; }
    void signIn(const std::string& id);
    void signOut() { signIn(""); }

    bool hasPermission(const std::string& permission) const;
    void grant(const std::string& permission);

    /// Answers the player: what there is at a path, such as "me" or "/me/likes/12". Throws a FacebookError.
    nlohmann::json get(std::string_view path, const Parameters& parameters) const;
    /// Takes what the player has to say there. Throws a FacebookError.
    nlohmann::json post(std::string_view path, const Parameters& parameters);

private:
    using json = nlohmann::json;

    const json& me() const { return _people.at(_player); }
    void change(const char* key, json value);
    void save() const;
    json permissions() const;
    json scores() const;
    json likes(std::string_view pageId) const;

    std::map<std::string, json, std::less<>> _people;
    json _state;
    std::string _player;
};

} // namespace platform
