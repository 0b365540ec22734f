/*
 * Plays the whole game at random, winning coins and moving between accounts, until the process is
 * killed. Time passes in short steps; after each one the player either answers the sheets and
 * dialogs in the way or, in a free lobby, wins coins or asks for another account. Reports go
 * through the pipe before and after a win and before a change of accounts, so that the reader
 * knows what may have happened when the process died. All choices come from one seeded generator,
 * and some arrange a death at a coming file operation.
 */
#include "brisnel/DrivenGame.h"
#include "brisnel/Program.h"
#include "brisnel/account/AccountSwitch.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/driver/Driver.h"
#include "brisnel/login/LoginEvents.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "kills/Accounts.h"
#include "kills/Death.h"
#include "kills/Report.h"
#include "platform/extension/NativeAlert.h"
#include "proto/SaveChange.h"
#include "sorbel/game/ScreenNavigationContext.h"

#include <fmt/format.h>
#include <httplib.h>

#include <array>
#include <random>

using namespace brisnel;

namespace {

/// The answers to half of the runs are so late that the next player may be there already.
Options gameOn(int port, unsigned seed) {
    Options options = drivenGame(port);
    options.profile = platform::Device::Profile::android;
    // Odd seeds keep the options of drivenGame() as they are. The seed also sets the lateness.
    if (seed % 2 == 0) {
        options.lateness = seed;
        options.longestDelay = 5000;
    }
    return options;
}

class AccountChanger {
public:
    AccountChanger(int port, int pipe, unsigned seed)
        : _pipe(pipe), _random(seed), _port(port), _program(gameOn(port, seed)), _driver(_program) {
        // The game may end while it does so.
        constexpr int beforeTheGame = 100;
        // The report must be in the pipe before the game's own listeners touch files, hence the
        // priority. No coins are known at this point, so 0 is sent.
        for (const char* const choice : {ReplaceAccount::TYPE, StartLogout::TYPE, LeaveLinkedGame::TYPE})
            _program.bus()->addEventListener(
                choice, [this] { report(AccountReport::Kind::choosing, 0); }, beforeTheGame);
        _program.bus()->on<LobbyEntered>([this] { report(AccountReport::Kind::loaded, coins()); });
        // That may have come while the program was made.
        if (isInLobby())
            report(AccountReport::Kind::loaded, coins());
    }

    // Doesn't return; only the end of the process stops it. Each round advances by 0 to 199 ms,
    // and a free lobby leads to a change of accounts in one of two rounds, otherwise to a win of 1
    // to 1,000,000 coins.
    void play() {
        while (true) {
            passTime(upTo(200));
            if (!isInLobby() || hasDialogs())
                answerNetworks();
            else if (upTo(2) == 0)
                changeAccount();
            else
                win(1 + upTo(1'000'000));
        }
    }

    /// From 0 on, without the end.
    int upTo(int end) { return std::uniform_int_distribution(0, end - 1)(_random); }

private:
    bool isInLobby() const {
        // While screens change, the current key alone wouldn't tell that the lobby can be used.
        return _views->currentScreenView() && !_screens->isChangingScreen() &&
               _screens->getCurrentScreenKey() == _screens->getHome();
    }
    bool hasDialogs() const {
        return _views->dialogManager().numDialogs() > 0 || _views->errorDialogManager().numDialogs() > 0;
    }

    void win(std::int64_t coins) {
        // Reported on both sides of the record. If the process dies in between, the reader has
        // only the first report and must accept the wallet with or without these coins.
        report(AccountReport::Kind::winning, coins);
        _changes->record(proto::AwardUserChange{.awards = {proto::coins(coins)}});
        report(AccountReport::Kind::won, coins);
    }

    void changeAccount() {
        // Half of the changes are the last thing that the game does.
        if (upTo(2) == 0)
            dieAtFileOperation(1 + upTo(100));
        if (upTo(2) == 0)
            disturbNetworks();
        // Whoever is signed in at a network is signed out, Google first, and nothing else happens
        // in this call. A sign-in is only asked for when neither has a session.
        for (const LoginEndpointType type : {LoginEndpointType::GOOGLE, LoginEndpointType::FACEBOOK})
            if (_logins->isEndpointLoggedIn(type))
                return _program.bus()->tell(StartLogout{type});
        _program.bus()->tell(StartLogin{upTo(2) == 0 ? LoginEndpointType::GOOGLE : LoginEndpointType::FACEBOOK});
    }

