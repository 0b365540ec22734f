#include <cstdlib>

namespace {

/// Tests read what the game says in English, whatever language this computer speaks.
const bool isEnglish = setenv("LC_ALL", "en_US.UTF-8", 1) == 0 && unsetenv("LANGUAGE") == 0;

/// Whoever ends a test early ends it at once. The window would take that for a player's wish to leave the game.
const bool endsAtOnce = setenv("SDL_NO_SIGNAL_HANDLERS", "1", 1) == 0;

} // namespace

/// The servers' databases have the disk itself take each change, which only a loss of power asks for. On a busy disk
/// that takes longer than a stepped clock waits for an answer.
extern "C" int fdatasync(int) {
    return 0;
}
