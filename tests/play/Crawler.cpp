#include "brisnel/DrivenGame.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "brisnel/driver/Driver.h"
#include "brisnel/driver/FlashWatch.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/TemporaryStorage.h"
#include "platform/display/SimulatedInput.h"
#include "platform/runtime/Random.h"
#include "play/MoodyServer.h"
#include "play/Session.h"
#include "proto/SaveChange.h"
#include "server/State.h"
#include "sorbel/game/GameEvents.h"

#include <fmt/format.h>

#include <fstream>

// Taps each button that is seen, from the lobby and from a machine on, to a depth of four: once, or twice within 100
// ms. Sometimes a thumb rests at the edge meanwhile. What was never tapped comes next, or leads there. The seed chooses
// the player: somebody new, one of level 20, or one with accounts at both networks; and how slow the network is.
//
// Wherever that leads, nothing is open twice. A press of the back key closes one thing, and so does each ×; both lead
// out, and the key doesn't leave the game before that. Then the reels turn, and the server knows the same wallet.
//
// With "--watched", it is somebody who taps once, and looks before the next tap. Then nothing may flash up, either.

using namespace brisnel;
using namespace platform;
using namespace sorbel;

namespace {

class Crawler {
public:
    Crawler(std::uint32_t seed, bool isWatched)
        : _chance(seed), _isWatched(isWatched), _server(seed, _storage / "server.db") {
        RandomNumberGeneratorUtil::generator().setSeed(0, seed);
        Random::seed(seed);
        const auto player = static_cast<Player>(seed % 3);
        Options options = drivenGame(_server.port());
        options.profile = Device::Profile::android;
        options.lateness = seed;
        if (isSlow(seed))
            options.longestDelay = 1000;
        options.isNewcomer = player == Player::isNew;
        _game.emplace(options, [this](Bus& bus) {
            _server.serve();
            beGrownUp();
            bus.on([this](const ErrorLogged& error) { _error = error.message; });
        });
        prepare(player);
        if (isWatched)
            watchForFlashes(*_game->program.stage());
        _game->onFrame = [this] {
            const double before = std::exchange(_diamonds, _game->wallet->diamonds());
            _numPayments += _diamonds < before;
        };
    }

    /// Writes down where it has been, and at the end what it never tapped.
    void crawl(double minutes, std::ostream& journal) {
        constexpr double msPerMinute = 60'000;
        for (const double end = _server.now() + minutes * msPerMinute; _server.now() < end;) {
            _server.recover();
            _way.clear();
            // From the lobby, and then from the machine of that spin.
            for (int starts = 0; starts < 2; ++starts) {
                constexpr int numWalks = 4;
                for (int walks = 0; walks < numWalks; ++walks)
                    walk();
                expectSpin();
            }
            expectServerToAgree();
            journal << way() << std::endl;
        }
        for (const auto& [place, taps] : _places)
            for (const auto& [name, tap] : taps)
                if (tap.count == 0)
                    journal << "never " << name << " in " << place << '\n';
    }

    std::string summary() const {
        std::size_t numTapped = 0, numPossible = 0;
        for (const auto& [place, taps] : _places) {
            numTapped += std::ranges::count_if(taps, [](const auto& known) { return known.second.count > 0; });
            numPossible += taps.size();
        }
        return fmt::format("{} of the {} taps that are possible in {} places", numTapped, numPossible, _places.size());
    }
    /// What was tapped since the last lobby.
    std::string way() const { return fmt::to_string(fmt::join(_way, ", ")); }
    void shoot(const std::string& file) const { _game->savePicture(file); }

private:
    enum class Player { isNew, hasLevels, hasAccounts };

    /// Three players on a quick network come before the next three on a slow one.
    static bool isSlow(std::uint32_t seed) { return seed / 3 % 2 == 1; }

    /// On one button, once or twice at a time.
    struct Tap {
        int count = 0;
        std::string leadsTo;
    };
    using Taps = std::map<std::string, Tap>;

