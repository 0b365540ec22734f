#include "brisnel/Program.h"
#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/GambleEvents.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/events/TimedBonusEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "brisnel/common/rest/RestEvents.h"
#include "brisnel/common/rest/RestServiceCommand.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "brisnel/slots/bonus/BonusChanges.h"
#include "brisnel/slots/spin/SpinCommands.h"
#include "brisnel/timedbonus/CollectionsModel.h"
#include "platform/TemporaryStorage.h"
#include "platform/display/Container.h"
#include "platform/display/SimulatedInput.h"
#include "platform/extension/NativeAlert.h"
#include "play/Targets.h"
#include "server/Server.h"
#include "sorbel/game/GameEvents.h"
#include "sorbel/game/MainVitrelSprite.h"
#include "sorbel/game/ScreenNavigationContext.h"

#include <fmt/format.h>

#include <random>
#include <set>

// Plays the whole game in stepped time by touching whatever can be touched, at random, while everything that is loaded
// comes late, the server fails now and then, and both are killed in the middle of anything. A new feature is played as
// soon as there is a button that leads to it.
//
// Three things must hold. There is always something to touch, or at least again within half a minute. Nothing throws.
// And the wallet, the server and the sum of all that was won and spent are the same.

using namespace brisnel;
using namespace platform;
using namespace sorbel;

namespace {

class RandomPlayer {
public:
    explicit RandomPlayer(std::uint32_t seed) : _random(seed) {
        startServer();
        files::setApplicationDirectory(PACKED_CONTENT "/application");
        start();
        RandomNumberGeneratorUtil::generator().setSeed(0, seed);
    }

    /// Throws when something doesn't hold.
    void play(double minutes) {
        constexpr double msPerMinute = 60'000, msBetweenChecks = 10 * msPerMinute;
        const Shared<BasePlayerModel> wallet;
        _coins = wallet->coins();
        _level = Shared<PlayerStatsModel>()->xp()->level();
        const double end = now() + minutes * msPerMinute;
        for (double nextCheck = now() + msBetweenChecks; now() < end;) {
            act();
            advance(upTo(4) == 0 ? upTo(4000) : upTo(400));
            if (now() < nextCheck)
                continue;
            checkCoins();
            nextCheck = now() + msBetweenChecks;
        }
        checkCoins();
    }

    int numSpins() const { return _numSpins; }
    int numTouches() const { return _numTouches; }
    const std::string& lastTouched() const { return _lastTouched; }
    void shoot(const std::string& file) { _program->stage()->picture()->save(file); }

private:
    void start() {
        Options options;
        options.visibility = NativeStage::Visibility::headless;
        options.isDriven = true;
        options.lateness = _random();
        options.server = fmt::format("http://127.0.0.1:{}/", _port);
        _program.emplace(options);
        _game.emplace();
        EventDispatcher& bus = *_program->bus();
        bus.addEventListener(GameEvents::UNCAUGHT_ERROR,
                             [this](const IDataEvent& event) { _error = event.get("message").text(); });
        bus.addEventListener(SpinChange::TYPE, [this](const EventOf<SpinChange>& spin) { add(spin.content); });
        bus.addEventListener(BonusSpin::TYPE, [this](const EventOf<BonusSpin>& spin) { add(spin->awards); });
        bus.addEventListener(BonusExit::TYPE, [this](const EventOf<BonusExit>& end) {
            if (end->commitAward)
                add(end->awards);
        });
        bus.addEventListener(GambleRound::TYPE,
                             [this](const EventOf<GambleRound>& round) { _coins += amountOf(round->result.award); });
        bus.addEventListener(CollectTimedBonus::TYPE,
                             [this](const EventOf<CollectTimedBonus>& event) { addTimedBonus(event->isHurried); });
        bus.addEventListener(RestServiceCommandEvent::SAVE_CHANGELIST, [this](const RestServiceCommandEvent& save) {
            addGifts(save.data->get("changelist").text());
        });
        bus.addEventListener(LeveledUp::TYPE, [this](const EventOf<LeveledUp>& event) { addLevels(event->level); });
        waitUntil([this] { return !_game->screens->getCurrentScreenKey().empty(); }, "the first screen");
    }

    /// Over all runs of the program, each of which begins a clock of its own.
    double now() const { return _timeOfEarlierRuns + Clock::current().sinceStart(); }
    int upTo(int end) { return std::uniform_int_distribution(0, end - 1)(_random); }

