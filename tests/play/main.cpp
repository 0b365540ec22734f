#include "Refusals.h"
#include "brisnel/DrivenGame.h"
#include "brisnel/RunParts.h"
#include "brisnel/common/SaveService.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/GambleEvents.h"
#include "brisnel/common/picker/PickerModel.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "brisnel/common/rest/Server.h"
#include "brisnel/driver/Driver.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "brisnel/slots/bonus/BonusChanges.h"
#include "brisnel/slots/spin/SpinCommands.h"
#include "platform/FullDisk.h"
#include "platform/TemporaryStorage.h"
#include "platform/ads/AdNetwork.h"
#include "platform/billing/Billing.h"
#include "platform/core/Log.h"
#include "platform/display/Container.h"
#include "platform/display/SimulatedInput.h"
#include "platform/extension/Extension.h"
#include "platform/extension/NativeAlert.h"
#include "platform/http/HttpSource.h"
#include "platform/runtime/Random.h"
#include "platform/runtime/SetClock.h"
#include "platform/runtime/Timer.h"
#include "play/Books.h"
#include "play/ChosenGame.h"
#include "play/DialogWatch.h"
#include "play/MoodyServer.h"
#include "play/OtherDevice.h"
#include "play/Promises.h"
#include "play/Restart.h"
#include "play/Session.h"
#include "proto/SaveChange.h"
#include "server/State.h"
#include "sorbel/display/widget/UIButton.h"

#include <fmt/chrono.h>
#include <fmt/format.h>

#include <array>
#include <fstream>
#include <limits>

// Plays the whole game in stepped time by touching whatever can be touched, at random, while everything that is loaded
// comes late, parts of the server fail for minutes, content is released, the disk is full, the system refuses what the
// game asks for, and so do the device's store and networks, and game and server are killed in the middle of anything. A
// new feature is played as soon as there is a button that leads to it.
//
// Eleven things must hold. There is always something to touch, or at least again within the 45 seconds of a slow
// purchase. What looks like a button that can be pressed can be. Nothing throws. While the server is well, no alert
// stands for a minute, and no error is logged. Whatever it did, the game can be played a minute after that, without a
// new start. Who starts it anew all the same finds nothing else: each dialog opens, and says the same. And for each
// account that was played, the wallet, the server and the sum of all that was won and spent are the same. Which account
// that is, only the player decides. And what comes is what the screen says, however long the player has thought about
// it and whatever has happened meanwhile. And nothing is left of a game that has ended.
//
// A seed plays the same each time, however busy the machine is. The end of the summary tells whether it has. So a fault
// is found again with a journal.

using namespace brisnel;
using namespace platform;

namespace {

/// What happens to a player now and then, as the driver understands it. Not every device has all of it.
constexpr std::array events{
    "back",
    "link quandrelslots://game/store?tab=1",
    "link quandrelslots://game/quest",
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
    "facebook late 300000",
    "facebook expires",
    "facebook forgets",
    "games fails",
    "games never",
    "games late 20000",
    "resize 360 270",
    "resize 480 270",
    "quit",
};

/// What the device can speak; each also writes numbers in its own way.
constexpr std::array languages{"en_US.UTF-8", "de_DE.UTF-8", "es_ES.UTF-8"};

/// What the system refuses now and then; of files, those whose path has that part.
struct Refusable {
    Refusals::Call call;
    const char* part = "";
};
constexpr std::array refusable{
    Refusable{Refusals::Call::openFile, ".pak"}, Refusable{Refusals::Call::openFile, "app-data"},
    Refusable{Refusals::Call::syncFile},         Refusable{Refusals::Call::makeThread},
    Refusable{Refusals::Call::makeTexture},      Refusable{Refusals::Call::makeGpuContext},
};

/// Whoever comes for the first time does so from there, and has a connection break in the middle of some file. The game
/// tries again after full seconds, which can meet a break each time: so the ride ends before the player gives up.
constexpr SlowNetwork onTrain{.bytesPerMs = 30, .delayMs = 200, .msBetweenBreaks = 1100};
constexpr double msOnTrain = 60'000;

/// What was touched, and what the game logged meanwhile, for whoever looks for the cause of a fault.
class Journal : public LogTarget {
public:
    struct Error {
        std::string message;
        double time = 0;
    };

