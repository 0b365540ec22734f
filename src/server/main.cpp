#include "server/Server.h"

#include <csignal>
#include <cstdio>
#include <string>
#include <vector>

namespace {

constexpr const char* usage = R"(usage: brisnel_server [OPTION VALUE]...
  --content DIR   what the game can download: the folder "downloads" that the packer makes
  --state FILE    where accounts and players are kept; without it, until the server ends
  --port PORT     where to listen on the loopback address; without it, at any free port
  --fail ORDER    makes an endpoint fail, such as "dlc_index times=3 status=503"; may be repeated.
                  Also: delay=MILLISECONDS, body=cut, body=stalled, body=spoiled, date=TEXT
)";

} // namespace

int main(int count, char** arguments) try {
    std::string content = ".", state;
    int port = 0;
    std::vector<std::string> orders;
    for (int i = 1; i < count; i += 2) {
        const std::string option = arguments[i], value = i + 1 < count ? arguments[i + 1] : "";
        if (value.empty()) {
            std::fputs(usage, stderr);
            return 2;
        }
        if (option == "--content")
            content = value;
        else if (option == "--state")
            state = value;
        else if (option == "--port")
            port = std::stoi(value);
        else if (option == "--fail")
            orders.push_back(value);
        else
            throw std::invalid_argument("unknown option " + option);
    }

    // Before the server's threads begin, so that none of them takes the signals.
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);

    server::Server server(content, state);
    for (const std::string& order : orders)
        server.faults().order(order);
    std::printf("listening on http://127.0.0.1:%d\n", server.start(port));
    std::fflush(stdout);
    int signal = 0;
    sigwait(&ends, &signal);
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "brisnel_server: %s\n", error.what());
    return 1;
}
