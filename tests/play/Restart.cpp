#include "play/Restart.h"

#include "brisnel/DrivenGame.h"
#include "platform/runtime/Random.h"
#include "play/MoodyServer.h"
#include "play/Tour.h"

#include <fmt/format.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>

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
        copy(folder, _path, std::filesystem::copy_options::recursive);
    }
    ~Copy() { remove_all(_path); }
    Copy(const Copy&) = delete;
    Copy& operator=(const Copy&) = delete;

    const files::Path& path() const { return _path; }

private:
    files::Path _path;
};

} // namespace

Restart Restart::on(const files::Path& folder, server::Server& server, std::uint32_t seed, double now) {
    std::optional<Copy> copy;
    // Nobody writes meanwhile.
    server.use([&](auto&) { copy.emplace(folder); });
    const files::Path& copies = copy->path();
    const std::string seedText = std::to_string(seed), nowText = fmt::to_string(now);
    const pid_t process = fork();
    if (process == 0) {
        closefrom(STDERR_FILENO + 1);
        setenv("XDG_DATA_HOME", copies.c_str(), 1);
        execl("/proc/self/exe", program.data(), copies.c_str(), seedText.c_str(), nowText.c_str(), nullptr);
        _exit(1);
    }
    int status = 0;
    waitpid(process, &status, 0);
    if (!exists(copies / report))
        throw std::runtime_error("after a restart, the game has crashed");
    const json found = json::parse(files::read(copies / report));
    if (found.contains("error"))
        throw std::runtime_error("after a restart: " + found.at("error").get<std::string>());
    return {found.at("ms"), found.at("places")};
}

int Restart::run(const files::Path& copies, std::uint32_t seed, double now) {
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
        Driver driver(game.program.stage(), game.program.bus());
        game.closeDialogs();
        found["ms"] = server.now() - now;
        found["places"] = tour(game, driver);
    } catch (const std::exception& error) {
        found = {{"error", error.what()}};
    }
    files::write(copies / report, found.dump(), files::Durable::soon);
    return 0;
}