    /// The time is that of all runs together.
    Journal(const std::string& file, std::function<double()> now) : _file(file), _now(std::move(now)) {}

    template <class... T>
    void write(fmt::format_string<T...> line, T&&... parts) {
        _file << fmt::format(line, std::forward<T>(parts)...) << '\n';
    }
    void log(const LogEntry& entry) override {
        if (entry.level == LogLevel::error)
            _lastError = {std::string(entry.message), _now()};
        write("    {} {} {}", nameOf(entry.level), entry.logger, entry.message);
    }

    bool isKept() const { return _file.is_open(); }
    /// After a time in which nothing could be written.
    void goOn() { _file.clear(); }

    /// Empty when there was none since the last time.
    Error takeError() { return std::exchange(_lastError, {}); }

private:
    std::ofstream _file;
    std::function<double()> _now;
    Error _lastError;
};

class RandomPlayer {
public:
    RandomPlayer(std::uint32_t seed, const std::string& journal)
        : _journal(journal, [this] { return now(); }), _seed(seed), _chance(seed), _profile(deviceOf(seed)),
          _server(seed, _storage / "server.db") {
        RandomNumberGeneratorUtil::generator().setSeed(0, seed);
        Random::seed(seed);
        // These have played elsewhere, so who signs in as one of them can go on there.
        _server.server().use([](server::State& state) {
            for (const char* const friendly : {"Kim", "Sasha"})
                state.accounts.signIn(server::Accounts::External{"google", friendly});
            state.accounts.signIn(server::Accounts::External{"facebook", "5002"});
        });
    }

    /// Throws when something doesn't hold.
    void play(double minutes) {
        constexpr double longRun = 10;
        _hasTime = minutes >= longRun;
        start();
        constexpr double msPerMinute = 60'000, msBetweenChecks = 10 * msPerMinute;
        const double end = now() + minutes * msPerMinute;
        for (double nextCheck = now() + msBetweenChecks; now() < end;) {
            act();
            advance(_chance.upTo(4) == 0 ? _chance.upTo(4000) : _chance.upTo(400));
            expectPlayable();
            if (now() < nextCheck)
                continue;
            check();
            nextCheck = now() + msBetweenChecks;
        }
        check();
    }

    std::string summary() const {
        return fmt::format("{} touches and {} spins in {} accounts, {} changes between them, course {:x}", _numTouches,
                           _numSpins + (_game ? _game->numSpins : 0), _books.numAccounts(), _chosenGame.numChanges(),
                           _course);
    }
    const std::string& lastTouched() const { return _lastTouched; }
    /// Unless the game hasn't even started, or can't be seen, such as without its GPU.
    void shoot(const std::string& file) const {
        try {
            if (_game)
                _game->savePicture(file);
        } catch (const std::exception& problem) {
            fmt::print(stderr, "There is no picture of it: {}\n", problem.what());
        }
    }

private:
    // ---- The game and the server, and what becomes of them

    void start() {
        if (_game)
            end();
        setenv("LC_ALL", _chance.anyOf(languages), 1);
        Options options = drivenGame(_server.port());
        options.profile = _profile;
        options.isNewcomer = true;
        const double beginning = now();
        _game.emplace(options, [this](platform::Bus& bus) {
            _server.serve();
            if (_isOnTrain) {
                Loop::current().source<HttpSource>().simulate(onTrain);
                after(msOnTrain, [] { Loop::current().source<HttpSource>().simulate({}); });
            }
            _books.follow(bus);
            _promises.follow(bus);
            _chosenGame.follow(bus);
            bus.on<SpinChange, BonusSpin, BonusPick, BonusExit, GambleRound>([this] { ++_numMoves; });
            bus.on([this](const BonusEntry& bonus) { openMachineOf(bonus.modeId); });
            Shared<Server>()->asked.add(
                [this](const std::string& endpoint, const Record&) { _numSaves += endpoint == "save_change"; });
            beGrownUp();
            _dialogs.emplace(bus);
            LogTarget::install(&_journal, _journal.isKept() ? LogLevel::debug : LogLevel::info);
            endRefusals();
        });
        if (std::exchange(_isOnTrain, false))
            expectSwiftStart(now() - beginning);
        _driver.emplace(_game->program);
        _game->onFrame = [this] {
            _dialogs->look();
            _promises.look(*_driver);
        };
        AdNetwork::usual = {};
        _lastTouchable = now();
        _isReleaseNewer = false;
    }