    static constexpr int depth = 4;

    void prepare(Player player) {
        if (player == Player::isNew)
            return;
        _server.recover();
        Driver driver(_game->program);
        std::vector<std::string> commands{"expect txt_SuiteName", "advance 3000", "level 20", "coins 100000"};
        if (player == Player::hasAccounts)
            commands.insert(commands.end(), {"tap btnGoogle", "tap componentGoogle/button", "tap gamesPlayerRobin",
                                             "tap btnContinue", "tap btnFacebook", "tap componentFacebook/button",
                                             "tap facebookChoice0", "tap btnContinue"});
        for (const std::string& command : commands)
            if (const auto answer = driver.execute(command); answer.contains("error"))
                throw std::runtime_error(command + ": " + answer["error"].get<std::string>());
        constexpr int manyDiamonds = 500;
        Shared<SaveDeltaHelper>()->record(proto::DebugGivePremiumCurrencyChange{.amount = manyDiamonds});
    }

    // ---- The way in

    void walk() {
        _way.push_back("from " + place());
        if (_chance.upTo(3) == 0) {
            // On a button it could mean that at first.
            constexpr double longestPressMs = 2100;
            _game->setThumb(true);
            _game->advance(longestPressMs);
        }
        for (int taps = 0; taps < depth; ++taps) {
            _numPayments = 0;
            Tap& tap = tapNext(findTargets());
            settle();
            tap.leadsTo = place();
            expectNothingTwice();
        }
        _game->setThumb(false);
        leave();
    }

    Tap& tapNext(const std::vector<Target>& targets) {
        struct Choice {
            const Target* target;
            Tap* tap;
            int times;
            int effort;
        };
        std::optional<Choice> choice;
        Taps& taps = _places[place()];
        std::map<std::string, int> steps = stepsToNew();
        const int first = _chance.upTo(static_cast<int>(targets.size()));
        for (std::size_t index = 0; index < targets.size(); ++index)
            for (int times = 1; times <= (_isWatched ? 1 : 2); ++times) {
                const Target& target = targets[(first + index) % targets.size()];
                Tap& tap = taps[kindOf(target) + (times > 1 ? " twice" : "")];
                // A way that has led to nothing new before may do so again.
                const int effort = tap.count == 0 ? 0 : 1 + steps[tap.leadsTo] + tap.count;
                if (!choice || effort < choice->effort)
                    choice = {&target, &tap, times, effort};
            }
        ++choice->tap->count;
        _way.push_back(choice->target->name + (choice->times > 1 ? " twice" : ""));
        if (choice->times > 1)
            _game->touchTwice(choice->target->pixel);
        else
            _game->touch(choice->target->pixel);
        return *choice->tap;
    }

    /// Those that differ only by a number, as friends or offers do, are alike.
    static std::string kindOf(const Target& target) {
        return target.name.substr(0, target.name.find_last_not_of("_0123456789") + 1);
    }

    /// How far each place is from one where something was never tapped.
    std::map<std::string, int> stepsToNew() const {
        std::map<std::string, int> steps;
        for (const auto& [place, taps] : _places)
            steps[place] =
                std::ranges::any_of(taps, [](const auto& known) { return known.second.count == 0; }) ? 0 : depth;
        for (int round = 1; round < depth; ++round)
            for (const auto& [place, taps] : _places)
                for (const auto& [name, tap] : taps)
                    steps[place] = std::min(steps[place], steps[tap.leadsTo] + 1);
        return steps;
    }

    /// As long as it takes until something can be touched.
    std::vector<Target> findTargets() {
        constexpr double longestMs = 60'000;
        double patience = _isWatched ? lookMs : 0;
        for (const double end = _server.now() + longestMs; _server.now() < end; _game->advance(frame))
            if (std::vector<Target> targets = _game->targets(); !targets.empty()) {
                if (patience == 0)
                    return targets;
                _game->advance(std::exchange(patience, 0));
            }
        throw std::runtime_error("nothing can be touched; a touch goes to " + _game->receiver());
    }

