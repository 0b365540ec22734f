#pragma once

#include "kills/Death.h"
#include "kills/Report.h"
#include "platform/files/Files.h"
#include "server/Server.h"
#include "server/State.h"

#include <fcntl.h>
#include <fmt/chrono.h>
#include <fmt/format.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <random>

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
            _exit(byError);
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
        int status = 0;
        if (_id && waitpid(_id, &status, WNOHANG) == _id) {
            _id = 0;
            _hasFailed = WIFEXITED(status) && WEXITSTATUS(status) == byError;
        }
        return _id != 0;
    }
    /// Whether it has ended by an error, and wasn't killed.
    bool hasFailed() const { return _hasFailed; }

private:
    static constexpr int byError = 2;

    pid_t _id;
    bool _hasFailed = false;
};

/// The base of a test that has clients play against a server, and kills both again and again: at any time, and between
/// any two of their operations on files, and before an answer.
class Arena {
public:
    int kills() const { return _kills; }

protected:
    /// The server tells players that date, which is later by so many minutes each time that it starts.
    Arena(unsigned seed, std::time_t date, int minutesBetweenStarts)
        : _random(seed), _date(date), _minutesBetweenStarts(minutesBetweenStarts) {
        setenv("XDG_DATA_HOME", _folder.c_str(), 1);
        installGame();
    }
    ~Arena() {
        _server.reset();
        remove_all(_folder);
    }

    /// From 0 on, without the end.
    int upTo(int end) { return std::uniform_int_distribution(0, end - 1)(_random); }
    const std::filesystem::path& folder() const { return _folder; }
    int port() const { return _port; }

    /// From now on, another device now and then opens the players' accounts, and does nothing else there.
    void beginVisits() { _hasVisits = true; }

    bool isCalm() const { return _isCalm; }
    /// From now on, nobody is killed.
    void calmDown() {
        _isCalm = true;
        _server.reset();
    }

    /// Runs play(pipe, seed) in a process of its own until that ends or is killed. What it tells in reports, the first
    /// of them when it has got as far as to play, take(report) hears.
    template <class Report, class Play, class Take>
    void runClient(Play play, Take take, int longestLifeMs = 300) {
        using Clock = std::chrono::steady_clock;
        int ends[2];
        if (pipe2(ends, O_NONBLOCK) != 0)
            throw std::runtime_error("no pipe");
        const unsigned seed = _random();
        std::optional<Process> client([&] { play(ends[1], seed); });
        close(ends[1]);

        // Some don't get as far as to play.
        bool isDoomed = upTo(4) == 0;
        const std::chrono::milliseconds life(upTo(longestLifeMs));
        const auto start = Clock::now();
        std::optional<Clock::time_point> death;
        while (client->isRunning() && (!death || Clock::now() < *death)) {
            // A busy machine needs longer than a server lives.
            keepServer(_isCalm || Clock::now() > start + std::chrono::seconds(10), longestLifeMs);
            isDoomed |= hear<Report>(ends[0], take);
            if (!death && !_isCalm && isDoomed)
                death = Clock::now() + life;
            if (Clock::now() > start + std::chrono::minutes(3))
                throw std::runtime_error("the client can't load the player");
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        if (client->hasFailed())
            throw std::runtime_error("the client has ended by an error");
        client.reset();
        ++_kills;
        hear<Report>(ends[0], take);
        close(ends[0]);
    }

private:
    /// Without pictures and sounds, which would take most of the time and which nobody sees or hears.
    void installGame() const {
        const std::filesystem::path installed = _folder / "application";
        create_directory(installed);
        for (const auto& entry : std::filesystem::directory_iterator(PACKED_CONTENT "/application"))
            if (entry.path().filename() != "assets")
                create_symlink(entry.path(), installed / entry.path().filename());
        platform::files::setApplicationDirectory(installed);
    }

    /// Starts the server when it isn't running, and kills it now and then. It lives about as long as the clients, who
    /// would get nowhere otherwise.
    void keepServer(bool isSpared, int longestLifeMs) {
        if (_server && ((!isSpared && upTo(longestLifeMs) == 0) || !_server->isRunning())) {
            _server.reset();
            ++_kills;
        }
        if (_server)
            return;
        const auto dieLater = upTo(2) == 0 ? dieAtFileOperation : dieAtMessage;
        const int operations = isSpared ? 0 : 1 + upTo(longestLifeMs / 3);
        const std::chrono::milliseconds pauseBetweenVisits(200 + upTo(2000));
        _date += 60 * _minutesBetweenStarts;
        _server.emplace([&] {
            server::Server server(PACKED_CONTENT "/downloads", _folder / "server.db");
            server.date().set(fmt::format("{:%Y-%m-%dT%H:%M}", fmt::gmtime(_date)));
            server.takeOrders();
            server.start(_port);
            dieLater(operations);
            while (_hasVisits && !isSpared) {
                std::this_thread::sleep_for(pauseBetweenVisits);
                server.use([](server::State& state) { state.database.run("update account set device = 'tablet'"); });
            }
            pause();
        });
    }

    std::mt19937 _random;
    std::time_t _date;
    int _minutesBetweenStarts;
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
    bool _isCalm = false;
    bool _hasVisits = false;
    int _kills = 0;
};

/// The program of a test, which gets the number of kills and the seed as its arguments.
template <class Test>
int runKills(int count, char** arguments) {
    if (count != 3) {
        fmt::print(stderr, "usage: {} KILLS SEED\n", arguments[0]);
        return 2;
    }
    const unsigned seed = std::stoul(arguments[2]);
    Test test(seed);
    try {
        test.run(std::stoi(arguments[1]));
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "seed {}, after {} kills: {}\n", seed, test.kills(), error.what());
        return 1;
    }
}
