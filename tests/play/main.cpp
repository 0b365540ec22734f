#include "brisnel/DrivenGame.h"
#include "brisnel/common/TermOfServiceAcceptanceSetting.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "brisnel/driver/Driver.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/TemporaryStorage.h"
#include "platform/ads/AdNetwork.h"
#include "platform/display/Container.h"
#include "platform/display/SimulatedInput.h"
#include "platform/extension/NativeAlert.h"
#include "play/Books.h"
#include "play/DialogWatch.h"
#include "play/Session.h"
#include "proto/SaveChange.h"
#include "sorbel/display/widget/UIButton.h"

#include <fmt/chrono.h>
#include <fmt/format.h>

// Plays the whole game in stepped time by touching whatever can be touched, at random, while everything that is loaded
// comes late, the server fails now and then, and both are killed in the middle of anything. A new feature is played as
// soon as there is a button that leads to it.
//
// Five things must hold. There is always something to touch, or at least again within the 45 seconds of a slow
// purchase. What looks like a button that can be pressed can be. Nothing throws. And for each account that was played,
// the wallet, the server and the sum of all that was won and spent are the same.

using namespace brisnel;
using namespace platform;

namespace {

/// What happens to a player now and then, as the driver understands it. Not every device has all of it.
constexpr std::array events{
    "back",
    "link quandrelslots://game/store?tab=1",
    "message {\"url\":\"https://127.0.0.1:9/news\"}",
    "purchase fails",
    "purchase twice",
    "purchase never",
    "purchase late 3000",
    "advertisement fails",
    "advertisement never",
    "advertisement late 20000",
    "facebook fails",
    "facebook late 3000",
    "facebook expires",
    "resize 1024 768",
    "resize 1136 640",
};

class RandomPlayer {
public:
    explicit RandomPlayer(std::uint32_t seed) : _random(seed) {
        constexpr std::array devices{Device::Profile::desktop, Device::Profile::android, Device::Profile::ios};
        _profile = devices[seed % devices.size()];
        RandomNumberGeneratorUtil::generator().setSeed(0, seed);
        startServer();
        // These have played elsewhere, so who signs in as one of them can go on there.
        _server->use([](server::State& state) {
            for (const char* const friendly : {"Kim", "Sasha"})
                state.accounts.signIn(server::Accounts::External{"google", friendly});
            state.accounts.signIn(server::Accounts::External{"facebook", "5002"});
        });
        start();
    }

    /// Throws when something doesn't hold.
    void play(double minutes) {
        constexpr double msPerMinute = 60'000, msBetweenChecks = 10 * msPerMinute;
        const double end = now() + minutes * msPerMinute;
        for (double nextCheck = now() + msBetweenChecks; now() < end;) {
            act();
            advance(upTo(4) == 0 ? upTo(4000) : upTo(400));
            if (now() < nextCheck)
                continue;
            check();
            nextCheck = now() + msBetweenChecks;
        }
        check();
    }

    std::string summary() const {
        return fmt::format("{} touches and {} spins in {} accounts", _numTouches,
                           _numSpins + (_game ? _game->numSpins : 0), _books.numAccounts());
    }
    const std::string& lastTouched() const { return _lastTouched; }
    /// Unless the game hasn't even started.
    void shoot(const std::string& file) const {
        if (_game)
            _game->savePicture(file);
    }

private:
    int upTo(int end) { return std::uniform_int_distribution(0, end - 1)(_random); }
    template <class List>
    const auto& anyOf(const List& list) {
        return list[upTo(static_cast<int>(list.size()))];
    }

    // ---- The game and the server, and what becomes of them

    void start() {
        if (_game) {
            _numSpins += _game->numSpins;
            _timeOfEarlierRuns = now();
            _dialogs.reset();
            _driver.reset();
            _game.reset();
        }
        Options options = drivenGame(_server->port());
        options.profile = _profile;
        options.isNewcomer = true;
        options.lateness = _random();
        _game.emplace(options, [this](platform::Bus& bus) {
            _books.follow(bus);
            beGrownUp();
            _dialogs.emplace(bus);
        });
        _game->onFrame = [this] { _dialogs->look(); };
        _driver.emplace(_game->program.stage(), _game->program.bus());
        AdNetwork::usual = {};
        _lastTouchable = now();
    }

