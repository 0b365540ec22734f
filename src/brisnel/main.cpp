#include "brisnel/Options.h"
#include "brisnel/Program.h"
#include "brisnel/driver/Driver.h"

#include <iostream>

int main(int count, char** arguments) {
    brisnel::Options options;
    try {
        options = brisnel::Options::read({arguments + 1, arguments + count});
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n' << brisnel::Options::help();
        return 2;
    }
    try {
        brisnel::Program program(options);
        if (options.isDriven)
            brisnel::Driver(program.stage(), program.bus()).run();
        else
            program.loop().run();
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
