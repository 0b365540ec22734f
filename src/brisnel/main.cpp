/*
 * Reads the options, builds the program from them and runs it, either through a driver or by its
 * own loop. The exit code tells the outcome: 0 for help or a normal end, 2 for options that can't
 * be read, 1 for an exception later on.
 */
#include "brisnel/Options.h"
#include "brisnel/Program.h"
#include "brisnel/driver/Driver.h"

#include <algorithm>
#include <iostream>
#include <string_view>

extern const std::string_view gameUsage;

int main(int count, char** arguments) {
    if (std::find(arguments + 1, arguments + count, std::string_view("--help")) != arguments + count) {
        std::cout << gameUsage;
        return 0;
    }
    brisnel::Options options;
    try {
        options = brisnel::Options::read({arguments + 1, arguments + count});
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n' << gameUsage;
        return 2;
    }
    try {
        brisnel::Program program(options);
        if (options.isDriven)
            brisnel::Driver(program).run();
        else
            program.loop().run();
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
