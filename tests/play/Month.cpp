#include "brisnel/DrivenGame.h"
#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "brisnel/driver/Driver.h"
#include "platform/TemporaryStorage.h"
#include "play/Session.h"
#include "server/Server.h"

#include <fmt/chrono.h>
#include <fmt/format.h>

#include <cctype>
#include <chrono>
#include <random>

// Plays a few minutes a day, as one who comes back each evening: what waits at the start, the timed bonus, the newest
// machine, and whatever any of it leads to, purchases included. The device's and the server's date go on with the days.
//
// On each day the player finds what was left on the day before, isn't asked or told more than two things in a row at
// the start, and at the end the server knows the same as the game. Neither files nor starts may grow with the days.

using namespace brisnel;
using namespace platform;
using namespace sorbel;

namespace {

class Month {
public:
    explicit Month(std::uint32_t seed) : _random(seed), _profile(deviceOf(seed)) {
        _server.takeOrders();
        RandomNumberGeneratorUtil::generator().setSeed(0, seed);
    }

    void play(int days, double minutes) {
        fmt::print("day  level      coins  diamonds  spins  start  asked  player's files  server's\n");
        for (int day = 0; day < days; ++day)
            playOn(day, minutes);
    }

    const std::string& lastTouched() const { return _lastTouched; }

private:
    struct Purse {
        double coins = 0, diamonds = 0;
        bool operator==(const Purse&) const = default;
    };

    void playOn(int day, double minutes) {
        constexpr std::time_t firstEvening = 1'767'290'400, secondsPerDay = 86'400;
        _date = fmt::format("{:%Y-%m-%dT%H:%M}", fmt::gmtime(firstEvening + day * secondsPerDay));
        start();
        if (const Purse found = purse(); day > 0 && found != _left)
            throw std::runtime_error(
                fmt::format("There were {:.0f} coins and {:.0f} diamonds, and not {:.0f} and {:.0f}", found.coins,
                            found.diamonds, _left.coins, _left.diamonds));
        const int numAsked = answerWhatComes();
        const int numSpins = spend(minutes);
        _game->expectServerToAgree();
        _left = purse();
        fmt::print("{:>3}  {:>5} {:>10.0f}  {:>8.0f}  {:>5}  {:>4.1f}s  {:>5}  {:>11} KB  {:>5} KB\n", day + 1,
                   _game->stats->xp()->level(), _left.coins / proto::coin, _left.diamonds, numSpins, _startSeconds,
                   numAsked, sizeOfPlayersFiles() / 1024, sizeOfFiles("server.db") / 1024);
        std::fflush(stdout);
    }

    /// Also in the middle of a game, which ends then.
    void start() {
        _game.reset();
        _server.date().set(_date);
        Options options = drivenGame(_port);
        options.profile = _profile;
        options.lateness = _random();
        const auto start = std::chrono::steady_clock::now();
        _game.emplace(options);
        _startSeconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        Driver(_game->program).execute("date " + _date);
    }

    /// Answers what comes in the lobby, and counts what nobody has asked for. Any touch may lead to more.
    int answerWhatComes() {
        constexpr double quietMs = 3000;
        constexpr int mostAskedAtOnce = 2;
        const Shared<DialogQueue> unasked;
        std::shared_ptr<UIDialogView> last;
        int count = 0;
        for (_game->advance(quietMs); _game->views->dialogManager().numDialogs() > 0; _game->advance(quietMs)) {
            const auto dialog = unasked->shown();
            if (dialog && dialog != last && ++count > mostAskedAtOnce)
                throw std::runtime_error("One dialog too many comes by itself: " + dialog->name());
            last = dialog;
            if (!press("btnClose"))
                touchAny();
        }
        return count;
    }

