#include "play/Restart.h"

#include "brisnel/DrivenGame.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/tournaments/model/PlayerTournamentModel.h"
#include "platform/display/SimulatedInput.h"
#include "platform/runtime/Random.h"
#include "play/Tour.h"

#include <fmt/format.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <ctime>

using namespace brisnel;
using namespace platform;
using nlohmann::json;

namespace {

constexpr const char* report = "report.json";

/// A folder's copy, for as long as somebody looks at it.
class Copy {
public:
    explicit Copy(const files::Path& folder) : _path(files::makeTemporary()) {
        remove(_path);
        using std::filesystem::copy_options;
        copy(folder, _path, copy_options::recursive | copy_options::copy_symlinks);
    }
    ~Copy() { remove_all(_path); }
    Copy(const Copy&) = delete;
    Copy& operator=(const Copy&) = delete;

    const files::Path& path() const { return _path; }

private:
    files::Path _path;
};

/// Stays away until one has begun that lasts for as long as somebody looks around. How the last one has ended is known
/// a moment earlier here or there.
void waitForTournament(Session& game, MoodyServer& server) {
    constexpr std::time_t minute = 60, length = 15 * minute, earliest = minute, latest = 8 * minute;
    constexpr double msPerSecond = 1000;
    const std::time_t passed = server.server().date().now() % length;
    if (passed > earliest && passed < latest)
        return;
    simulated::focus(false);
    game.program.loop().advance((length + earliest - passed) % length * msPerSecond);
    simulated::focus(true);
}

/// What a player finds who starts the game anew, and how many milliseconds that took.
json startOnCopy(const files::Path& folder, MoodyServer& server, std::uint32_t seed) {
    std::optional<Copy> copy;
    // Nobody writes meanwhile.
    server.server().use([&](auto&) { copy.emplace(folder); });
    const files::Path& copies = copy->path();
    const std::string seedText = std::to_string(seed), nowText = fmt::to_string(server.now());
    const pid_t process = fork();
    if (process == 0) {
        closefrom(STDERR_FILENO + 1);
        setenv("XDG_DATA_HOME", copies.c_str(), 1);
        execl("/proc/self/exe", Restart::program.data(), copies.c_str(), seedText.c_str(), nowText.c_str(),
              std::getenv("LC_ALL"), nullptr);
        _exit(1);
    }
    int status = 0;
    waitpid(process, &status, 0);
    if (!exists(copies / report))
        throw std::runtime_error("after a restart, the game has crashed");
    json found = json::parse(files::read(copies / report));
    if (found.contains("error"))
        throw std::runtime_error("after a restart: " + found.at("error").get<std::string>());
    return found;
}

} // namespace

void Restart::expectSame(Session& game, Driver& driver, const files::Path& folder, MoodyServer& server,
                         std::uint32_t seed) {
    // Before anything loads the player anew, who would have the right things then.
    constexpr double msUntilAllIsWell = 60'000;
    server.recover();
    game.goHome();
    game.closeDialogs();
    waitForTournament(game, server);
    server.recover();
    game.advance(msUntilAllIsWell);
    // At a machine, the player hears of a prize that another device has won, though maybe only after five minutes.
    Shared<PlayerTournamentModel>()->requestTournamentHistoryUpdate();
    game.goTo(game.machines().front());
    game.closeDialogs();
    game.goHome();
    game.closeDialogs();
    if (Shared<AuthService>()->state() != AuthStates::AUTHORIZED)
        return;
    const json found = startOnCopy(folder, server, seed);
    game.advance(found.at("ms"));
    game.closeDialogs();
    server.recover();
    const json places = tour(game, driver);
    for (const auto& [place, texts] : places.items())
        if (texts != found.at("places").at(place))
            throw std::runtime_error(fmt::format("{} shows {}, and after a restart {}; a touch goes to {}", place,
                                                 texts.dump(), found["places"][place].dump(), game.receiver()));
}

int Restart::run(char** arguments) {
    const files::Path copies = arguments[1];
    const auto seed = static_cast<std::uint32_t>(std::stoul(arguments[2]));
    const double now = std::stod(arguments[3]);
    setenv("LC_ALL", arguments[4], 1);
    files::setStorageDirectory(copies);
    json found;
    try {
        MoodyServer server(seed, copies / "server.db");
        server.pass(now);
        server.recover();
        Random::seed(seed);
        Options options = drivenGame(server.port());
        options.profile = deviceOf(seed);
        options.isNewcomer = true;
        Session game(options, [&](Bus&) {
            server.serve();
            beGrownUp();
        });
        Driver driver(game.program);
        game.closeDialogs();
        found["ms"] = server.now() - now;
        server.recover();
        found["places"] = tour(game, driver);
    } catch (const std::exception& error) {
        found = {{"error", error.what()}};
    }
    files::write(copies / report, found.dump(), files::Durable::soon);
    return 0;
}
