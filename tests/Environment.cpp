#include <cstdlib>

namespace {

/// Tests read what the game says in English, whatever language this computer speaks.
const bool isEnglish = setenv("LC_ALL", "en_US.UTF-8", 1) == 0 && unsetenv("LANGUAGE") == 0;

} // namespace