    void disturbNetworks() {
        constexpr std::array courses{"facebook fails",   "facebook never", "facebook late 20000", "facebook expires",
                                     "facebook forgets", "games fails",    "games never",         "games late 20000"};
        // One of the eight courses for the simulated networks, such as "games late 20000".
        _driver.execute(courses[upTo(courses.size())]);
        // Independently of that course, the server is told to refuse one network's sign-in one to
        // three times, as in "orx_oauth_google status=401 times=2". The result is ignored, so a
        // server that is down just refuses nothing.
        const char* const network = upTo(2) == 0 ? "google" : "facebook";
        httplib::Client("127.0.0.1", _port)
            .Post("/fail", fmt::format("orx_oauth_{} status=401 times={}", network, 1 + upTo(3)), "text/plain");
    }

    /// On the sheets of the networks, and in the dialogs that follow. Now and then the player changes his mind, or it
    /// is somebody else.
    void answerNetworks() {
        constexpr std::array sure{"gamesPlayerKim", "facebookChoice0", "btnNo"};
        constexpr std::array unsure{"gamesClose", "facebookCancel", "btnYes"};
        constexpr std::array another{"gamesPlayerRobin", "facebookChoice1", "btnNo"};
        // 0 picks the other player, 1 and 2 the change of mind, and 3 to 9 the usual answers: one,
        // two and seven in ten.
        const int mood = upTo(10);
        for (const char* const button : mood == 0 ? another : mood < 3 ? unsure : sure)
            _driver.execute(std::string("! tap ") + button);
        for (const char* const button : {"btnError", "btnContinue", "btnClose"})
            _driver.execute(std::string("! tap ") + button);
    }

    void passTime(double ms) {
        _program.loop().advance(ms);
        auto* const alert = platform::NativeAlert::visible();
        // One in four alerts that offer a second button gets that one. The rest are confirmed,
        // since an open alert could hold up the game.
        if (alert && !alert->otherButton().empty() && upTo(4) == 0)
            alert->pressOther();
        else if (alert)
            alert->press();
    }

    std::int64_t coins() const { return static_cast<std::int64_t>(_wallet->coins()); }

    void report(AccountReport::Kind kind, std::int64_t coins) {
        AccountReport report{.kind = kind, .coins = coins};
        // At most 63 characters are copied. The array starts as zeros and copy() adds no
        // terminator, so the last byte ends the text.
        _player->id.copy(report.account, sizeof report.account - 1);
        tell(_pipe, report);
    }

    int _pipe;
    std::mt19937 _random;
    int _port;
    Program _program;
    Driver _driver;
    // Declared after _program, so these are made once the game exists and are released before it.
    const platform::Shared<sorbel::MainViewManager> _views;
    const platform::Shared<sorbel::ScreenNavigationContext> _screens;
    const platform::Shared<LoginModel> _logins;
    const platform::Shared<PlayerStatsModel> _player;
    const platform::Shared<BasePlayerModel> _wallet;
    const platform::Shared<SaveDeltaHelper> _changes;
};

/// As in the settings of the device, while the game doesn't run.
void signInSomebodyElse(const std::filesystem::path& device, bool isAtGoogle) {
    platform::files::write(device / (isAtGoogle ? "simulated-games" : "simulated-facebook") / "signed-in",
                           isAtGoogle ? otherPlayer : otherPlayerAtFacebook);
}

} // namespace

void changeAccountsUntilKilled(const std::filesystem::path& device, int port, int pipe, unsigned seed) {
    // Must come before the game is made, which reads its files from there.
    platform::files::setStorageDirectory(device);
    // Seed 10 changes the Google player, seed 5 the one at Facebook, and seed 7 neither.
    if (seed % 5 == 0)
        signInSomebodyElse(device, seed % 10 == 0);
    AccountChanger player(port, pipe, seed);
    player.play();
}
