#pragma once

#include "platform/display/NativeStage.h"
#include "platform/runtime/Device.h"

#include <filesystem>
#include <iosfwd>
#include <optional>
#include <span>

namespace brisnel {

/// How the program is started.
struct Options {
    int width = 1136;
    int height = 640;
    NativeStage::Visibility visibility = NativeStage::Visibility::onScreen;
    Device::Profile profile = Device::Profile::desktop;
    /// For those who make the game: errors open a dialog, and more is logged.
    bool isDevelopment = false;
    /// Everything is logged, with what only those can mend who make the content. A development build, too.
    bool isDebug = false;
    /// The address of the server to play on; none for that of the build.
    std::optional<std::string> server;
    void setServer(std::string url);
    /// Where a list of servers is, of which a developer chooses one at the start; empty for no such choice.
    std::string serverList;
    /// Where the game keeps what it writes; none for the platform's own place.
    std::optional<std::filesystem::path> dataDirectory;
    /// A WAV or OGG file for the sound, which is then not heard.
    std::optional<std::filesystem::path> soundFile;
    /// What has started the game, such as quandrelslots://game/store; empty when nobody followed a link.
    std::string link;
    /// Whether commands from standard input play the game.
    bool isDriven = false;
    /// Whether the game that they play asks and explains what it does to a new player.
    bool isNewcomer = false;
    /// They do that in steps of time, which take as long as their work, or as fast as a player.
    bool isInRealTime = false;
    /// A seed that delays the results of background work and the answers of servers, each by up to that many
    /// milliseconds.
    std::optional<std::uint32_t> lateness;
    double longestDelay = 100;

    /// Reads the arguments after the program's name. Throws when they make no sense.
    static Options read(std::span<char*> arguments);
};

} // namespace brisnel
