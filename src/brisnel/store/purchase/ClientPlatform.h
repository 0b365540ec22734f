#pragma once

namespace brisnel {

/// The platforms' stores, as the server numbers and names them.
enum class ClientPlatform { none, IOS, ANDROID_GOOGLE, ANDROID_AMAZON };

constexpr const char* nameOf(ClientPlatform platform) {
    constexpr const char* PLATFORMNAMES[] = {"", "IOS", "ANDROID_GOOGLE", "ANDROID_AMAZON"};
    return PLATFORMNAMES[static_cast<int>(platform)];
}

} // namespace brisnel
