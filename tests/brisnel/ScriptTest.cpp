#include "brisnel/Program.h"
#include "brisnel/driver/Driver.h"
#include "platform/TemporaryStorage.h"
#include "server/Server.h"
#include "server/State.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <sstream>

using namespace brisnel;

namespace {

using platform::files::Path;

/// A line of a script:
///
///     tap btnClose                            a command for the driver, which has to succeed
///     back => {"over":true}                   one whose answer has to hold this, of a text at least this part
///     # …                                     a remark
///
/// No line may bring up an error, unless it says so: go nowhere => {"errors":["There is no screen"]}
///
/// "start --profile android" gives the game these options; without it, the first command starts it with none. Later in
/// a script, it ends the game and starts it anew on the same device. After "device tablet", that is another one.
///
/// The game plays on a real server, which "server stop" kills and "server start" brings back with all that it has kept.
/// "server players" counts those that it knows, and "server FAULT" has it fail, as its ARCHITECTURE.md tells.
struct Step {
    std::string command;
    Driver::Answer expected = Driver::Answer::object();

    explicit Step(std::string line) : command(std::move(line)) {
        constexpr std::string_view arrow = " => ";
        if (const std::size_t place = command.find(arrow); place != std::string::npos) {
            expected = Driver::Answer::parse(command.substr(place + arrow.size()));
            command.resize(place);
        }
    }

    bool isMetBy(const Driver::Answer& answer) const {
        return !answer.contains("error") && answer.contains("errors") == expected.contains("errors") &&
               holds(answer, expected);
    }

private:
    static bool holds(const Driver::Answer& answer, const Driver::Answer& part) {
        if (answer.is_string() && part.is_string())
            return answer.get<std::string>().find(part.get<std::string>()) != std::string::npos;
        if (answer.is_array() && part.is_array())
            return std::equal(answer.begin(), answer.end(), part.begin(), part.end(), holds);
        if (!answer.is_object() || !part.is_object())
            return answer == part;
        const auto& items = part.items();
        return std::all_of(items.begin(), items.end(), [&](const auto& item) {
            return answer.contains(item.key()) && holds(answer[item.key()], item.value());
        });
    }
};

std::vector<Path> scripts() {
    return platform::files::list(SCRIPTS);
}

/// Through every screen, as a player sees them.
std::vector<Path> mainRoad() {
    std::vector<Path> road;
    for (const char* name : {"Start", "Lobby"})
        road.push_back(Path(SCRIPTS) / (std::string(name) + ".txt"));
    return road;
}

/// Between all kinds of screens, and from one dialog to the next.
std::vector<Path> ways() {
    std::vector<Path> ways = mainRoad();
    for (const char* name : {"Screens", "LevelUp"})
        ways.push_back(Path(SCRIPTS) / (std::string(name) + ".txt"));
    return ways;
}

/// Nobody looks, and large pictures would take most of the time.
const std::string unseen = "--headless --size 480x270";

/// In a real window, if there is a screen for it.
std::string realTime() {
    const bool hasScreen = std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
    return hasScreen ? "--real-time" : "--real-time --headless";
}

/// The development server, which a script can kill.
class KillableServer {
public:
    explicit KillableServer(platform::files::Path state) : _state(std::move(state)) { start(); }

    std::string url() const { return "http://127.0.0.1:" + std::to_string(_port); }

    Driver::Answer execute(const std::string& order) {
        if (order == "stop") {
            _date = _server->date().text();
            _server.reset();
        } else if (order == "start")
            start();
        else if (order == "players")
            return {{"players", countPlayers()}};
        else
            _server->faults().order(order);
        return Driver::Answer::object();
    }

private:
    void start() {
        _server.emplace(Path(PACKED_CONTENT) / "downloads", _state);
        _server->takeOrders();
        _server->date().set(_date);
        _port = _server->start(_port);
    }
    std::size_t countPlayers() {
        std::size_t count = 0;
        _server->use([&](server::State& state) { count = state.database.run("select 1 from account").size(); });
        return count;
    }

