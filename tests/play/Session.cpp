/*
 * Plays the game the way a hand would: simulated touches and keys go in, the program's loop is
 * stepped, and the result is read from the screens, dialogs and the player's models. Time passes
 * in two ways: advance() runs frame by frame and throws what the bus has reported as an error,
 * while wait() runs until a condition holds and declines what the device asks meanwhile. The
 * listeners set up in the constructor feed _error, numSpins and _numLoads. goHome() and goTo()
 * wait for a screen first, and expectServerToAgree() builds on goHome(), takeAccount(), saveAll()
 * and a fresh load of the player.
 */
#include "play/Session.h"

#include "brisnel/common/SaveService.h"
#include "brisnel/common/TermOfServiceAcceptanceSetting.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/auth/CheckSessionCommand.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/init/PlayerLoader.h"
#include "brisnel/slots/spin/SpinCommands.h"
#include "platform/ads/AdNetwork.h"
#include "platform/billing/Billing.h"
#include "platform/display/Container.h"
#include "platform/display/SimulatedInput.h"
#include "platform/extension/NativeAlert.h"
#include "platform/facebook/Facebook.h"
#include "platform/googlegames/GoogleGames.h"
#include "sorbel/core/ServerTime.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/game/GameEvents.h"

#include <fmt/format.h>

#include <array>
#include <cmath>

using namespace brisnel;
using namespace platform;
using namespace sorbel;

namespace {

/// Nobody else is there to answer what the device asks.
void declineAll() {
    if (NativeAlert* const alert = NativeAlert::visible()) {
        // Who wants to sign in again, and doesn't, is asked again.
        if (alert->title() == sorbel::TextLocalizer::current()->getText("login_missing_title"))
            alert->pressOther();
        else
            alert->press();
    }
    if (AdNetwork* const advertisements = AdNetwork::current())
        advertisements->closePage();
    if (GoogleGames* const games = GoogleGames::shown())
        games->close();
    // Facebook can be there without asking anything, so only an open sheet is cancelled.
    if (Facebook* const facebook = Facebook::current(); facebook && facebook->sheet())
        facebook->cancel();
    if (Billing* const store = Billing::asking())
        store->cancel();
}

} // namespace

// The remainder picks the device: seed 6 gives 6 % 4 = 2, which is ios. Another order or length of
// the list gives known seeds other devices.
Device::Profile deviceOf(std::uint32_t seed) {
    using enum Device::Profile;
    constexpr std::array devices{desktop, android, ios, amazon};
    return devices[seed % devices.size()];
}

void beGrownUp() {
    Shared<TermOfServiceAcceptanceSetting>()->setValue("true");
    const Shared<PlayerStatsModel> player;
    // Set again on each load, as a player who is loaded later brings data of his own.
    player->onEachLoad([player = player.get()] { player->ageCheck = proto::AgeCheck{.age = 30, .timestamp = 0}; });
}

Session::Session(const Options& options, const std::function<void(platform::Bus&)>& listen) : program(options) {
    // Before waitForScreen() runs the loop, so that the listeners also hear how the first player
    // and screen come.
    listen(*program.bus());
    // Only kept here; advance() throws it after the frame, outside the bus.
    program.bus()->on([this](const UncaughtErrorReported& error) { _error = error.message; });
    program.bus()->on<SpinChange>([this] { ++numSpins; });
    program.bus()->on<PlayerLoaded>([this] { ++_numLoads; });
    waitForScreen();
}

// The key is checked as well, since other methods compare it or look it up.
bool Session::hasScreen() const {
    return screens->hasScreen() && !screens->getCurrentScreenKey().empty();
}

void Session::waitForScreen() {
    wait([this] { return hasScreen(); }, "a screen");
}

void Session::touch(Point pixel, double ms) {
    simulated::mouse(TouchPhase::began, pixel);
    advance(ms);
    simulated::mouse(TouchPhase::ended, pixel);
}

// Each 30 ms take two frames, so both taps and the pause between them last six frames, or 100 ms.
void Session::touchTwice(Point pixel) {
    constexpr double shortMs = 30;
    touch(pixel, shortMs);
    advance(shortMs);
    touch(pixel, shortMs);
}

// Ten moves with a frame after each. From x = 100 to x = 200 they go to 110, 120 and so on, and
// the last lies exactly on the target before the finger is lifted.
void Session::drag(Point from, Point to) {
    constexpr int steps = 10;
    simulated::mouse(TouchPhase::began, from);
    for (int done = 1; done <= steps; ++done) {
        const double share = static_cast<double>(done) / steps;
        simulated::mouse(TouchPhase::moved, {std::lerp(from.x, to.x, share), std::lerp(from.y, to.y, share)});
        advance(1);
    }
    simulated::mouse(TouchPhase::ended, to);
}

// The thumb stays down until this is called with false, while touch() and drag() go on as the
// mouse.
void Session::setThumb(bool isResting) const {
    const NativeStage& stage = *program.stage();
    constexpr int thumb = 1;
    constexpr double edge = 4;
    simulated::finger(stage, thumb, isResting ? TouchPhase::began : TouchPhase::ended, {edge, stage.stageHeight() / 2});
}

// Goes in whole frames and rounds up: 80 ms take five frames, or 83.3 ms, and 1 ms takes one.
void Session::advance(double ms) {
    constexpr double frame = 1000.0 / 60;
    for (double passed = 0; passed < ms && !program.loop().isStopped(); passed += frame) {
        program.loop().advance(frame);
        if (!_error.empty())
            throw std::runtime_error(_error);
        onFrame();
    }
}

