#include "brisnel/DrivenGame.h"
#include "brisnel/Program.h"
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

#include <random>

using namespace brisnel;

namespace {

/// The answers to half of the runs are so late that the next player may be there already.
Options gameOn(int port, unsigned seed) {
    Options options = drivenGame(port);
    options.profile = platform::Device::Profile::android;
    if (seed % 2 == 0) {
        options.lateness = seed;
        options.longestDelay = 5000;
    }
    return options;
}

class AccountChanger {
public:
    AccountChanger(int port, int pipe, unsigned seed)
        : _pipe(pipe), _random(seed), _program(gameOn(port, seed)), _driver(_program) {
        _program.bus()->on<LobbyEntered>([this] { enterLobby(); });
        // That may have come while the program was made.
        const platform::Shared<sorbel::ScreenNavigationContext> screens;
        if (screens->hasScreen() && screens->getCurrentScreenKey() == screens->getHome())
            enterLobby();
    }

    void play() {
        while (true) {
            passTime(upTo(200));
            if (!_isInLobby)
                continue;
            if (upTo(4) == 0)
                changeAccount();
            else
                win(1 + upTo(1'000'000));
        }
    }

    /// From 0 on, without the end.
    int upTo(int end) { return std::uniform_int_distribution(0, end - 1)(_random); }

private:
    /// Here the player sees what there is.
    void enterLobby() {
        _isInLobby = true;
        report(AccountReport::Kind::loaded, coins());
    }

    void win(std::int64_t coins) {
        report(AccountReport::Kind::winning, coins);
        _changes->record(proto::AwardUserChange{.awards = {proto::coins(coins)}});
        report(AccountReport::Kind::won, coins);
    }

    void changeAccount() {
        _isInLobby = false;
        if (_logins->isEndpointLoggedIn(LoginEndpointType::GOOGLE)) {
            _program.bus()->tell(StartLogout{LoginEndpointType::GOOGLE});
            return;
        }
        _program.bus()->tell(StartLogin{LoginEndpointType::GOOGLE});
        const std::string person = std::string("tap gamesPlayer") + accountOwner;
        // Who changes his mind stays in the lobby.
        const bool isSure = upTo(5) > 0;
        for (const std::string& command : {person, std::string(isSure ? "tap btnNo" : "tap btnYes")}) {
            _driver.execute(command);
            passTime(upTo(50));
        }
        _isInLobby = !isSure;
    }

    void passTime(double ms) {
        _program.loop().advance(ms);
        if (auto* alert = platform::NativeAlert::visible())
            alert->press();
    }

    std::int64_t coins() const { return static_cast<std::int64_t>(_wallet->coins()); }

    void report(AccountReport::Kind kind, std::int64_t coins) {
        AccountReport report{.kind = kind, .coins = coins};
        _player->id.copy(report.account, sizeof report.account - 1);
        tell(_pipe, report);
    }

    int _pipe;
    std::mt19937 _random;
    Program _program;
    Driver _driver;
    bool _isInLobby = false;
    platform::Shared<LoginModel> _logins;
    platform::Shared<PlayerStatsModel> _player;
    platform::Shared<BasePlayerModel> _wallet;
    platform::Shared<SaveDeltaHelper> _changes;
};

} // namespace

void changeAccountsUntilKilled(const std::filesystem::path& device, int port, int pipe, unsigned seed) {
    platform::files::setStorageDirectory(device);
    AccountChanger player(port, pipe, seed);
    if (player.upTo(3) > 0)
        dieAtFileOperation(1 + player.upTo(200));
    player.play();
}
