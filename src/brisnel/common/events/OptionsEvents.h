#pragma once

#include "platform/core/Named.h"
#include "platform/core/Value.h"

namespace brisnel {

// Each opens a dialog of the menu.

/// The menu itself: what the player can set, and the ways out of a machine and to the others below.
struct ToggleOptions : Named<"OptionsEvents_toggleOptionsRequest"> {};
struct ShowSettings : Named<"OptionsEvents_toggleSettingsScreenRequest"> {};
struct ShowAbout : Named<"OptionsEvents_toggleAboutScreenRequest"> {};
struct ShowSupport : Named<"OptionsEvents_toggleSupportScreenRequest"> {};
/// Asks whether how the player plays is to be shared from now on, or no longer.
struct AskForShareUsage : Named<"OptionsEvents_toggleShareUsageRequest"> {};
/// The answer.
struct SetShareUsage {
    static constexpr const char* TYPE = "OptionsEvents_setShareUsageOption";
    bool isShared = false;
};

/// Shows a web page, over the game or outside of it. An address without a scheme, such as "pages/help", is on the game
/// server.
struct ShowWebPage {
    static constexpr const char* TYPE = "OptionsEvents_openWebViewDialog";
    std::string url;
    bool isOutside = false;

    void read(const Record& data) { url = data.get("url").text(); }
};

/// Has the player write to those who help.
struct ShowSupportTicket {
    static constexpr const char* TYPE = "OptionsEvents_showSupportTicket";
    bool isOutside = false;
};

/// Shows what the player has agreed to: the "terms", the "privacy" policy or the "licence".
struct ShowLegalPage {
    static constexpr const char* TYPE = "OptionsEvents_showLegalPage";
    std::string page;
    bool isOutside = false;

    void read(const Record& data) {
        page = data.get("page").text();
        isOutside = data.get("outside").boolean();
    }
};

/// Whether the options offer the way back to the lobby, and to that of which suite. An empty one stays as it was.
struct EnableReturnToLobby {
    static constexpr const char* TYPE = "OptionsEvents_EnableReturnToLobbyButton";
    bool isEnabled = false;
    std::string suiteId;
};

} // namespace brisnel