// The text in what begins the error message, as in "a screen doesn't come".
void Session::wait(const std::function<bool()>& isDone, const std::string& what) {
    // After five bad minutes of the server, several requests in a row may have to be repeated, each after 15 seconds.
    constexpr double longestMs = 420'000;
    const auto look = [&] {
        declineAll();
        return isDone();
    };
    if (!program.loop().runUntil(look, longestMs))
        throw std::runtime_error(what + " doesn't come");
}

/// Also where something waits for the player on the way to a bonus game, such as two dice. Who is at home stays there.
void Session::goHome() {
    waitForScreen();
    if (screens->isAway())
        screens->giveUp();
    wait([this] { return screens->getCurrentScreenKey() == screens->getHome(); }, "the lobby");
}

void Session::goTo(const std::string& screen) {
    waitForScreen();
    screens->goToScreen({"", "", screen});
    wait([&] { return screens->getCurrentScreenKey() == screen; }, screen);
}

void Session::closeDialogs() {
    constexpr double quietMs = 3000;
    constexpr int most = 60;
    const auto numErrors = [this] { return views->errorDialogManager().numDialogs(); };
    // Some lie over everything, and others below the bar.
    const auto front = [&]() -> UIDialogViewManager* {
        // The manager for the whole game comes first, as its dialogs lie on top. The screen's own
        // may be null.
        for (UIDialogViewManager* const dialogs : {&views->dialogManager(), views->currentScreenDialogManager()})
            if (dialogs && dialogs->numDialogs() > 0)
                return dialogs;
        return nullptr;
    };
    const auto isOpen = [&] {
        declineAll();
        return numErrors() > 0 || front();
    };
    // The first round runs even when nothing is open, so that a dialog about to come has 3 seconds
    // to do so. Each closed dialog gives the next one the same time. One still open after 60
    // rounds, or 180 seconds, is an error.
    for (int count = 0; count == 0 || isOpen(); ++count) {
        if (count == most)
            throw std::runtime_error("a dialog can't be closed");
        // What covers everything ends only as a player can end it.
        if (numErrors() > 0)
            simulated::key(KeyEvent::back);
        else if (isOpen())
            front()->closeDialogInFront();
        advance(quietMs);
    }
}

/// As from the lobby, where the highest bet is chosen on the way.
void Session::enterMachine(const std::string& slotId) {
    // Only asks for the machine and doesn't wait; the caller looks at isAtMachine() while time
    // passes.
    if (hasScreen())
        screens->goToScreen({"", "from_lobby_to_base_mode", slotId});
}

bool Session::isAtMachine() const {
    const std::string& screen = screens->getCurrentScreenKey();
    return catalogue->getSlotConfigById(screen) || !catalogue->getParentSlotIdForBonusMode(screen).empty();
}

std::vector<std::string> Session::machines() const {
    std::vector<std::string> all;
    for (const std::string& suite : catalogue->suiteIds())
        std::ranges::copy(catalogue->getSlotIdsInSuite(suite), std::back_inserter(all));
    return all;
}

void Session::expectServerToAgree() {
    goHome();
    Shared<CommandMap>()->execute<CheckSessionCommand>();
    // What the player is still to get in the lobby has come by then.
    constexpr double msForGifts = 60'000;
    advance(msForGifts);
    takeAccount();
    saveAll();
    // Copied after the save and before the load, which changes the models that both are read from.
    const std::string player = stats->id;
    const std::string known = summary();
    waitForPlayer([] { Shared<PlayerLoader>()->load(); });
    // Who is asked to sign in anew, and doesn't, goes on with another account.
    if (stats->id != player)
        return expectServerToAgree();
    if (summary() != known)
        throw std::runtime_error(fmt::format("The game has {}, and the server {}", known, summary()));
}

// Built from the innermost node outwards, so the outermost name comes first: a node b in a gives
// "a/b/". Empty when nothing lies there.
std::string Session::receiver() const {
    const NativeStage& stage = *program.stage();
    const Point middle{stage.stageWidth() / 2, stage.stageHeight() / 2};
    std::string path;
    for (const Node* node = stage.nodeAt(middle); node; node = node->parent())
        path = node->name() + "/" + path;
    return path;
}

void Session::saveAll() {
    using Sync = SaveService::Sync;
    // Starts as notSent, so that the first look sends the save. While it is empty, an answer is
    // awaited.
    std::optional<Sync> result = Sync::notSent;
    const auto isSaved = [&] {
        // Without a session nothing is sent, and whoever asked has to ask again.
        if (result == Sync::notSent) {
            // Before the call, so that an answer that comes at once isn't wiped out.
            result.reset();
            Shared<SaveService>()->syncSaveToServer([&](Sync answer) { result = answer; });
        }
        return result == Sync::sent;
    };
    wait(isSaved, "the end of the save");
}

void Session::takeAccount() {
    const Shared<AuthService> session;
    if (session->state() != AuthStates::PLAYED_ELSEWHERE)
        return;
    waitForPlayer([&] { session->playHere(); });
}

void Session::waitForPlayer(const std::function<void()>& load) {
    // Noted before load() is called, so that a player who comes at once counts, and one from
    // earlier doesn't.
    const int before = _numLoads;
    load();
    wait([&] { return _numLoads > before; }, "the player");
}

std::string Session::summary() const {
    return fmt::format("{:.0f} coins, {:.0f} diamonds and {} points on level {}", wallet->coins(), wallet->diamonds(),
                       stats->xp()->points(), stats->xp()->level());
}