    /// Returns the number of spins.
    int spend(double minutes) {
        constexpr double msPerMinute = 60'000, reactionMs = 400;
        constexpr int touchesPerKill = 300;
        int numSpins = 0;
        press("collectionsButtonGo");
        _game->enterMachine(newestMachine());
        for (double left = minutes * msPerMinute; left > 0; left -= reactionMs) {
            touchSomething();
            _game->advance(reactionMs);
            if (_random() % touchesPerKill == 0) {
                numSpins += _game->numSpins;
                start();
            }
        }
        return numSpins + _game->numSpins;
    }

    // ---- What the player does

    void touchSomething() {
        constexpr int requestsPerPurchase = 20;
        if (_random() % requestsPerPurchase != 0 && press("purchaseCancel"))
            return;
        const bool isInDialog = _game->views->dialogManager().numDialogs() > 0;
        if (isInDialog && _random() % 2 == 0 && press("btnClose"))
            return;
        constexpr int spinsPerWhim = 30;
        if (!isInDialog && _random() % spinsPerWhim != 0 && press("btn_spin"))
            return;
        touchAny();
        const sorbel::ScreenNavigationContext& screens = *_game->screens;
        if (screens.getCurrentScreenKey() == screens.getHome() && !screens.isChangingScreen() && !isInDialog)
            _game->enterMachine(newestMachine());
    }

    bool press(const std::string& button) {
        const std::vector<Target> targets = _game->targets();
        const auto found = std::ranges::find(targets, button, &Target::name);
        if (found == targets.end())
            return false;
        _lastTouched = button;
        _game->touch(found->pixel);
        return true;
    }

    void touchAny() {
        const std::vector<Target> targets = _game->targets();
        if (targets.empty())
            return;
        const Target& target = targets[_random() % targets.size()];
        _lastTouched = target.name;
        _game->touch(target.pixel);
    }

    std::string newestMachine() const {
        std::string newest;
        for (const std::string& suite : _game->catalogue->suiteIds())
            for (const std::string& slot : _game->catalogue->getSlotIdsInSuite(suite))
                if (_game->catalogue->getSlotConfigById(slot)->unlockLevel <= _game->stats->xp()->level())
                    newest = slot;
        return newest;
    }

    // ---- What has to hold

    Purse purse() const { return {_game->wallet->coins(), _game->wallet->diamonds()}; }

    /// Those whose path holds these words.
    std::uintmax_t sizeOfFiles(const std::string& words) const {
        std::uintmax_t size = 0;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(_storage.directory()))
            if (entry.is_regular_file() && entry.path().string().find(words) != std::string::npos)
                size += entry.file_size();
        return size;
    }
    /// But for the packs, which come with new machines.
    std::uintmax_t sizeOfPlayersFiles() const {
        constexpr std::uintmax_t mostBytes = 1024 * 1024;
        const std::uintmax_t size = sizeOfFiles("") - sizeOfFiles("server.db") - sizeOfFiles("assets-storage");
        if (size > mostBytes)
            throw std::runtime_error(fmt::format("The player's files have grown to {} KB", size / 1024));
        return size;
    }

    std::mt19937 _random;
    const Device::Profile _profile;
    const TemporaryStorage _storage;
    server::Server _server{PACKED_CONTENT "/downloads", _storage / "server.db"};
    const int _port = _server.start();
    std::string _date;
    std::optional<Session> _game;
    double _startSeconds = 0;
    /// Yesterday.
    Purse _left;
    std::string _lastTouched;
};

} // namespace

int main(int count, char** arguments) {
    if (count < 2 || count > 4 || !std::isdigit(arguments[1][0])) {
        fmt::print(stderr, "usage: month DAYS [MINUTES A DAY] [SEED]\n");
        return 2;
    }
    const auto seed = static_cast<std::uint32_t>(count > 3 ? std::stoul(arguments[3]) : 1);
    Month month(seed);
    try {
        month.play(std::stoi(arguments[1]), count > 2 ? std::stod(arguments[2]) : 3);
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}, after a touch on {}\n", error.what(), month.lastTouched());
        return 1;
    }
}
