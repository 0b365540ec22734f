#pragma once

#include "exchange/UserFolder.h"
#include "platform/files/Files.h"

#include <nlohmann/json.hpp>

namespace platform {

/// The accounts of a simulated network. What belongs to a person lies in the user's folder, where all devices of this
/// user find it; who is signed in on this device, with the game's data.
class SimulatedAccounts {
public:
    /// By the name of its folders.
    explicit SimulatedAccounts(std::string network) : _network(std::move(network)) {}

    /// Finds out who has been signed in since an earlier run. Throws Unreadable.
    void resume();
    /// Who is signed in; empty for nobody.
    const std::string& player() const { return _player; }
    void signIn(const std::string& person);

    /// What a person has done there until now, on any device; an empty object for nothing.
    nlohmann::json read(const std::string& person) const;
    /// Changes what the player has done.
    template <class Change>
    void change(const Change& change) {
        nlohmann::json data = read(_player);
        change(data);
        write(data);
    }

private:
    files::Path fileOf(const std::string& person) const {
        return exchange::userFolder() / _network / (person + ".json");
    }
    files::Path signedInFile() const { return files::storageDirectory() / _network / "signed-in"; }
    void write(const nlohmann::json& data) const;

    std::string _network;
    std::string _player;
};

} // namespace platform