    /// In the middle of whatever the game does. The next one is to hear nothing of it.
    void end() {
        const RunParts parts;
        if (_refusals)
            keepAll();
        _numSpins += _game->numSpins;
        _clock.reset();
        _dialogs.reset();
        _driver.reset();
        _game.reset();
        if (const std::vector<std::string> left = parts.left(); !left.empty())
            throw std::runtime_error(fmt::format("of a game that has ended, there is still {}", fmt::join(left, ", ")));
    }

    /// What the disk has refused would end with the game, though the player has seen it.
    void keepAll() {
        constexpr double longestMs = 1000;
        _refusals.reset();
        simulated::focus(false);
        _game->program.loop().advance(longestMs);
    }

    /// The first start takes as long as its bytes, however often they break off.
    void expectSwiftStart(double ms) {
        constexpr double longestMs = 15'000;
        _game->program.loop().source<HttpSource>().simulate({});
        if (ms > longestMs && _server.wellMs() >= ms)
            throw std::runtime_error(fmt::format("the first start took {:.0f} seconds", ms / 1000));
    }

    /// The game ends in the middle of whatever it does, and often the server, too. Both come back with what they kept.
    void kill() {
        if (_chance.upTo(2) == 0) {
            _server.restart();
            advance(_chance.upTo(3000));
        }
        start();
    }

