/*
 * Runs the server as a program of its own. Options are gathered into one Settings value, the
 * server is built from it, and the main thread then waits for SIGINT or SIGTERM. Faults and orders
 * are set before the start, so they hold from the first request on. An unknown option, a bad port
 * or an exception from the server ends in main's handler with status 1.
 */
#include "server/Release.h"
#include "server/Server.h"

#include <charconv>
#include <csignal>
#include <cstdio>
#include <iostream>
#include <string>
#include <string_view>
#include <vector>

extern const std::string_view serverUsage;

namespace {

// The comparison with the end refuses whatever follows the digits: "80a" stops at the letter,
// "70000" is out of range, and both throw. An empty text throws too.
std::uint16_t toPort(const std::string& text) {
    std::uint16_t port = 0;
    const char* const end = text.data() + text.size();
    if (const auto [rest, error] = std::from_chars(text.data(), end, port); error != std::errc() || rest != end)
        throw std::invalid_argument("--port takes a number up to 65535, not \"" + text + '"');
    return port;
}

struct Settings {
    std::string content = ".";
    std::string state;
    std::uint16_t port = 0;
    std::vector<std::string> faults;
    bool takesOrders = false;
};

/// Whoever has named another folder hears of it now, and not from a player. A file that a release still lacks may come.
void tellOfRelease(server::Releases& releases) {
    try {
        releases.current();
    } catch (const std::exception&) {
        // It has said why.
    }
}

/// Until somebody ends the program.
void serve(const Settings& settings) {
    // Before the server's threads begin, so that none of them takes the signals.
    sigset_t ends;
    // Threads inherit this mask. A signal left unblocked would end the process by its default
    // action, and sigwait() below would never get it.
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);

    server::Server server(settings.content, settings.state);
    tellOfRelease(server.releases());
    for (const std::string& fault : settings.faults)
        server.faults().order(fault);
    if (settings.takesOrders)
        server.takeOrders();
    std::printf("listening on http://127.0.0.1:%d\n", server.start(settings.port));
    // A piped stdout is buffered in full: without the flush, the line with the port would stay in
    // the buffer as long as the server runs.
    std::fflush(stdout);
    int signal = 0;
    sigwait(&ends, &signal);
}

} // namespace

int main(int count, char** arguments) try {
    Settings settings;
    for (int i = 1; i < count; ++i) {
        const std::string option = arguments[i];
        if (option == "--help") {
            std::cout << serverUsage;
            return 0;
        }
        if (option == "--orders") {
            settings.takesOrders = true;
            continue;
        }
        // Whatever gets here takes a value, so the next argument is used up with it. A "--port" at
        // the very end, or one followed by an empty text, prints the usage and gives status 2.
        const std::string value = ++i < count ? arguments[i] : "";
        if (value.empty()) {
            std::cerr << serverUsage;
            return 2;
        }
        if (option == "--content")
            settings.content = value;
        else if (option == "--state")
            settings.state = value;
        else if (option == "--port")
            settings.port = toPort(value);
        else if (option == "--fail")
            settings.faults.push_back(value);
        else
            throw std::invalid_argument("unknown option " + option);
    }
    serve(settings);
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "brisnel_server: %s\n", error.what());
    return 1;
}
