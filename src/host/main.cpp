/*
 * Reads the options from the command line and prints the help or runs the program; an exception's
 * message goes to stderr, with exit code 2.
 */
#include "host/program.h"
#include <iostream>

int main(int argc, char** argv) {
    try {
        auto options = Host::Options::Read({argv + 1, argv + argc});
        if (options.WantsHelp) {
            std::cout << Host::Options::Help();
            return 0;
        }
        return Host::Program(std::move(options)).Run();
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 2;
    }
}