    /// Nobody else gets past the door. All that is explained to newcomers comes.
    static void beGrownUp() {
        Shared<TermOfServiceAcceptanceSetting>()->setValue("true");
        const Shared<PlayerStatsModel> player;
        player->onEachLoad([player = player.get()] { player->ageCheck = proto::AgeCheck{.age = 30, .timestamp = 0}; });
    }

    void startServer() {
        const int port = _server ? _server->port() : 0;
        _server.reset();
        _server.emplace(PACKED_CONTENT "/downloads", _storage / "server.db");
        _server->start(port);
    }

    /// The game ends in the middle of whatever it does, and often the server, too. Both come back with what they kept.
    void kill() {
        if (upTo(2) == 0) {
            startServer();
            advance(upTo(3000));
        }
        start();
    }

    void failOnce() {
        constexpr std::array endpoints{"save_change",      "content",           "analytics_change", "get_configuration",
                                       "tournaments_user", "store_catalogue",   "verify_receipt",   "get_link",
                                       "create_link",      "orx_oauth_google",  "authorize_proto",  "get_player_proto",
                                       "orx_oauth_anon",   "orx_oauth_facebook"};
        constexpr std::array faults{"status=503", "status=401", "body=cut", "body=stalled", "delay=50"};
        // Nobody could tell a spoiled balance from a good one. Downloads have a digest.
        const bool isSpoiled = upTo(5) == 0;
        _server->faults().order(isSpoiled ? "content body=spoiled"
                                          : fmt::format("{} {}", anyOf(endpoints), anyOf(faults)));
    }

