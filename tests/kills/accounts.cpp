#include "kills/Accounts.h"

#include "brisnel/DrivenGame.h"
#include "brisnel/login/LoginEvents.h"
#include "kills/Arena.h"
#include "play/Restart.h"

#include <map>

// A player goes from the device's own account to another one and back, while game and server are killed again and
// again, and the networks refuse, forget and fall silent, or have somebody else signed in. After each start, and after
// each change, there must be the account that the player has chosen last, with all that was won in it, and with nothing
// of the other. In the end nobody is killed any more, but answers take seconds. Whoever comes meanwhile must see all
// that there is after a restart, and nothing else.

namespace {

class AccountKillTest : public Arena {
public:
    explicit AccountKillTest(unsigned seed) : Arena(seed, newYear2026, 0) {
        server::Server server(PACKED_CONTENT "/downloads", folder() / "server.db");
        server.use([&](server::State& state) {
            addGame(state, accountOwner, accountOwnerAtFacebook);
            addGame(state, otherPlayer, otherPlayerAtFacebook);
        });
    }

    /// Throws when an account has lost anything, got anything of the other, or comes unasked.
    void run(int mostChanges) {
        constexpr int longestLifeMs = 5000;
        while (_changes < mostChanges)
            runClient<AccountReport>(
                [this](int pipe, unsigned seed) { changeAccountsUntilKilled(folder(), port(), pipe, seed); },
                [this](const AccountReport& report) { take(report); }, longestLifeMs);
        fmt::print("{} kills, {} loads and {} changes of {} accounts\n", kills(), _loads, _changes, _coins.size());
        constexpr int changesPerComparison = 25;
        playOn(mostChanges / changesPerComparison);
    }

private:
    void addGame(server::State& state, const char* atGoogle, const char* atFacebook) {
        const std::string account = state.accounts.signIn(server::Accounts::External{"google", atGoogle}).account;
        state.accounts.link(account, {"facebook", atFacebook});
        state.players.change(account, [](server::Player& player) { player.coins = 1; });
        _coins[account] = 1;
    }

    void take(const AccountReport& report) {
        if (report.kind == AccountReport::Kind::loaded)
            return check(report);
        if (report.kind == AccountReport::Kind::choosing) {
            _isChoosing = true;
            return;
        }
        // Nobody knows whether what the player was winning when the game was killed was saved.
        if (report.kind == AccountReport::Kind::winning)
            _begun[report.account] = report.coins;
        else
            _coins[report.account] += std::exchange(_begun[report.account], 0);
    }

    void check(const AccountReport& report) {
        constexpr std::size_t deviceAndOthers = 3;
        ++_loads;
        const auto [known, isNew] = _coins.try_emplace(report.account, report.coins);
        const std::int64_t begun = std::exchange(_begun[report.account], 0);
        if (report.coins == known->second + begun)
            known->second = report.coins;
        if (report.coins != known->second)
            throw std::runtime_error(fmt::format("the account {} has {} coins, and not {} or {}", report.account,
                                                 report.coins, known->second, known->second + begun));
        if (_coins.size() > deviceAndOthers)
            throw std::runtime_error("there is an account too many");
        const bool isWanted = std::exchange(_isChoosing, false);
        if (std::exchange(_chosen, report.account) == report.account)
            return;
        if (!isWanted)
            throw std::runtime_error("another game comes without a word");
        ++_changes;
    }

    void playOn(int changes) {
        constexpr std::uint32_t onAndroid = 1;
        calmDown();
        remove_all(folder() / "application");
        platform::files::setStorageDirectory(folder());
        MoodyServer server(onAndroid, folder() / "server.db");
        brisnel::Options options = brisnel::drivenGame(server.port());
        options.profile = deviceOf(onAndroid);
        options.isNewcomer = true;
        Session game(options, [&](auto&) {
            server.serve();
            beGrownUp();
        });
        brisnel::Driver driver(game.program);
        for (int change = 0; change < changes; ++change) {
            server.recover();
            changeInTheMiddle(game, driver, server);
            Restart::expectSame(game, driver, folder(), server, onAndroid);
        }
    }

    /// A tournament ends that the player has won, and the store is open, when somebody else comes.
    void changeInTheMiddle(Session& game, brisnel::Driver& driver, MoodyServer& server) {
        constexpr double longestDelay = 9000, msUntilAllHasCome = 120'000, msOfTournament = 15 * 60'000;
        const std::string former = game.stats->id;
        game.goTo(game.machines().front());
        game.closeDialogs();
        driver.execute("next 25 22 29 1 36");
        driver.execute("tap btn_spin");
        game.advance(upTo(4000));
        driver.execute("pause");
        game.program.loop().advance(msOfTournament);
        server.recover();
        server.answerWithin(longestDelay);
        driver.execute("resume");
        driver.execute("tap btn_add");
        game.advance(upTo(10'000));
        // What takes too long fails, and whoever is told so tries again. The store can also have come over the question
        // whose game to play, just when that was answered.
        constexpr int mostTries = 3;
        for (int tries = 0; game.stats->id == former && tries < mostTries; ++tries) {
            if (tries > 0)
                game.closeDialogs();
            server.recover();
            chooseOther(game, driver);
            game.advance(msUntilAllHasCome);
        }
        server.answerWithin(MoodyServer::usualDelay);
        if (game.stats->id == former)
            throw std::runtime_error("nobody else comes: " + driver.execute("seen").dump());
    }

    static void chooseOther(Session& game, brisnel::Driver& driver) {
        using enum brisnel::LoginEndpointType;
        const platform::Shared<brisnel::LoginModel> logins;
        for (const auto network : {GOOGLE, FACEBOOK})
            if (logins->isEndpointLoggedIn(network))
                return game.program.bus()->tell(brisnel::StartLogout{network});
        game.program.bus()->tell(brisnel::StartLogin{GOOGLE});
        driver.execute(std::string("tap gamesPlayer") + accountOwner);
        driver.execute("tap btnNo");
    }

    static constexpr std::time_t newYear2026 = 1'767'225'600;
    /// What each account has, and what it may have besides.
    std::map<std::string, std::int64_t> _coins;
    std::map<std::string, std::int64_t> _begun;
    /// Whose game the player has chosen last, and whether that has been asked for since.
    std::string _chosen;
    bool _isChoosing = true;
    int _loads = 0;
    int _changes = 0;
};

} // namespace

int main(int count, char** arguments) {
    if (arguments[0] == Restart::program)
        return Restart::run(arguments);
    return runKills<AccountKillTest>(count, arguments);
}
