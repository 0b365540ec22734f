#include "brisnel/DrivenGame.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "brisnel/progression/LevelUpDialogView.h"
#include "brisnel/progression/LevelUpNewSlotDialogView.h"
#include "platform/TemporaryStorage.h"
#include "play/Session.h"
#include "server/Server.h"
#include "sorbel/game/MainVitrelSprite.h"

#include <fmt/format.h>

#include <cctype>
#include <filesystem>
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
    Evening(std::uint32_t seed, std::string pictures) : _random(seed), _pictures(std::move(pictures)) {
        RandomNumberGeneratorUtil::generator().setSeed(0, seed);
        _game.onFrame = [this] { watchDialogs(); };
        _game.enterMachine(_game.catalogue->config()->suites[0].slots[0].id);
    }

    void playUpTo(std::uint32_t level) {
        // The last dialogs wait until the win is celebrated that has brought the level.
        int patience = 100;
        const auto isOwedDialogs = [&] { return _dialogs.size() < dialogsUpTo(reached()).size(); };
        while (reached() < level || _game.views->dialogManager().numDialogs() > 0 ||
               (isOwedDialogs() && --patience > 0)) {
            touchSomething();
            constexpr double reactionMs = 400;
            _game.advance(reactionMs);
        }
        expectDialogsUpTo(reached());
        _game.expectServerToAgree();
        fmt::print("{} spins, {:.1f} s each\n", _game.numSpins, Clock::current().sinceStart() / 1000 / _game.numSpins);
    }

private:
    std::uint32_t reached() const { return _game.stats->xp()->level(); }

    // ---- What the player does

    /// Onwards where it goes on; what else there is on the screen has to do with a bonus game.
    void touchSomething() {
        const double barHeight = _game.program.stage()->stageHeight() / 7;
        const std::vector<Target> targets = _game.targets();
        for (const char* name : {"btnPlay", "btnClose", _hasNewBet ? "btnMaxBet" : "btn_spin"})
            if (const auto found = std::ranges::find(targets, name, &Target::name); found != targets.end()) {
                // A new level may bring a higher bet.
                _hasNewBet = found->name == "btnClose" || (_hasNewBet && found->name != "btnMaxBet");
                return _game.touch(found->pixel);
            }
        std::vector<Point> others;
        for (const Target& target : targets)
            if (target.pixel.y > barHeight && !std::ranges::count(_machineButtons, target.name))
                others.push_back(target.pixel);
        if (!others.empty())
            _game.touch(others[_random() % others.size()]);
    }

    // ---- What has to hold

    static std::string levelDialog(std::uint32_t level) { return "level " + std::to_string(level); }

    void watchDialogs() {
        const std::shared_ptr<UIDialogView> front = _game.views->dialogManager().frontMostDialog();
        if (front == _front)
            return;
        _front = front;
        std::string name;
        if (dynamic_cast<const LevelUpDialogView*>(front.get()))
            name = levelDialog(reached());
        else if (const auto* const newSlot = dynamic_cast<const LevelUpNewSlotDialogView*>(front.get()))
            name = newSlot->slotId();
        else
            return;
        _dialogs.push_back(name);
        fmt::print("{:6.1f} min  {:<9} {:>9.0f} coins\n", Clock::current().sinceStart() / 60'000, name,
                   _game.wallet->coins() / proto::coin);
        look(name);
    }

    /// Lets the dialog unfold.
    void look(const std::string& name) {
        constexpr double unfoldMs = 3000;
        _game.advance(unfoldMs);
        if (!_pictures.empty())
            _game.savePicture(_pictures + "/" + name + ".png");
        const auto dialogs = Shared<MainVitrelSprite>()->rootView()->getChildViewsByClass<UIDialogView>();
        if (std::ranges::count_if(dialogs, [](const auto& dialog) { return dialog->element()->isVisible(); }) != 1)
            throw std::runtime_error("Something else is shown with " + name);
    }

    std::vector<std::string> dialogsUpTo(std::uint32_t reached) const {
        std::vector<std::string> expected;
        for (std::uint32_t level = 2; level <= reached; ++level) {
            expected.push_back(levelDialog(level));
            for (const proto::SuiteConfig& suite : _game.catalogue->config()->suites)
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

    static constexpr std::array _machineButtons{"btnPaytables", "btnMaxBet", "btnIncreaseBet", "btnDecreaseBet",
                                                "btn_stop"};
    std::mt19937 _random;
    const std::string _pictures;
    const TemporaryStorage _storage;
    server::Server _server{PACKED_CONTENT "/downloads", _storage / "server.db"};
    Session _game{drivenGame(_server.start())};

    bool _hasNewBet = false;
    std::shared_ptr<UIDialogView> _front;
    /// Those that tell of levels and machines, in their order.
    std::vector<std::string> _dialogs;
};

} // namespace

int main(int count, char** arguments) {
    if (count < 2 || count > 4 || !std::isdigit(arguments[1][0])) {
        fmt::print(stderr, "usage: evening LEVEL [SEED] [FOLDER FOR PICTURES]\n");
        return 2;
    }
    try {
        if (count > 3)
            std::filesystem::create_directories(arguments[3]);
        const auto seed = static_cast<std::uint32_t>(count > 2 ? std::stoul(arguments[2]) : 1);
        Evening(seed, count > 3 ? arguments[3] : "").playUpTo(static_cast<std::uint32_t>(std::stoul(arguments[1])));
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
