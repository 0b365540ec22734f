#pragma once

#include "platform/core/Named.h"

namespace brisnel {

/// The start wants to know where the servers are.
struct FindServers : Named<"RestEvents_LoadRestConfig"> {};
/// They have told what the game is made of, and the player can sign in.
struct ServersFound : Named<"RestConfigLoaded"> {};

/// Asks whether this version of the game may still be played.
struct CheckVersion {
    static constexpr const char* TYPE = "VersionCheckCommand_VersionCheck";
    /// Whether that was asked before in this run. Who could merely update isn't told again.
    bool isRepeated = false;
};

/// The content server lacks a file that its index has named. So there is a new release.
struct ListedFileMissing : Named<"ServerEvents_ListedFileMissing"> {};

/// A request has ended: with an answer, or because the server is broken or can't be reached.
struct ServerAnswered {
    static constexpr const char* TYPE = "ServerEvents_Answered";
    bool isWell = false;
};

} // namespace brisnel