    void leaveForAWhile() {
        simulated::focus(false);
        _game->program.loop().advance(upTo(60'000));
        simulated::focus(true);
        _lastTouchable = now();
        _deafSince.clear();
    }

    /// Over all runs of the program, each of which begins a clock of its own.
    double now() const { return _timeOfEarlierRuns + Clock::current().sinceStart(); }

    // ---- What the player does

    void act() {
        const int choice = upTo(1000);
        if (choice < 4)
            goTo(_game->screens->getHome());
        else if (choice < 10)
            failOnce();
        else if (choice < 14)
            leaveForAWhile();
        else if (choice < 15)
            kill();
        else if (choice < 20)
            _driver->execute(std::string("! ") + anyOf(events));
        else if (choice < 100)
            touch({double(upTo(1136)), double(upTo(640))}, upTo(100));
        else if (choice < 300 && !isAtMachine())
            enterMachine();
        else
            touchButton();
    }

    /// Or in one of its bonus games.
    bool isAtMachine() const {
        const std::string& screen = _game->screens->getCurrentScreenKey();
        return _game->catalogue->getSlotConfigById(screen) ||
               !_game->catalogue->getParentSlotIdForBonusMode(screen).empty();
    }

    /// Also one that isn't unlocked yet.
    void enterMachine() {
        std::vector<std::string> machines;
        for (const std::string& suite : _game->catalogue->suiteIds())
            std::ranges::copy(_game->catalogue->getSlotIdsInSuite(suite), std::back_inserter(machines));
        // A damaged download can keep the machine from opening. The next try fetches it anew.
        constexpr int mostFailures = 5;
        _game->enterMachine(anyOf(machines));
        for (int ms = 0; ms < 20'000 && !isAtMachine(); ms += 500)
            advance(500);
        _numFailedEntries = isAtMachine() ? 0 : _numFailedEntries + 1;
        if (_numFailedEntries == mostFailures)
            throw std::runtime_error("no machine opens");
    }

    void goTo(const std::string& screen) { _game->screens->goToScreen({"", "", screen}); }

    void touchButton() {
        const std::vector<Target> targets = _game->targets();
        if (targets.empty())
            return;
        // Mostly the player wants to spin.
        const auto wanted = std::ranges::find_if(
            targets, [](const Target& target) { return target.name == "btn_spin" || target.name == "btnClose"; });
        const Target& target = wanted != targets.end() && upTo(2) == 0 ? *wanted : anyOf(targets);
        _lastTouched = target.name;
        touch(target.pixel, upTo(20) == 0 ? upTo(3000) : upTo(100));
    }

    void touch(Point pixel, int ms) {
        ++_numTouches;
        _game->touch(pixel, ms);
    }

    void advance(double ms) {
        _game->advance(ms);
        // The back key has led out of the game.
        if (_game->program.loop().isStopped())
            start();
        keepGoing();
    }

    /// What any player does who sees an alert. Who sees nothing to touch for long gives up.
    void keepGoing() {
        constexpr double longestMs = 50'000;
        if (NativeAlert* const alert = NativeAlert::visible())
            alert->press();
        if (!_game->targets().empty())
            _lastTouchable = now();
        else if (now() > _lastTouchable + longestMs)
            throw std::runtime_error("nothing can be touched; a touch goes to " + receiver());
        expectButtonsToHear();
    }

    /// What only comes or goes may be deaf for a moment.
    void expectButtonsToHear() {
        constexpr double longestMs = 5000;
        DeafButtons deaf;
        std::vector<std::string> lasting;
        for (const auto& button : findDeafButtons(*_game->program.stage())) {
            const auto known = _deafSince.find(button);
            const double since = known == _deafSince.end() ? now() : known->second;
            deaf[button] = since;
            if (now() - since > longestMs)
                lasting.push_back(button->name());
        }
        _deafSince = std::move(deaf);
        if (!lasting.empty())
            throw std::runtime_error(fmt::format("no touch reaches {}", fmt::join(lasting, ", ")));
    }

    /// The nodes that a touch in the middle of the screen goes to, for whoever wonders why.
    std::string receiver() const {
        std::string path;
        for (const Node* node = _game->program.stage()->nodeAt({568, 320}); node; node = node->parent())
            path = node->name() + "/" + path;
        return path;
    }

    // ---- What has to hold

    /// Away from the machines every spin has ended.
    void check() {
        _game->expectServerToAgree();
        _books.check(*_game->wallet, *_server);
        giveCoins();
        _lastTouchable = now();
    }

    /// Nobody plays for long without any.
    void giveCoins() {
        constexpr int enough = 1'000'000;
        if (_game->wallet->coins() > enough)
            return;
        Shared<SaveDeltaHelper>()->record(proto::DebugGiveCoinsChange{.amount = enough});
        _books.addCoins(enough);
    }

    std::mt19937 _random;
    Device::Profile _profile;
    const TemporaryStorage _storage;
    std::optional<server::Server> _server;
    std::optional<Session> _game;
    std::optional<Driver> _driver;
    std::optional<DialogWatch> _dialogs;
    Books _books{[this] { return now(); }};

    double _timeOfEarlierRuns = 0;
    double _lastTouchable = 0;
    /// The buttons that no touch reaches, and since when.
    using DeafButtons = std::map<std::weak_ptr<sorbel::UIButton>, double, std::owner_less<>>;
    DeafButtons _deafSince;
    int _numFailedEntries = 0;
    int _numSpins = 0;
    int _numTouches = 0;
    std::string _lastTouched;
};

} // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        fmt::print(stderr, "usage: random_player MINUTES SEED\n");
        return 2;
    }
    const auto seed = static_cast<std::uint32_t>(std::stoul(arguments[2]));
    RandomPlayer player(seed);
    try {
        player.play(std::stod(arguments[1]));
        fmt::print("{}\n", player.summary());
        return 0;
    } catch (const std::exception& error) {
        const std::string picture = fmt::format("random_player_{}.png", seed);
        player.shoot(picture);
        fmt::print(stderr, "seed {}, after {}, the last on {}: {}\n{} shows it\n", seed, player.summary(),
                   player.lastTouched(), error.what(), picture);
        return 1;
    }
}
