#pragma once

#include "sorbel/core/EventOf.h"

namespace brisnel {

/// Opens the options, or closes them when they are open.
struct ToggleOptions {
    static constexpr const char* TYPE = "OptionsEvents_toggleOptionsRequest";
};

/// Shows a web page over the game.
struct ShowWebPage {
    static constexpr const char* TYPE = "OptionsEvents_openWebViewDialog";
    std::string url;

    void read(const platform::Record& data) { url = data.get("url").text(); }
};

/// Whether the options offer the way back to the lobby, and to that of which suite. An empty one stays as it was.
struct EnableReturnToLobby {
    static constexpr const char* TYPE = "OptionsEvents_EnableReturnToLobbyButton";
    bool isEnabled = false;
    std::string suiteId;
};

} // namespace brisnel