    void settle() {
        constexpr double reactionMs = 1200;
        _game->advance(reactionMs);
        if (_game->program.loop().isStopped())
            throw std::runtime_error("the game has ended");
        if (!_error.empty())
            throw std::runtime_error("an error is logged: " + _error);
    }

    // ---- The way out

    void leave() {
        constexpr int mostSteps = 20;
        const bool isByKey = _chance.upTo(2) == 0;
        _way.emplace_back(isByKey ? "and back" : "and out");
        for (int steps = 0; !openDialogs().empty() || !nativePanel().empty(); ++steps) {
            if (steps == mostSteps)
                throw std::runtime_error("there is no way out");
            const std::vector<std::string> before = openDialogs();
            const std::string here = place();
            if (!isByKey || !pressBack(here))
                pressClose();
            settle();
            if (openDialogs().size() + 1 < before.size())
                throw std::runtime_error(fmt::format("of {}, only {} are left after one step out",
                                                     fmt::join(before, ", "), fmt::join(openDialogs(), ", ")));
        }
    }

    /// False when the key does nothing here, which is so only where there is no × either.
    bool pressBack(const std::string& here) {
        const bool hasClose = findClose(_game->targets());
        simulated::key(KeyEvent::back);
        settle();
        if (place() != here)
            return true;
        if (hasClose)
            throw std::runtime_error("the back key doesn't do what × does");
        return false;
    }

    void pressClose() {
        const std::vector<Target> targets = findTargets();
        const Target* const close = findClose(targets);
        const Target& target = close ? *close : _chance.anyOf(targets);
        _way.push_back(target.name);
        ++_places[place()][kindOf(target)].count;
        _game->touch(target.pixel);
    }

    static const Target* findClose(const std::vector<Target>& targets) {
        const auto found = std::ranges::find_if(targets, [](const Target& target) {
            return target.name == "btnClose" || target.name == "btnWebviewClose" || target.name == "gamesClose";
        });
        return found == targets.end() ? nullptr : &*found;
    }

    // ---- Where the player is

    std::string place() const {
        if (const std::string panel = nativePanel(); !panel.empty())
            return panel;
        const std::vector<std::string> dialogs = openDialogs();
        return dialogs.empty() ? screen() : dialogs.back();
    }

    /// All machines count as one, and so do lobbies and each kind of bonus game.
    std::string screen() const {
        const std::string& key = _game->screens->getCurrentScreenKey();
        if (const std::size_t end = key.find('_'); end != std::string::npos)
            return key.substr(end + 1);
        return _game->isAtMachine() ? "machine" : "lobby";
    }

    /// Of the operating system.
    std::string nativePanel() const {
        const auto& children = _game->program.stage()->children();
        return children.empty() ? "" : children.back()->name();
    }

    /// From the back to the front.
    std::vector<std::string> openDialogs() const {
        std::vector<std::string> open;
        for (const UIDialogViewManager* const dialogs :
             {_game->views->currentScreenDialogManager(), &_game->views->dialogManager(),
              &_game->views->errorDialogManager()})
            if (dialogs)
                for (const auto& dialog : dialogs->rootView()->getChildViewsByClass<UIDialogView>())
                    if (!dialog->isClosed())
                        open.push_back(kindOf(*dialog));
        return open;
    }

    /// One without a name is called after its symbol, with a number before it.
    static std::string kindOf(const UIDialogView& dialog) {
        const std::size_t end = dialog.name().find("!_");
        return end == std::string::npos ? dialog.name() : dialog.name().substr(end + 2);
    }

    // ---- What has to hold

    void expectNothingTwice() const {
        std::vector<std::string> open = openDialogs();
        std::ranges::sort(open);
        if (const auto twice = std::ranges::adjacent_find(open); twice != open.end())
            throw std::runtime_error(*twice + " is open twice");
        if (_numPayments > 1)
            throw std::runtime_error("diamonds were paid twice");
    }

