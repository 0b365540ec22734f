#include "brisnel/DrivenGame.h"
#include "brisnel/Program.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "brisnel/common/rest/RestEvents.h"
#include "brisnel/common/rest/RestServiceCommandEvent.h"
#include "brisnel/progression/LevelUpDialogView.h"
#include "brisnel/progression/LevelUpNewSlotDialogView.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "brisnel/slots/spin/SpinCommands.h"
#include "platform/TemporaryStorage.h"
#include "platform/display/SimulatedInput.h"
#include "play/Targets.h"
#include "server/Server.h"
#include "sorbel/game/GameEvents.h"
#include "sorbel/game/MainVitrelSprite.h"
#include "sorbel/game/ScreenNavigationContext.h"

#include <fmt/format.h>

#include <random>

// Plays an evening in stepped time, as one who likes the game: from the first start up to a level, on the newest
// machine, through whatever its spins lead to.
//
// Each new level has to have its dialog, followed by that of the machine that it unlocks, and none may lie over
// another. At the end, the server has to know the same of the player as the game.

using namespace brisnel;
using namespace platform;
using namespace sorbel;

namespace {

class Evening {
public:
    /// Saves a picture of each dialog in the folder, if there is one.
    Evening(std::uint32_t seed, std::string pictures)
        : _random(seed), _pictures(std::move(pictures)), _program(drivenGame(_server.start())) {
        EventDispatcher& bus = *_program.bus();
        bus.addEventListener(GameEvents::UNCAUGHT_ERROR,
                             [this](const IDataEvent& event) { _error = event.get("message").text(); });
        bus.addEventListener(SpinChange::TYPE, [this] { ++_numSpins; });
        wait([this] { return _screens->hasScreen() && !_screens->getCurrentScreenKey().empty(); }, "the first screen");
        RandomNumberGeneratorUtil::generator().setSeed(0, seed);
        // The highest bet is chosen on the way from the lobby.
        _screens->goToScreen({"", "from_lobby_to_base_mode", _catalogue->config()->suites[0].slots[0].id});
    }

    void playUpTo(std::uint32_t level) {
        // The last dialogs wait until the win is celebrated that has brought the level.
        int patience = 100;
        const auto isOwedDialogs = [&] { return _dialogs.size() < dialogsUpTo(_stats->xp()->level()).size(); };
        while (_stats->xp()->level() < level || _views->dialogManager().numDialogs() > 0 ||
               (isOwedDialogs() && --patience > 0)) {
            touchSomething();
            constexpr double reactionMs = 400;
            advance(reactionMs);
        }
        expectDialogsUpTo(_stats->xp()->level());
        expectServerToAgree();
        fmt::print("{} spins, {:.1f} s each\n", _numSpins, Clock::current().sinceStart() / 1000 / _numSpins);
    }

private:
    // ---- What the player does

    /// Onwards where it goes on; what else there is on the screen has to do with a bonus game.
    void touchSomething() {
        constexpr double barHeight = 90;
        const std::vector<Target> targets = findTargets(*_program.stage());
        for (const char* name : {"btnPlay", "btnClose", _hasNewBet ? "btnMaxBet" : "btn_spin"})
            if (const auto found = std::ranges::find(targets, name, &Target::name); found != targets.end()) {
                // A new level may bring a higher bet.
                _hasNewBet = found->name == "btnClose" || (_hasNewBet && found->name != "btnMaxBet");
                return touch(found->pixel);
            }
        std::vector<Point> others;
        for (const Target& target : targets)
            if (target.pixel.y > barHeight && !std::ranges::count(_machineButtons, target.name))
                others.push_back(target.pixel);
        if (!others.empty())
            touch(others[_random() % others.size()]);
    }

    void touch(Point pixel) {
        constexpr double pressMs = 80;
        simulated::mouse(TouchPhase::began, pixel);
        advance(pressMs);
        simulated::mouse(TouchPhase::ended, pixel);
    }

    void advance(double ms) {
        constexpr double frame = 1000.0 / 60;
        for (double passed = 0; passed < ms; passed += frame) {
            _program.loop().advance(frame);
            if (!_error.empty())
                throw std::runtime_error(_error);
            watchDialogs();
        }
    }

    void wait(const std::function<bool()>& isDone, const std::string& what) {
        constexpr double longestMs = 60'000;
        if (!_program.loop().runUntil(isDone, longestMs))
            throw std::runtime_error(what + " doesn't come");
    }

    // ---- What has to hold

    static std::string levelDialog(std::uint32_t level) { return "level " + std::to_string(level); }

