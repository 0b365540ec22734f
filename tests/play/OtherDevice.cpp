/*
 * Runs a second game in a child process of the same executable and passes the player's accounts to
 * and fro as JSON over a pair of sockets. The constructor prepares the storage and starts the
 * child, whose run() waits for orders and has OtherGame carry them out. visit() sends one order
 * and blocks until its answer is there: the time spent and the accounts left, or an error. Closing
 * the parent's end of the connection is what ends the child's loop.
 */
#include "play/OtherDevice.h"

#include "brisnel/DrivenGame.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "platform/display/SimulatedInput.h"
#include "platform/runtime/Random.h"
#include "play/Chance.h"
#include "play/Session.h"

#include <nlohmann/json.hpp>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace brisnel;
using namespace platform;
using nlohmann::json;

namespace {

void send(int connection, const json& message) {
    const std::string text = message.dump();
    // MSG_NOSIGNAL turns a vanished receiver into an error that can be thrown; otherwise SIGPIPE
    // would kill this process.
    if (::send(connection, text.data(), text.size(), MSG_NOSIGNAL) < 0)
        throw std::runtime_error("the other device is gone");
}

/// None when there is nobody any more at the other end.
std::optional<json> receive(int connection) {
    // Each packet is one whole message, so a single recv is enough. A message has to fit into
    // these 65536 bytes.
    std::string text(1 << 16, '\0');
    const ssize_t size = recv(connection, text.data(), text.size(), 0);
    return size > 0 ? std::optional(json::parse(text.substr(0, size))) : std::nullopt;
}

/// The player who has taken up the other device.
class OtherGame {
public:
    OtherGame(int port, std::uint32_t seed) : _chance(seed), _options(drivenGame(port)) {
        _options.profile = Device::Profile::android;
        _options.lateness = seed;
        RandomNumberGeneratorUtil::generator().setSeed(0, seed);
        Random::seed(seed);
    }

    json play(const json& order) {
        const double start = order.at("now");
        // Shifts the game's clock so that now() gives the order's time: with an order for 500000
        // and 120000 ms already on the clock, _start becomes 380000. Before the first visit there
        // is no game whose clock could count.
        _start = start - (_game ? Clock::current().sinceStart() : 0);
        // Has to come before the game runs, since the books follow its events from the start.
        _books.takeOver(order.at("accounts"));
        if (_game)
            simulated::focus(true);
        else
            _game.emplace(_options, [this](Bus& bus) { _books.follow(bus); });
        if (order.at("looks"))
            look();
        else
            playOn();
        simulated::focus(false);
        // This second counts as part of the visit, because the time and the accounts are read
        // after it.
        _game->advance(1000);
        return {{"ms", now() - start}, {"accounts", _books.accounts()}};
    }

private:
    double now() const { return _start + Clock::current().sinceStart(); }

    void look() {
        constexpr int longestMs = 30'000;
        // By then it is known that this device has to take the account.
        _game->advance(5000);
        _game->takeAccount();
        _game->advance(_chance.upTo(longestMs));
        _game->saveAll();
    }

    void playOn() {
        constexpr int shortestMs = 60'000, longestMs = 300'000;
        // Plays for one to five minutes: 60000 ms, and up to 240000 more.
        for (const double end = now() + shortestMs + _chance.upTo(longestMs - shortestMs); now() < end;)
            touchAnything();
        _game->expectServerToAgree();
    }

    void touchAnything() {
        if (_chance.upTo(10) == 0 && !_game->isAtMachine())
            _game->enterMachine(_chance.anyOf(_game->machines()));
        if (const std::vector<Target> targets = _game->targets(); !targets.empty())
            _game->touch(choose(targets, _chance).pixel);
        // Passes time even when there was nothing to touch, so that the loop in playOn() comes to
        // its end.
        _game->advance(_chance.upTo(800));
    }

    Chance _chance;
    Options _options;
    std::optional<Session> _game;
    /// When the game's own clock began, on that of the books.
    double _start = 0;
    Books _books{[this] { return now(); }};
};

} // namespace

OtherDevice::OtherDevice(int port, std::uint32_t seed, const files::Path& storage) {
    create_directory(storage);
    for (const char* const secret : {"keystore.key", "keystore.bin", "FirstTimePlay.bin"})
        copy_file(files::storageDirectory() / secret, storage / secret);
    int ends[2];
    if (socketpair(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0, ends) != 0)
        throw std::runtime_error("there is no connection");
    // Made before the fork, so that the child needn't allocate between fork and exec, when another
    // thread's lock could be held for ever.
    const std::string portText = std::to_string(port), seedText = std::to_string(seed);
    _process = fork();
    if (_process == 0) {
        // The copy that dup2 makes isn't closed on exec, unlike both ends themselves, so the new
        // program finds its connection as standard input.
        dup2(ends[1], STDIN_FILENO);
        closefrom(STDERR_FILENO + 1);
        execl("/proc/self/exe", program.data(), portText.c_str(), seedText.c_str(), storage.c_str(), nullptr);
        // Reached when execl fails. _exit leaves out the cleanup that belongs to the parent.
        _exit(1);
    }
    // If the parent kept this end open, receive() would wait for ever after the child's death
    // instead of finding the end of the connection.
    close(ends[1]);
    _connection = ends[0];
}

OtherDevice::~OtherDevice() {
    // Closing comes first: the child leaves its loop when the connection ends, and waiting before
    // that would never finish.
    close(_connection);
    waitpid(_process, nullptr, 0);
}

OtherDevice::Visit OtherDevice::visit(const Books::Accounts& found, double now, Stay stay) {
    send(_connection, {{"now", now}, {"accounts", found}, {"looks", stay == Stay::looks}});
    const std::optional<json> answer = receive(_connection);
    if (!answer)
        throw std::runtime_error("the other device's game has crashed");
    if (answer->contains("error"))
        throw std::runtime_error("on the other device: " + answer->at("error").get<std::string>());
    return {answer->at("ms"), answer->at("accounts")};
}

int OtherDevice::run(int port, std::uint32_t seed, const files::Path& storage) {
    files::setStorageDirectory(storage);
    OtherGame game(port, seed);
    while (const std::optional<json> order = receive(STDIN_FILENO)) {
        json answer;
        try {
            answer = game.play(*order);
        } catch (const std::exception& error) {
            // What fails in a visit travels back as text, and visit() throws it in the first
            // process.
            answer = {{"error", error.what()}};
        }
        send(STDIN_FILENO, answer);
    }
    return 0;
}