    /// Or a step of the bonus game that the way has led to.
    void expectSpin() {
        constexpr double longestMs = 60'000;
        const double reactionMs = _isWatched ? lookMs : 400;
        giveCoins();
        const int before = _game->numSpins;
        for (const double end = _server.now() + longestMs; _game->numSpins == before; _game->advance(reactionMs)) {
            if (_server.now() > end)
                throw std::runtime_error("nobody can spin; a touch goes to " + _game->receiver());
            if (!_game->isAtMachine()) {
                _game->enterMachine(_chance.anyOf(_game->machines()));
                _game->advance(longestChangeMs);
                orderBonus();
            }
            touchAnything();
        }
    }

    /// Few would be won within minutes.
    void orderBonus() {
        const std::string& machine = _game->screens->getCurrentScreenKey();
        const char* const game =
            _game->catalogue->getATWPickerConfigById(machine + "_atw") ? "atw_picker" : "raining_money";
        if (_chance.upTo(2) == 0)
            Driver(_game->program).execute(std::string("next ") + (_chance.upTo(2) == 0 ? "free_spins" : game));
    }

    void touchAnything() {
        if (const std::vector<Target> targets = _game->targets(); !targets.empty())
            _game->touch(choose(targets, _chance).pixel);
    }

    /// Nobody plays for long without any.
    void giveCoins() const {
        constexpr int enough = 1'000'000;
        if (_game->wallet->coins() < enough)
            Shared<SaveDeltaHelper>()->record(proto::DebugGiveCoinsChange{.amount = enough});
    }

    void expectServerToAgree() {
        _game->closeDialogs();
        _game->goHome();
        _game->advance(longestChangeMs);
        _game->saveAll();
        server::Player known;
        _server.server().use([&](server::State& state) { known = state.players.find(_game->stats->id); });
        if (double(known.coins) != _game->wallet->coins() || double(known.diamonds) != _game->wallet->diamonds())
            throw std::runtime_error(fmt::format("there are {:.0f} coins and {:.0f} diamonds here, and {} and {} there",
                                                 _game->wallet->coins(), _game->wallet->diamonds(), known.coins,
                                                 known.diamonds));
    }

    static constexpr double frame = 1000. / 60;
    static constexpr double longestChangeMs = 3000;
    /// Before the next tap, of somebody who watches.
    static constexpr double lookMs = 1000;

    Chance _chance;
    const bool _isWatched;
    const TemporaryStorage _storage;
    MoodyServer _server;
    std::optional<Session> _game;

    std::map<std::string, Taps> _places;
    std::vector<std::string> _way;
    std::string _error;
    double _diamonds = 0;
    /// In diamonds, since the last tap.
    int _numPayments = 0;
};

} // namespace

int main(int count, char** arguments) {
    const bool isWatched = count > 1 && std::string_view(arguments[1]) == "--watched";
    count -= isWatched;
    arguments += isWatched;
    if (count < 3 || count > 4) {
        fmt::print(stderr, "usage: crawler [--watched] MINUTES SEED [JOURNAL]\n");
        return 2;
    }
    const auto seed = static_cast<std::uint32_t>(std::stoul(arguments[2]));
    std::optional<Crawler> crawler;
    try {
        crawler.emplace(seed, isWatched);
        std::ofstream journal(count > 3 ? arguments[3] : "");
        crawler->crawl(std::stod(arguments[1]), journal);
        fmt::print("{}\n", crawler->summary());
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "seed {}: {}\n", seed, error.what());
        if (!crawler)
            return 1;
        const std::string picture = fmt::format("crawler_{}.png", seed);
        crawler->shoot(picture);
        fmt::print(stderr, "after {}, by the way {}\n{} shows it\n", crawler->summary(), crawler->way(), picture);
        return 1;
    }
}