    Path _state;
    /// When a script begins: no tournament ends, and no sale begins, for a while. Later on, it goes on with the day
    /// that it had.
    std::string _date = "2026-05-04T10:01";
    std::optional<server::Server> _server;
    int _port = 0;
};

/// What follows the first word of a command; empty for another word.
std::string argumentsOf(const std::string& command, const std::string& word) {
    return command.starts_with(word + ' ') ? command.substr(word.size() + 1) : "";
}

Options optionsOf(const std::string& line) {
    std::vector<std::string> words;
    std::istringstream stream(line);
    for (std::string word; stream >> word;)
        words.push_back(word);
    std::vector<char*> pointers;
    for (std::string& word : words)
        pointers.push_back(word.data());
    return Options::read(pointers);
}

enum class Pace {
    quick,
    /// Somebody looks for a second before each touch, and nothing may flash up.
    watched
};

bool isMove(const std::string& command) {
    return std::ranges::any_of(std::array{"tap ", "drag ", "back", "go ", "send "},
                               [&](const char* move) { return command.starts_with(move); });
}

/// The options that the game is always started with, its player, and the script.
class ScriptTest : public testing::TestWithParam<std::tuple<std::string, Pace, Path>> {};

std::string scriptName(const testing::TestParamInfo<ScriptTest::ParamType>& info) {
    return std::get<Path>(info.param).stem().string();
}

} // namespace

/// Plays the game through its window, as the scripts in the folder beside this file say.
TEST_P(ScriptTest, Plays) {
    platform::files::setApplicationDirectory(Path(PACKED_CONTENT) / "application");
    const auto& [options, pace, file] = GetParam();
    std::istringstream script(platform::files::read(file));
    const TemporaryStorage storage;
    KillableServer server(storage / "server.db");
    std::optional<Program> program;
    std::optional<Driver> driver;
    int number = 0;
    for (std::string line; std::getline(script, line);) {
        ++number;
        if (line.empty() || line.starts_with('#'))
            continue;
        const Step step(line);
        const std::string order = argumentsOf(step.command, "server");
        const bool isStart = step.command.starts_with("start");
        if (const std::string device = argumentsOf(step.command, "device"); !device.empty()) {
            driver.reset();
            program.reset();
            platform::files::setStorageDirectory(storage / device.c_str());
            continue;
        }
        if (order.empty() && (!program || isStart)) {
            driver.reset();
            program.reset();
            program.emplace(optionsOf("--drive --server " + server.url() + ' ' + options + ' ' +
                                      argumentsOf(step.command, "start")));
            driver.emplace(*program);
            if (pace == Pace::watched)
                driver->execute("watch");
        }
        if (isStart)
            continue;
        if (pace == Pace::watched && isMove(step.command)) {
            const Driver::Answer look = driver->execute("advance 1000");
            ASSERT_FALSE(look.contains("errors")) << file.string() << ": before line " << number << ", " << look;
        }
        const Driver::Answer answer = order.empty() ? driver->execute(step.command) : server.execute(order);
        ASSERT_TRUE(step.isMetBy(answer)) << file.string() << ':' << number << ": " << line << "\nanswered " << answer;
    }
}

using testing::Combine;
using testing::Values;
using testing::ValuesIn;

INSTANTIATE_TEST_SUITE_P(Stepped, ScriptTest, Combine(Values(unseen), Values(Pace::quick), ValuesIn(scripts())),
                         scriptName);
INSTANTIATE_TEST_SUITE_P(Late, ScriptTest,
                         Combine(Values(unseen + " --late 1"), Values(Pace::quick), ValuesIn(scripts())), scriptName);
INSTANTIATE_TEST_SUITE_P(RealTime, ScriptTest, Combine(Values(realTime()), Values(Pace::quick), ValuesIn(mainRoad())),
                         scriptName);
INSTANTIATE_TEST_SUITE_P(Watched, ScriptTest,
                         Combine(Values(unseen + " --late 1"), Values(Pace::watched), ValuesIn(ways())), scriptName);
