/*
 * Runs the build with the two paths given and prints its errors; exits with 2 for wrong usage, 1
 * for errors, else 0.
 */
#include "packer/Build.h"

#include <cstdio>

int main(int count, char** arguments) {
    if (count != 3) {
        std::fprintf(stderr, "usage: %s SOURCES OUTPUT\nMakes what the game loads out of the sources of its content.\n",
                     arguments[0]);
        return 2;
    }
    const auto errors = packer::build(arguments[1], arguments[2]);
    for (const std::string& error : errors)
        std::fprintf(stderr, "%s\n", error.c_str());
    return errors.empty() ? 0 : 1;
}
