#pragma once

#include <algorithm>
#include <array>
#include <optional>
#include <string_view>

namespace sorbel {

/// What kind of sound it is. Each kind can be muted by itself.
enum class AudioCategory { music, sfx, ambience, sting, ui, vo };

constexpr std::array<std::string_view, 6> audioCategoryNames{"music", "sfx", "ambience", "sting", "ui", "vo"};

inline std::optional<AudioCategory> audioCategoryOf(std::string_view name) {
    const auto found = std::find(audioCategoryNames.begin(), audioCategoryNames.end(), name);
    if (found == audioCategoryNames.end())
        return std::nullopt;
    return static_cast<AudioCategory>(found - audioCategoryNames.begin());
}

} // namespace sorbel
