#include "kills/Client.h"
#include "kills/Death.h"
#include "kills/Player.h"
#include "server/Server.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <random>

// Plays on a client against a server, both of which are killed again and again: at any time, and between any two of
// their operations on files, and before an answer. After each start, the player on the server must be what all the
// changes make that the client had recorded. The one that it was recording when it was killed may be there or not, but
// not a part of it.

namespace {

using Clock = std::chrono::steady_clock;
using std::chrono::milliseconds;

/// A copy of this process that does something else. It ends with this one at the latest.
class Process {
public:
    template <class Function>
    explicit Process(Function work) : _id(fork()) {
        if (_id != 0)
            return;
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        try {
            work();
        } catch (const std::exception& error) {
            fmt::print(stderr, "{}\n", error.what());
        }
        _exit(0);
    }
    ~Process() {
        if (!isRunning())
            return;
        kill(_id, SIGKILL);
        waitpid(_id, nullptr, 0);
    }
    Process(const Process&) = delete;
    Process& operator=(const Process&) = delete;

    bool isRunning() {
        if (_id && waitpid(_id, nullptr, WNOHANG) == _id)
            _id = 0;
        return _id != 0;
    }

private:
    pid_t _id;
};

class KillTest {
public:
    explicit KillTest(unsigned seed) : _random(seed) {}
    ~KillTest() {
        _server.reset();
        remove_all(_folder);
    }

    /// Throws when a change was lost, or came twice.
    void run(int kills) {
        while (_kills < kills)
            runClient();
        // What the last ones have left has to arrive, too.
        for (_isLoaded = false; !_isLoaded;)
            runClient();
        fmt::print("{} kills, {} loads and {} changes\n", _kills, _loads, _changes);
    }

    int kills() const { return _kills; }

private:
    int upTo(int end) { return std::uniform_int_distribution(0, end - 1)(_random); }

    void runClient() {
        int ends[2];
        if (pipe2(ends, O_NONBLOCK) != 0)
            throw std::runtime_error("no pipe");
        const unsigned seed = _random();
        _isLoaded = false;
        std::optional<Process> client([&] { playUntilKilled(_folder / "device", _port, ends[1], seed); });
        close(ends[1]);

        // Some don't get as far as to play.
        const bool isEarly = upTo(4) == 0;
        const milliseconds life(upTo(300));
        const auto start = Clock::now();
        std::optional<Clock::time_point> death;
        while (client->isRunning() && (!death || Clock::now() < *death)) {
            keepServer();
            read(ends[0]);
            if (!death && (isEarly || _isLoaded))
                death = Clock::now() + life;
            if (Clock::now() > start + std::chrono::minutes(1))
                throw std::runtime_error("the client can't load the player");
            std::this_thread::sleep_for(milliseconds(1));
        }
        client.reset();
        ++_kills;
        read(ends[0]);
        close(ends[0]);
    }

    /// Starts the server when it isn't running, and kills it now and then.
    void keepServer() {
        if (_server && (upTo(200) == 0 || !_server->isRunning())) {
            _server.reset();
            ++_kills;
        }
        if (_server)
            return;
        const auto dieLater = upTo(2) == 0 ? dieAtFileOperation : dieAtMessage;
        const int operations = 1 + upTo(100);
        _server.emplace([&] {
            server::Server server(PACKED_CONTENT "/downloads", _folder / "server.db");
            server.start(_port);
            dieLater(operations);
            pause();
        });
    }

    /// Takes what the client has reported.
    void read(int pipe) {
        Report report;
        while (::read(pipe, &report, sizeof report) == sizeof report) {
            if (report.kind == Report::Kind::begun) {
                _begun = report.change;
            } else if (report.kind == Report::Kind::done) {
                _expected = _begun->appliedTo(*_expected);
                _begun.reset();
                ++_changes;
            } else {
                check(report.player);
            }
        }
    }

    void check(const Player& player) {
        _isLoaded = true;
        ++_loads;
        const bool isExpected = !_expected || player == *_expected;
        if (!isExpected && !(_begun && player == _begun->appliedTo(*_expected)))
            throw std::runtime_error(fmt::format("the server has {}, and not {}{}", describe(player),
                                                 describe(*_expected),
                                                 _begun ? " or " + describe(_begun->appliedTo(*_expected)) : ""));
        _expected = player;
        _begun.reset();
    }

    static std::string describe(const Player& player) {
        return fmt::format("{} coins, {} diamonds, {} cards, level {} with {} points, {} free spins, a bonus since {}",
                           player.coins, player.diamonds, player.cards, player.level, player.points, player.freeSpins,
                           player.bonusTime);
    }

    std::mt19937 _random;
    std::filesystem::path _folder = [] {
        // Memory spares the disk a great many writes.
        const bool hasMemory = access("/dev/shm", W_OK) == 0;
        std::string name = (hasMemory ? "/dev/shm" : std::filesystem::temp_directory_path()) / "kills-XXXXXX";
        if (!mkdtemp(name.data()))
            throw std::runtime_error("there is no place for the files");
        return name;
    }();
    /// Below those that the system gives to anyone.
    int _port = 10'000 + getpid() % 20'000;
    std::optional<Process> _server;

    /// The player with all changes that were recorded, and the one that may have been.
    std::optional<Player> _expected;
    std::optional<Change> _begun;
    bool _isLoaded = false;
    int _kills = 0;
    int _loads = 0;
    int _changes = 0;
};

} // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        fmt::print(stderr, "usage: save_kills KILLS SEED\n");
        return 2;
    }
    const unsigned seed = std::stoul(arguments[2]);
    KillTest test(seed);
    try {
        test.run(std::stoi(arguments[1]));
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "seed {}, after {} kills: {}\n", seed, test.kills(), error.what());
        return 1;
    }
}
