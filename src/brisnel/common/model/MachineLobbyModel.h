#pragma once

#include "platform/core/Class.h"
#include "platform/core/Signal.h"
#include "proto/MachineLobby.h"

#include <memory>
#include <string>

namespace brisnel {

/// Which suite's lobby the player sees, or saw last, and how lobbies move. Both signals come whenever one is set.
class MachineLobbyModel : public Described<MachineLobbyModel, Object> {
public:
    using Config = std::shared_ptr<const proto::MachineLobbyConfig>;

    /// None until the first lobby is loaded.
    const Config& config() const { return _config; }
    void setConfig(Config config) {
        _config = std::move(config);
        configChange.dispatch(_config);
    }

    /// Empty before the first lobby.
    const std::string& currentLocation() const { return _currentLocation; }
    void setCurrentLocation(std::string suiteId) {
        _currentLocation = std::move(suiteId);
        locationChange.dispatch(_currentLocation);
    }

    Signal<const Config&> configChange;
    Signal<const std::string&> locationChange;

private:
    Config _config;
    std::string _currentLocation;
};

} // namespace brisnel
