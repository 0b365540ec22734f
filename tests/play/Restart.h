#pragma once

#include "brisnel/driver/Driver.h"
#include "play/MoodyServer.h"
#include "play/Session.h"

/// Whoever starts the game anew has to find the same.
namespace Restart {

/// Starts the game once more, in a process for itself, on copies of what it and its server keep in the folder. Then
/// opens everything in both, and throws when one of them shows something else. The game's device and the server's date
/// are those of the seed.
void expectSame(Session& game, brisnel::Driver& driver, const platform::files::Path& folder, MoodyServer& server,
                std::uint32_t seed);

constexpr std::string_view program = "restart";
/// What that process does, with its arguments.
int run(char** arguments);

} // namespace Restart
