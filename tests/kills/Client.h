#pragma once

#include <filesystem>

/// Runs the game on the device whose storage that is, without a screen: loads the player, and then makes random changes
/// until the process is killed. Writes a Report of each step to the pipe.
[[noreturn]] void playUntilKilled(const std::filesystem::path& storage, int port, int pipe, unsigned seed);