    void watchDialogs() {
        const std::shared_ptr<UIDialogView> front = _views->dialogManager().frontMostDialog();
        if (front == _front)
            return;
        _front = front;
        std::string name;
        if (dynamic_cast<const LevelUpDialogView*>(front.get()))
            name = levelDialog(_stats->xp()->level());
        else if (const auto* const newSlot = dynamic_cast<const LevelUpNewSlotDialogView*>(front.get()))
            name = newSlot->slotId();
        else
            return;
        _dialogs.push_back(name);
        fmt::print("{:6.1f} min  {:<9} {:>9.0f} coins\n", Clock::current().sinceStart() / 60'000, name,
                   _wallet->coins() / 100);
        look(name);
    }

    /// Lets the dialog unfold.
    void look(const std::string& name) {
        constexpr double unfoldMs = 3000;
        advance(unfoldMs);
        if (!_pictures.empty())
            _program.stage()->picture()->save(_pictures + "/" + name + ".png");
        const auto dialogs = Shared<MainVitrelSprite>()->rootView()->getChildViewsByClass<UIDialogView>();
        if (std::ranges::count_if(dialogs, [](const auto& dialog) { return dialog->element()->isVisible(); }) != 1)
            throw std::runtime_error("Something else is shown with " + name);
    }

    std::vector<std::string> dialogsUpTo(std::uint32_t reached) const {
        std::vector<std::string> expected;
        for (std::uint32_t level = 2; level <= reached; ++level) {
            expected.push_back(levelDialog(level));
            for (const proto::SuiteConfig& suite : _catalogue->config()->suites)
                for (const proto::SlotConfig& slot : suite.slots)
                    if (slot.unlockLevel == level)
                        expected.push_back(slot.id);
        }
        return expected;
    }
    void expectDialogsUpTo(std::uint32_t reached) const {
        const std::vector<std::string> expected = dialogsUpTo(reached);
        if (_dialogs != expected)
            throw std::runtime_error(fmt::format("There should have been {}", fmt::join(expected, ", ")));
    }

    void expectServerToAgree() {
        const double coins = _wallet->coins(), points = _stats->xp()->points();
        const std::uint32_t level = _stats->xp()->level();
        _screens->goToScreen({"", "", _screens->getHome()});
        wait([this] { return _screens->getCurrentScreenKey() == _screens->getHome(); }, "home");
        Shared<SaveDeltaHelper>()->flush();
        constexpr double msForSaves = 60'000;
        advance(msForSaves);
        request(RestServiceCommandEvent::GET_PLAYER, RestEvents::GET_PLAYER_SUCCESS);
        request(RestServiceCommandEvent::GET_PLAYER_STATS, RestEvents::GET_PLAYER_STATS_SUCCESS);
        if (_wallet->coins() != coins || _stats->xp()->level() != level || _stats->xp()->points() != points)
            throw std::runtime_error(
                fmt::format("The game has {} coins and {} points on level {}, and the server {}, {} and {}", coins,
                            points, level, _wallet->coins(), _stats->xp()->points(), _stats->xp()->level()));
    }

    void request(const char* type, const char* success) {
        bool hasAnswered = false;
        _program.bus()->addOnce(success, [&] { hasAnswered = true; });
        _program.bus()->dispatchEvent(RestServiceCommandEvent(type));
        wait([&] { return hasAnswered; }, success);
    }

    static constexpr std::array _machineButtons{"btnPaytables", "btnMaxBet", "btnIncreaseBet", "btnDecreaseBet",
                                                "btn_stop"};
    std::mt19937 _random;
    const std::string _pictures;
    const TemporaryStorage _storage;
    server::Server _server{PACKED_CONTENT "/downloads", _storage / "server.db"};
    Program _program;
    // Shared objects of the game.
    const Shared<ScreenNavigationContext> _screens;
    const Shared<MainViewManager> _views;
    const Shared<BrisnelConfigModel> _catalogue;
    const Shared<PlayerStatsModel> _stats;
    const Shared<BasePlayerModel> _wallet;

    std::string _error;
    int _numSpins = 0;
    bool _hasNewBet = false;
    std::shared_ptr<UIDialogView> _front;
    /// Those that tell of levels and machines, in their order.
    std::vector<std::string> _dialogs;
};

} // namespace

int main(int count, char** arguments) {
    if (count < 2 || count > 4) {
        fmt::print(stderr, "usage: evening LEVEL [SEED] [FOLDER FOR PICTURES]\n");
        return 2;
    }
    try {
        const auto seed = static_cast<std::uint32_t>(count > 2 ? std::stoul(arguments[2]) : 1);
        Evening(seed, count > 3 ? arguments[3] : "").playUpTo(static_cast<std::uint32_t>(std::stoul(arguments[1])));
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
