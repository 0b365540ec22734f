#pragma once

#include "brisnel/common/BrisnelFilePaths.h"
#include "platform/context/Injector.h"
#include "proto/ViralConfig.h"

namespace brisnel {

/// Remembers on this device when the player was last asked to like the game's page.
class ViralModel : public Described<ViralModel, Object> {
public:
    static constexpr const char* VIRAL_SETTINGS_FILENAME = "viral_settings.pb";

    ViralModel();

    /// Whether it was that long ago, in milliseconds. Never, if there is nothing to count from.
    bool isLikeDue(std::uint64_t reminderDuration) const;
    /// Counts from now on.
    void postponeLike();

private:
    using FanPageSettings = proto::ViralSettings::FanPageSettings;

    const files::Path _file = Shared<BrisnelFilePaths>()->appDataDirectory() / VIRAL_SETTINGS_FILENAME;
    proto::ViralSettings _settings;
};

/// Whether a time by the device's clock was that long ago, both in milliseconds.
bool hasElapsed(std::uint64_t duration, std::uint64_t since);
std::uint64_t deviceTime();

} // namespace brisnel
