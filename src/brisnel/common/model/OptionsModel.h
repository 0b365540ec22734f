#pragma once

#include "brisnel/common/BrisnelFilePaths.h"
#include "platform/context/Injector.h"
#include "proto/OptionsConfig.h"

namespace brisnel {

/// The player's options, and the device's volume. The start loads them; what is set earlier than that holds.
class OptionsModel : public Described<OptionsModel, Object> {
public:
    void initWithConfig(proto::OptionsConfig config);
    /// Takes the options that an earlier run has saved. False when there are none that can be read. Those of another
    /// account stay aside until that is played again, but the volume stays; as long as nobody knows who plays, the last
    /// player's do.
    bool loadConfig(const std::string& account = {});
    /// Does nothing before the options are loaded, so that it doesn't overwrite them.
    void saveConfig() const;

    /// A factor for all sounds, from 0 to 1.
    double volume() const;
    void setVolume(double volume) { _config.volume = static_cast<float>(volume); }
    bool shareUsage() const { return _config.shareUsage; }
    void setShareUsage(bool isShared) { _config.shareUsage = isShared; }
    bool pushNotes() const { return _config.pushNotes; }
    void setPushNotes(bool isRegistered) { _config.pushNotes = isRegistered; }

    /// Whether the options offer the way back to the lobby, and to which; none at first. Only for this run.
    bool returnToLobbyButtonEnabled = true;
    std::string currentSuiteId;

private:
    void read();
    files::Path fileOf(const std::string& account) const;

    files::Path _configFile = Shared<BrisnelFilePaths>()->appDataDirectory() / "options-config";
    proto::OptionsConfig _config;
    bool _isLoaded = false;
    /// Whether the system didn't let them be read. Then nothing is written over them.
    bool _areSavedUnread = false;
};

} // namespace brisnel