    void leaveForAWhile() {
        simulated::focus(false);
        _game->program.loop().advance(_chance.upTo(60'000));
        simulated::focus(true);
        comeBack();
    }

    /// For some seconds the system refuses something, or the device's store and networks do, maybe while the game
    /// starts. A minute later nothing tells of it.
    void beRefused() {
        const auto& [call, part] = _chance.anyOf(refusable);
        const bool isOffline = _chance.upTo(3) == 0;
        // Without a GPU there is no window to begin with.
        const bool canStart = isOffline || call != Refusals::Call::makeGpuContext;
        const bool isAtStart = canStart && _chance.upTo(3) == 0;
        if (isAtStart)
            end();
        Extension::isOffline = isOffline;
        if (!isOffline)
            _refusals.emplace(call, Refusals::all, part);
        _journal.write("{:.0f} is refused {} {}", now(), isOffline ? -1 : static_cast<int>(call), part);
        if (isAtStart)
            return start();
        if (_chance.upTo(2) == 0)
            _game->program.stage()->recreateContext();
        endRefusals();
    }

    /// Soon.
    void endRefusals() {
        constexpr double longestMs = 5000;
        if (!_refusals && !Extension::isOffline)
            return;
        const double ms = _chance.upTo(longestMs);
        _refusedUntil = now() + ms;
        after(ms, [this] {
            _refusals.reset();
            Extension::isOffline = false;
        });
    }

    /// Something fails and isn't well again by itself. Who could play at a machine the minute before can do so all the
    /// same, also who has left for some hours.
    void endure() {
        if (!_game->hasScreen() || !_game->isAtMachine() || _server.wellMs() == 0 || _refusals)
            return;
        const std::string& screen = _game->screens->getCurrentScreenKey();
        const std::string parent(_game->catalogue->getParentSlotIdForBonusMode(screen));
        const std::string machine = parent.empty() ? screen : parent;
        giveCoins();
        std::optional<BadSectors> unreadable;
        std::string trouble = "a file can't be read";
        if (_chance.upTo(3) == 0) {
            _server.stayWell();
            unreadable.emplace(std::vector{_chance.anyOf(downloadedFiles())});
            // Until that is over, errors are logged for good reason.
            _refusedUntil = std::numeric_limits<double>::infinity();
        } else {
            trouble = _server.failForLong();
            // Nor does Facebook answer then, such as that somebody has to sign in again.
            Extension::isOffline = trouble == "no network";
        }
        _journal.write("{:.0f} endures: {}", now(), trouble);
        if (_chance.upTo(2) == 0)
            leaveForHours();
        goTo(_game->screens->getHome());
        advance(_chance.upTo(10'000));
        const auto enter = [&] {
            // A release can have taken it away meanwhile.
            const bool isGone = std::ranges::count(_game->machines(), machine) == 0;
            isGone ? enterAnyMachine() : enterMachine(machine);
        };
        expectMove(enter, trouble);
        unreadable.reset();
        _server.recover();
        Extension::isOffline = false;
        _refusedUntil = now();
        comeBack();
    }

    std::vector<files::Path> downloadedFiles() const {
        std::vector<files::Path> files;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(files::storageDirectory()))
            if (entry.path().extension() == ".pak" || entry.path().extension() == ".pb")
                files.push_back(entry.path());
        std::ranges::sort(files);
        return files;
    }

    void leaveForHours() {
        constexpr double longestMs = 3 * 3'600'000.;
        simulated::focus(false);
        _game->program.loop().advance(_chance.upTo(longestMs));
        simulated::focus(true);
        comeBack();
    }

    /// The device's date is wrong by up to a year, and soon right again.
    void setClock() {
        constexpr double dayMs = 86'400'000, mostDays = 365, longestMs = 60'000;
        _clock.reset();
        _clock.emplace(Clock::current().wallTime() + (_chance.upTo(2 * mostDays) - mostDays) * dayMs);
        after(_chance.upTo(longestMs), [this] { _clock.reset(); });
    }

    /// Nobody who plays notices.
    void release() {
        _journal.write("{:.0f} has new content", now());
        _server.release();
        _isReleaseNewer = true;
    }

    /// Who starts the game anew has the new content, and nothing less for it.
    void takeRelease() {
        const bool isSaved = saveAll();
        const std::string player = _game->stats->id;
        const std::vector<std::string> open = openMachines();
        start();
        if (!isSaved || _game->stats->id != player)
            return;
        const std::vector<std::string> openNow = openMachines(), offered = _game->machines();
        for (const std::string& machine : open)
            if (std::ranges::count(offered, machine) > 0 && std::ranges::count(openNow, machine) == 0)
                throw std::runtime_error("a release has closed " + machine);
    }

    std::vector<std::string> openMachines() const {
        std::vector<std::string> machines = _game->machines();
        std::erase_if(machines, [this](const std::string& id) { return !_game->stats->getSlot(id)->isUnlocked(); });
        return machines;
    }

    /// Neither the game nor the server can write anything for a while. What was won then is on the disk soon
    /// afterwards.
    void playOnFullDisk() {
        constexpr int longestMs = 30'000, msUntilAllIsStored = 20'000;
        {
            const FullDisk disk;
            for (const double end = now() + _chance.upTo(longestMs); now() < end; _game->advance(_chance.upTo(400)))
                touchButton();
        }
        _journal.goOn();
        _game->advance(msUntilAllIsStored);
        _journal.takeError();
        comeBack();
    }

    /// Nobody has looked for a while.
    void comeBack() {
        _lastTouchable = _lastAlert = _alertsSince = now();
        _deafSince.clear();
    }

    /// The other device is taken up, and then this one again, in the middle of what it was left in. Mostly that isn't
    /// saved yet, and at times the game has ended meanwhile, or has gone on by itself.
    void playElsewhere() {
        const bool isLeftOn = _chance.upTo(3) == 0 && !_refusals;
        // This device's time stands still meanwhile, and the server would be refused the same until then.
        if (_refusals)
            keepAll();
        else if (!isLeftOn)
            simulated::focus(false);
        const bool isSaved = _chance.upTo(3) == 0 && saveAll();
        awaitSaves();
        _server.recover();
        if (!_otherDevice)
            _otherDevice.emplace(_server.port(), _chance.upTo(1000), _storage / "tablet");
        const Books::Accounts found = _books.found(_server.server(), isSaved);
        const auto stay = _chance.upTo(2) == 0 ? OtherDevice::Stay::looks : OtherDevice::Stay::plays;
        const OtherDevice::Visit visit = _otherDevice->visit(found, now(), stay);
        _promises.forget();
        _books.comeBack(_server.server(), found, visit.accounts);
        if (_chance.upTo(3) == 0) {
            _server.pass(visit.ms);
            start();
        } else {
            _game->program.loop().advance(visit.ms);
            if (!isLeftOn)
                simulated::focus(true);
        }
        _journal.write("back from the other device at {:.0f}", now());
        comeBack();
    }

    /// What was sent has got to the server by then, though maybe not the answer to this device.
    void awaitSaves() {
        constexpr double msForOne = 200;
        for (int before = -1; before != _numSaves;) {
            before = _numSaves;
            _game->program.loop().advance(msForOne);
        }
    }

    /// False when that takes too long, or nobody is signed in.
    bool saveAll() {
        constexpr double longestMs = 60'000;
        _server.recover();
        bool isSaved = false;
        if (Shared<AuthService>()->state() == AuthStates::AUTHORIZED && _game->stats->isInitialized())
            Shared<SaveService>()->syncSaveToServer(
                [&](SaveService::Sync result) { isSaved = result == SaveService::Sync::sent; });
        return _game->program.loop().runUntil([&] { return isSaved; }, longestMs);
    }

    double now() const { return _server.now(); }

    // ---- What the player does

    void act() {
        const int choice = _chance.upTo(1000);
        if (Billing::asking() && choice < 100)
            think();
        else if (choice < 4)
            goTo(_game->screens->getHome());
        else if (choice < 14)
            leaveForAWhile();
        else if (choice < 15)
            kill();
        else if (choice < 17)
            playElsewhere();
        else if (choice < 18)
            playOnFullDisk();
        else if (choice < 22)
            beRefused();
        else if (choice < 25)
            _driver->execute(std::string("! ") + _chance.anyOf(events));
        else if (choice < 26)
            _game->setThumb(_chance.upTo(2) == 0);
        else if (choice < 28)
            changeGame();
        else if (choice < 32)
            release();
        else if (choice < 33)
            setClock();
        else if (choice < 40 && _hasTime)
            endure();
        else if (choice < 100)
            touch(anyPixel(), _chance.upTo(100));
        else if (choice < 300 && !_game->isAtMachine())
            enterAnyMachine();
        else
            touchButton();
    }

    /// Whoever pays may have to find a password first.
    void think() {
        constexpr int longestMs = 120'000;
        _game->advance(_chance.upTo(longestMs));
        comeBack();
    }

    /// Also one that isn't unlocked yet.
    void enterAnyMachine() { enterMachine(_chance.anyOf(_game->machines())); }

    void enterMachine(const std::string& machine) {
        // A damaged download can keep the machine from opening. The next try fetches it anew.
        constexpr int mostFailures = 5;
        if (!_game->hasScreen())
            return;
        _game->enterMachine(machine);
        for (int ms = 0; ms < 20'000 && !_game->isAtMachine(); ms += 500)
            advance(500);
        _numFailedEntries = _game->isAtMachine() || _server.wellMs() == 0 ? 0 : _numFailedEntries + 1;
        if (_numFailedEntries == mostFailures)
            throw std::runtime_error("no machine opens");
    }

    /// With a bonus game, the server knows the machine as one that was opened, and so does the next start. Nobody else
    /// gets to one that is locked.
    void openMachineOf(const std::string& bonusModeId) const {
        const std::string slotId(_game->catalogue->getParentSlotIdForBonusMode(bonusModeId));
        const auto machine = _game->stats->getSlot(slotId);
        machine->unlockAtLevel = std::min(machine->unlockAtLevel, _game->stats->xp()->level());
    }

    /// To that of a friend of the networks, or back. What they ask and show on the way is touched like all the rest,
    /// too.
    void changeGame() {
        const platform::Shared<LoginModel> logins;
        const auto type = _chance.upTo(2) == 0 ? LoginEndpointType::GOOGLE : LoginEndpointType::FACEBOOK;
        if (!logins->endpoint(type) || !_game->stats->isInitialized())
            return;
        if (logins->isEndpointLoggedIn(type))
            return _game->program.bus()->tell(StartLogout{type});
        _game->program.bus()->tell(StartLogin{type});
        for (const char* const button : {"gamesPlayerKim", "facebookChoice1", "btnNo"}) {
            advance(_chance.upTo(4000));
            _driver->execute(std::string("! tap ") + button);
        }
    }

    void goTo(const std::string& screen) {
        if (_game->hasScreen())
            _game->screens->goToScreen({"", "", screen});
    }

    void touchButton() {
        const std::vector<Target> targets = _game->targets();
        if (targets.empty())
            return;
        const Target& target = choose(targets, _chance);
        _lastTouched = target.name;
        touch(target.pixel, _chance.upTo(20) == 0 ? _chance.upTo(3000) : _chance.upTo(100));
    }

    Point anyPixel() {
        const NativeStage& stage = *_game->program.stage();
        const double x = _chance.upTo(stage.stageWidth());
        return {x, _chance.upTo(stage.stageHeight())};
    }

    void touch(Point pixel, int ms) {
        ++_numTouches;
        _course = std::hash<std::string>{}(fmt::format("{} {} {} {}", _course, now(), pixel.x, pixel.y));
        _journal.write("{:.0f} touches {:.0f} {:.0f}, for {}", now(), pixel.x, pixel.y, _lastTouched);
        constexpr int tapsPerDoubleTap = 15, tapsPerDrag = 30;
        if (_chance.upTo(tapsPerDoubleTap) == 0)
            _game->touchTwice(pixel);
        else if (_chance.upTo(tapsPerDrag) == 0)
            _game->drag(pixel, anyPixel());
        else
            _game->touch(pixel, ms);
    }

    void advance(double ms) {
        _game->advance(ms);
        // The back key has led out of the game.
        if (_game->program.loop().isStopped())
            start();
        keepGoing();
    }

    /// Who sees nothing to touch for long gives up, unless the server is to blame.
    void keepGoing() {
        constexpr double longestMs = 50'000;
        if (!_game->targets().empty() || _server.wellMs() == 0)
            _lastTouchable = now();
        else if (now() > _lastTouchable + longestMs)
            throw std::runtime_error("nothing can be touched; a touch goes to " + _game->receiver());
        expectNoLastingAlert();
        if (_chosenGame.isLost())
            throw std::runtime_error("another game has come without a word");
        expectNoError();
        expectButtonsToHear();
    }

    /// Nor one that comes back whenever it is closed.
    void expectNoLastingAlert() {
        constexpr double longestMs = 60'000, longestPauseMs = 5000;
        const NativeAlert* const alert = NativeAlert::visible();
        if (!alert && now() - _lastAlert > longestPauseMs)
            _alertsSince = now();
        if (!alert)
            return;
        _lastAlert = now();
        if (std::min(now() - _alertsSince, _server.wellMs()) > longestMs)
            throw std::runtime_error("an alert stays, though the server is well: " + alert->title());
    }

    void expectNoError() {
        constexpr double msUntilAllIsWell = 60'000;
        const Journal::Error error = _journal.takeError();
        const double troubleEnd = std::max(now() - _server.faultlessMs(), _refusedUntil);
        if (!error.message.empty() && error.time - troubleEnd > msUntilAllIsWell)
            throw std::runtime_error("an error is logged, though all is well: " + error.message);
    }

    /// Once after all bad minutes.
    void expectPlayable() {
        constexpr double msUntilAllIsWell = 60'000;
        const bool isDue = _server.wellMs() > msUntilAllIsWell;
        if (!isDue || std::exchange(_isPlayable, isDue)) {
            _isPlayable = isDue;
            return;
        }
        expectMove([this] { enterAnyMachine(); }, "the server is well");
    }

    /// A spin, or a step of a bonus game.
    void expectMove(const std::function<void()>& enter, const std::string& circumstance) {
        constexpr double longestMs = 60'000;
        const double end = now() + longestMs;
        // Another game comes from the server.
        const auto isExcused = [this] {
            return _server.wellMs() == 0 && _chosenGame.isAwaited() && !_game->hasScreen();
        };
        for (const int before = _numMoves; _numMoves == before && !isExcused(); advance(_chance.upTo(400))) {
            if (now() > end)
                throw std::runtime_error(
                    fmt::format("nobody can play ({}); a touch goes to {}", circumstance, _game->receiver()));
            giveCoins();
            // An advertisement can come on the way in.
            const bool isAdvertised = AdNetwork::current() && AdNetwork::current()->page();
            if (_game->isAtMachine() || isAdvertised)
                touchButton();
            else
                enter();
        }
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

    // ---- What has to hold

    /// Away from the machines every spin has ended.
    void check() {
        _server.recover();
        if (_isReleaseNewer)
            takeRelease();
        else if (hasUntoldPurchase())
            start();
        Restart::expectSame(*_game, *_driver, _storage.directory(), _server, _seed);
        _game->expectServerToAgree();
        _books.check(*_game->wallet, _server.server());
        _promises.check(_server.server());
        giveCoins();
        comeBack();
    }

    /// The device's store may have kept one to itself, which comes with the next start.
    bool hasUntoldPurchase() const {
        const files::Path file = _storage / "simulated-store/undelivered.json";
        return exists(file) && files::read(file) != "[]";
    }

    /// Nobody plays for long without any. While a player is loaded, nobody knows whose they would be.
    void giveCoins() {
        constexpr int enough = 1'000'000;
        if (!_game->stats->isInitialized() || _game->wallet->coins() > enough)
            return;
        Shared<SaveDeltaHelper>()->record(proto::DebugGiveCoinsChange{.amount = enough});
        _books.addCoins(enough);
    }

    Journal _journal;
    const std::uint32_t _seed;
    Chance _chance;
    const Device::Profile _profile;
    const TemporaryStorage _storage;
    MoodyServer _server;
    Books _books{[this] { return now(); }};
    std::optional<Session> _game;
    std::optional<Driver> _driver;
    std::optional<DialogWatch> _dialogs;
    std::optional<OtherDevice> _otherDevice;
    Promises _promises;
    ChosenGame _chosenGame;

    std::optional<Refusals> _refusals;
    double _refusedUntil = 0;
    /// While the device's date is wrong.
    std::optional<SetClock> _clock;
    /// Until the first screen is there.
    bool _isOnTrain = true;
    double _lastTouchable = 0;
    double _lastAlert = 0;
    double _alertsSince = 0;
    /// Whether something can fail for hours.
    bool _hasTime = false;
    /// Since the last bad minutes.
    bool _isPlayable = true;
    /// There has been a release since the game's start.
    bool _isReleaseNewer = false;
    /// The buttons that no touch reaches, and since when.
    using DeafButtons = std::map<std::weak_ptr<sorbel::UIButton>, double, std::owner_less<>>;
    DeafButtons _deafSince;
    int _numFailedEntries = 0;
    int _numSpins = 0;
    int _numTouches = 0;
    /// Spins, and steps of bonus games.
    int _numMoves = 0;
    /// Requests that bring changes to the server.
    int _numSaves = 0;
    /// Follows from all that was touched, and when.
    std::size_t _course = 0;
    std::string _lastTouched;
};

} // namespace

int main(int count, char** arguments) {
    if (arguments[0] == Restart::program)
        return Restart::run(arguments);
    if (arguments[0] == OtherDevice::program)
        return OtherDevice::run(std::stoi(arguments[1]), std::stoul(arguments[2]), arguments[3]);
    if (count < 3 || count > 4) {
        fmt::print(stderr, "usage: random_player MINUTES SEED [JOURNAL]\n");
        return 2;
    }
    const auto seed = static_cast<std::uint32_t>(std::stoul(arguments[2]));
    RandomPlayer player(seed, count > 3 ? arguments[3] : "");
    try {
        player.play(std::stod(arguments[1]));
        fmt::print("{}\n", player.summary());
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "seed {}, after {}, the last on {}: {}\n", seed, player.summary(), player.lastTouched(),
                   error.what());
        player.shoot(fmt::format("random_player_{}.png", seed));
        return 1;
    }
}