    void act() {
        if (!isAtMachine()) {
            enterMachine();
            return;
        }
        const int choice = upTo(1000);
        if (choice < 4)
            _game->screens->goToScreen({"", "", _game->screens->getHome()});
        else if (choice < 10)
            failOnce();
        else if (choice < 14)
            leaveForAWhile();
        else if (choice < 15)
            kill();
        else if (choice < 17)
            simulated::key(KeyEvent::back);
        else if (choice < 100)
            touch({double(upTo(1136)), double(upTo(640))}, upTo(100));
        else
            touchButton();
    }

    /// Or in one of its bonus games.
    bool isAtMachine() const {
        const std::string& screen = _game->screens->getCurrentScreenKey();
        return _game->catalogue->getSlotConfigById(screen) ||
               !_game->catalogue->getParentSlotIdForBonusMode(screen).empty();
    }

    void enterMachine() {
        std::vector<std::string> machines;
        for (const std::string& suite : _game->catalogue->suiteIds())
            for (const std::string& slot : _game->catalogue->getSlotIdsInSuite(suite))
                machines.push_back(slot);
        _game->screens->goToScreen({"", "from_lobby_to_base_mode", machines[upTo(static_cast<int>(machines.size()))]});
        // A damaged download can keep the machine from opening. The next try fetches it anew.
        constexpr int mostFailures = 5;
        for (int ms = 0; ms < 20'000 && !isAtMachine(); ms += 500)
            advance(500);
        _numFailedEntries = isAtMachine() ? 0 : _numFailedEntries + 1;
        if (_numFailedEntries == mostFailures)
            throw std::runtime_error("no machine opens");
    }

    void failOnce() {
        constexpr std::array endpoints{"save_change", "content", "analytics_change", "get_configuration"};
        constexpr std::array faults{"status=503", "body=cut", "body=spoiled", "status=401", "delay=50"};
        _server->faults().order(fmt::format("{} {}", endpoints[upTo(endpoints.size())], faults[upTo(faults.size())]));
    }

    /// The game ends in the middle of whatever it does, and often the server, too. Both come back with what they kept.
    void kill() {
        if (upTo(2) == 0) {
            startServer();
            advance(upTo(3000));
        }
        startAgain();
    }

    void startServer() {
        _server.reset();
        _server.emplace(PACKED_CONTENT "/downloads", _storage / "server.db");
        _port = _server->start(_port);
    }

    void leaveForAWhile() {
        simulated::focus(false);
        _program->loop().advance(upTo(60'000));
        simulated::focus(true);
        _lastTouchable = now();
    }

    std::vector<Target> targets() const { return findTargets(*_program->stage()); }

    /// The nodes that a touch in the middle of the screen goes to, for whoever wonders why.
    std::string receiver() const {
        std::string path;
        for (const Node* node = _program->stage()->nodeAt({568, 320}); node; node = node->parent())
            path = node->name() + "/" + path;
        return path;
    }

    void touchButton() {
        std::vector<Target> all = targets();
        // What is bought comes from the server, and isn't in these books.
        std::erase_if(all, [](const Target& target) { return target.name == "purchaseBuy"; });
        if (all.empty())
            return;
        // Mostly the player wants to spin.
        const auto spin = std::ranges::find(all, "btn_spin", &Target::name);
        const Target& target = spin != all.end() && upTo(2) == 0 ? *spin : all[upTo(static_cast<int>(all.size()))];
        _lastTouched = target.name;
        touch(target.pixel, upTo(20) == 0 ? upTo(3000) : upTo(100));
    }

    void touch(Point pixel, int ms) {
        ++_numTouches;
        simulated::mouse(TouchPhase::began, pixel);
        advance(ms);
        simulated::mouse(TouchPhase::ended, pixel);
    }

    void advance(double ms) {
        constexpr double frame = 1000.0 / 60;
        for (const double end = now() + ms; now() <= end;) {
            _program->loop().advance(frame);
            if (!_error.empty())
                throw std::runtime_error(_error);
            // The back key has led out of the game.
            if (_program->loop().isStopped())
                return startAgain();
        }
        keepGoing();
    }

    void startAgain() {
        _timeOfEarlierRuns = now();
        _game.reset();
        _program.reset();
        start();
    }

    /// What any player does who sees an alert. Who sees nothing to touch for long gives up.
    void keepGoing() {
        constexpr double longestMs = 30'000;
        if (NativeAlert* const alert = NativeAlert::visible())
            alert->press();
        if (targets().empty() && now() > _lastTouchable + longestMs)
            throw std::runtime_error("nothing can be touched; a touch goes to " + receiver());
        if (!targets().empty())
            _lastTouchable = now();
    }

    void waitUntil(const std::function<bool()>& isDone, const std::string& what) {
        constexpr double longestMs = 60'000;
        for (const double end = now() + longestMs; !isDone(); advance(100)) {
            _lastTouchable = now();
            if (now() > end)
                throw std::runtime_error(what + " doesn't come");
        }
    }

    // ---- The books

    void add(const SpinChange& spin) {
        ++_numSpins;
        const ActualAward* const won = spin.awards.getAwardSum("coins");
        _coins += (won ? won->delta : 0) - static_cast<double>(spin.cost.bet);
    }

    void add(const std::vector<proto::Award>& awards) {
        for (const proto::Award& award : awards)
            if (award.name == CommonIdentifiers::AWARD_COINS)
                _coins += amountOf(award);
    }

    void addLevels(std::int64_t reached) {
        while (_level < reached)
            _coins += *_game->catalogue->getXPLevelConfig(++_level)->coinsToAward;
    }

    /// What comes from other features than the machines is counted when it is saved, and once if that is repeated.
    void addGifts(const std::string& save) {
        using proto::Change;
        constexpr std::array gifts{Change::COLLECTIBLES, Change::TOURNAMENT_WIN_AWARD, Change::QUEST_AWARD,
                                   Change::AWARD_USER};
        for (const Change& change : proto::read<proto::Changes>(*proto::read<proto::ChangeList>(save).changes).changes)
            if (std::ranges::count(gifts, change.type) && _savedGifts.insert(*change.timestamp).second)
                add(proto::paymentOf(change));
    }

    /// It comes once in its time, unless the player has paid to have it earlier.
    void addTimedBonus(bool isHurried) {
        const Shared<CollectionsModel> bonus;
        if (!isHurried) {
            if (now() < _nextBonus)
                throw std::runtime_error("the timed bonus comes too early");
            _coins += bonus->queryMinorBonus(Shared<PlayerStatsModel>()->xp()->level());
        }
        // The server's clock may be a few seconds ahead, which passed while the game was started.
        constexpr double msPerMinute = 60'000, msForStarts = 10 * msPerMinute;
        _nextBonus = isHurried ? 0 : now() + bonus->minor().harvestDuration * msPerMinute - msForStarts;
    }

    /// Away from the machines every spin has ended.
    void checkCoins() {
        _game->screens->goToScreen({"", "", _game->screens->getHome()});
        waitUntil([this] { return _game->screens->getCurrentScreenKey() == _game->screens->getHome(); }, "home");
        constexpr double msForSaves = 60'000;
        Shared<SaveDeltaHelper>()->flush();
        advance(msForSaves);
        const Shared<BasePlayerModel> wallet;
        expect(wallet->coins(), "the wallet");

        bool hasAnswered = false;
        _program->bus()->addOnce(RestEvents::GET_PLAYER_SUCCESS, [&] { hasAnswered = true; });
        _program->bus()->dispatchEvent(RestServiceCommandEvent(RestServiceCommandEvent::GET_PLAYER));
        waitUntil([&] { return hasAnswered; }, "the player");
        expect(wallet->coins(), "the server");
        giveCoins();
    }

    void expect(double coins, const char* whose) const {
        if (coins != _coins)
            throw std::runtime_error(fmt::format("{} has {} coins, and not {}", whose, coins, _coins));
    }

    /// Nobody plays for long without any.
    void giveCoins() {
        constexpr int enough = 1'000'000;
        if (_coins > enough)
            return;
        Shared<SaveDeltaHelper>()->record(proto::DebugGiveCoinsChange{.amount = enough});
        _coins += enough;
    }

    std::mt19937 _random;
    const TemporaryStorage _storage;
    std::optional<server::Server> _server;
    int _port = 0;
    std::optional<Program> _program;
    /// What this run of the program shares.
    struct Game {
        Shared<MainVitrelSprite> main;
        Shared<ScreenNavigationContext> screens;
        Shared<BrisnelConfigModel> catalogue;
    };
    std::optional<Game> _game;
    std::string _error;

    double _timeOfEarlierRuns = 0;
    double _lastTouchable = 0;
    double _coins = 0;
    /// By their timestamps.
    std::set<std::uint64_t> _savedGifts;
    double _nextBonus = 0;
    std::uint32_t _level = 1;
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
        fmt::print("{} touches and {} spins\n", player.numTouches(), player.numSpins());
        return 0;
    } catch (const std::exception& error) {
        const std::string picture = fmt::format("random_player_{}.png", seed);
        player.shoot(picture);
        fmt::print(stderr, "seed {}, after {} touches and {} spins, the last on {}: {}\n{} shows it\n", seed,
                   player.numTouches(), player.numSpins(), player.lastTouched(), error.what(), picture);
        return 1;
    }
}
