/*
 * Works out a second time, from the events of a running game and the changes it saves, what each
 * player should own, and throws when the wallet differs. A loaded wallet opens the account that
 * the other handlers need. Coins from play are counted when their event comes, diamonds and gifts
 * when they are saved. Purchases stay out of the balances and are added from the server's database
 * for the comparison. When another device has played, found() and comeBack() carry balances
 * between two sets of books, and the next load settles them.
 */
#include "play/Books.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/common/events/GambleEvents.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/events/TimedBonusEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/common/rest/Server.h"
#include "brisnel/slots/bonus/BonusChanges.h"
#include "brisnel/slots/spin/SpinCommands.h"
#include "brisnel/timedbonus/CollectionsModel.h"
#include "proto/SaveChange.h"
#include "server/State.h"
#include "sorbel/core/TextLocalizer.h"

#include <fmt/format.h>

#include <array>

using namespace brisnel;
using namespace brisnel::CommonIdentifiers;
using platform::Shared;
namespace {

// Only the award's name is put in lower case, so the currency has to be given that way. Several
// awards of one currency add up, and none gives 0.
double amountIn(const proto::Awards& awards, std::string_view currency) {
    double sum = 0;
    for (const proto::Award& award : awards)
        if (std::ranges::equal(award.name, currency, {}, ::tolower))
            sum += amountOf(award);
    return sum;
}

/// Nobody keeps that of a run that has ended.
PlayerStatsModel& current() {
    return *Shared<PlayerStatsModel>();
}

/// What a machine pays is counted when it is won, and not only when it is saved.
bool isGift(const proto::Change& change) {
    using proto::Change;
    constexpr std::array gifts{Change::COLLECTIBLES, Change::TOURNAMENT_WIN_AWARD, Change::QUEST_AWARD,
                               Change::AWARD_USER, Change::BURSTLY_REWARD_CLAIM};
    return std::ranges::count(gifts, change.type) > 0;
}

/// What somebody has paid for. That isn't in the books, since the server knows it.
struct Bought {
    double coins = 0;
    double diamonds = 0;
};

// Adds up all purchases of the account. Whatever isn't "COINS" counts as diamonds.
Bought boughtBy(const std::string& account, server::State& state) {
    Bought bought;
    for (const auto& row : state.database.run("select rewards from purchase where account = ?", {account}))
        for (const proto::Reward& reward : proto::read<proto::RewardList>(row[0]).rewards)
            (reward.walletReward->currencyType == "COINS" ? bought.coins : bought.diamonds) +=
                reward.walletReward->amount;
    return bought;
}

} // namespace

// The handlers keep a pointer to these books, which therefore have to outlive the bus and the
// run's Server.
void Books::follow(platform::Bus& bus) {
    // Not when the same player was merely waited for.
    bus.on<WalletLoaded>([this] { openAccount(); });
    bus.on([this](const SpinChange& spin) {
        // No coins won means no sum here, and only the bet is taken off. A win of 120 on a bet of
        // 50 adds 70.
        const ActualAward* const won = spin.awards.getAwardSum(AWARD_COINS);
        addCoins((won ? won->delta : 0) - static_cast<double>(spin.cost.bet));
    });
    bus.on([this](const BonusSpin& spin) { add(spin.awards); });
    bus.on([this](const BonusExit& end) {
        if (end.commitAward)
            add(end.awards);
    });
    bus.on([this](const GambleRound& round) { add({round.result.award}); });
    bus.on([this](const LeveledUp& event) { addLevels(event.level); });
    // A hurried bonus adds no coins here. It clears the waiting time, so that addTimedBonus()
    // accepts the next one at once.
    bus.on([this](const CollectTimedBonus& event) {
        if (event.isHurried)
            account().nextTimedBonus = 0;
        else
            addTimedBonus();
    });
    bus.on([this](const ShowNativeAlert& alert) {
        _isLossTold |= alert.title == sorbel::TextLocalizer::current()->getText("base_alert_lost_title");
    });
    Shared<Server>()->asked.add([this](const std::string& endpoint, const platform::Record& values) {
        if (endpoint == "save_change")
            addSaved(values.get("changelist").text());
    });
}

/// What a new account begins with is up to the server.
void Books::openAccount() {
    const Shared<BasePlayerModel> wallet;
    // An account that is known already keeps its balances, whatever the wallet says after a
    // restart. That is how check() can notice what a restart has lost.
    Account& account =
        _accounts.try_emplace(current().id, Account{wallet->coins(), wallet->diamonds(), current().xp()->level()})
            .first->second;
    // Reset before any return, so that an alert counts for one load only.
    const bool isLossTold = std::exchange(_isLossTold, false);
    // Taken out of the map, so that a later load doesn't settle the same absence again.
    const auto elsewhere = _elsewhere.extract(current().id);
    if (elsewhere.empty())
        return;
    // With 500 coins here and 300 found there, 200 were never saved, and the player must have been
    // told. With 250 here, nothing was gained that could be lost.
    const auto& [found, left] = elsewhere.mapped();
    // Nobody has to hear that a spin which has only cost something never was.
    if (!isLossTold && (account.coins > found.coins || account.diamonds > found.diamonds))
        throw std::runtime_error("what wasn't saved is lost without a word");
    account = left;
}

Books::Accounts Books::found(server::Server& server, bool isSaved) const {
    Accounts accounts = _accounts;
    server.use([&](server::State& state) {
        for (auto& [id, account] : accounts) {
            // The server's amounts include purchases, which the books leave out: 1500 coins there
            // with 1000 bought become 500 here.
            const server::Player player = state.players.find(id);
            const Bought bought = boughtBy(id, state);
            // What another device has left comes first, since the balance here is out of date
            // until the next load.
            if (const auto elsewhere = _elsewhere.find(id); elsewhere != _elsewhere.end())
                account = elsewhere->second.left;
            else if (id != current().id || !isSaved)
                account = {static_cast<double>(player.coins) - bought.coins,
                           static_cast<double>(player.diamonds) - bought.diamonds, player.stats.xp->level};
            // Set last, because the assignments above replace the whole account. comeBack()
            // compares it to see whether anything was saved in between.
            account.revision = player.stats.saveRevision;
        }
    });
    return accounts;
}

void Books::comeBack(server::Server& server, const Accounts& found, const Accounts& left) {
    server.use([&](server::State& state) {
        // An account that is new to the other device is simply added. A known one matters only if
        // its revision has changed; otherwise these books stay as they are.
        for (const auto& [id, account] : left)
            if (!found.contains(id))
                _accounts[id] = account;
            else if (state.players.find(id).stats.saveRevision != found.at(id).revision)
                _elsewhere.try_emplace(id, found.at(id)).first->second.left = account;
    });
}

// Throws for an account whose wallet was never loaded.
Books::Account& Books::account() {
    return _accounts.at(current().id);
}

// Leaves out diamonds, which addSaved() counts from the saved changes.
void Books::add(const proto::Awards& awards) {
    addCoins(amountIn(awards, AWARD_COINS));
}

void Books::addLevels(std::int64_t reached) {
    const Shared<BrisnelConfigModel> catalogue;
    // Pays for every level on the way: from 3 to 5, the coins of 4 and of 5. Hearing of the same
    // level again adds nothing.
    for (std::int64_t& level = account().level; level < reached;)
        addCoins(*catalogue->getXPLevelConfig(++level)->coinsToAward);
}

/// It comes once in its time, unless the player has paid to have it earlier, or a quest has made it shorter.
void Books::addTimedBonus() {
    constexpr double msPerMinute = 60'000;
    // The server's clock may be a few seconds ahead, which passed while the game was started.
    constexpr double msForStarts = 10 * msPerMinute;
    const Shared<CollectionsModel> bonus;
    if (_now() < account().nextTimedBonus && current().bonusCollectionFrequency == 0)
        throw std::runtime_error("the timed bonus comes too early");
    addCoins(bonus->queryMinorBonus(current().xp()->level()));
    // A duration of 60 minutes makes the next bonus due after 50, because of the allowance for
    // starts.
    account().nextTimedBonus = _now() + bonus->minor().harvestDuration * msPerMinute - msForStarts;
}

void Books::addSaved(const std::string& save) {
    // What an earlier run has left is saved before the game has the player. Before the first load of an account,
    // nothing in it has been won or spent.
    const auto known = _accounts.find(Shared<AuthService>()->orxId());
    if (known == _accounts.end())
        return;
    Account& account = known->second;
    for (const proto::Change& change :
         proto::read<proto::Changes>(*proto::read<proto::ChangeList>(save).changes).changes) {
        // Changes that are sent again are skipped here, or their gifts would count twice.
        if (!_savedChanges.insert(proto::write(change)).second)
            continue;
        // The award of a tournament lies within its change and is taken from there, not from
        // paymentOf().
        const proto::Awards payment = change.type == proto::Change::TOURNAMENT_WIN_AWARD
                                          ? proto::Awards{*change.tournamentWinAwardChange->finishedTournament->award}
                                          : proto::paymentOf(change);
        // Diamonds count for every kind of change, as no event handler adds them. Coins count only
        // for gifts, since those from play were added with their events.
        account.diamonds += amountIn(payment, AWARD_DIAMONDS);
        if (isGift(change))
            account.coins += amountIn(payment, AWARD_COINS);
    }
}

void Books::check(const BasePlayerModel& wallet, server::Server& server) {
    Bought bought;
    server.use([&](server::State& state) { bought = boughtBy(current().id, state); });
    // Books of 500 coins and purchases of 1000 require a wallet of exactly 1500.
    const double coins = account().coins + bought.coins, diamonds = account().diamonds + bought.diamonds;
    if (wallet.coins() != coins || wallet.diamonds() != diamonds)
        throw std::runtime_error(fmt::format("The player has {} coins and {} diamonds, and not {} and {}",
                                             wallet.coins(), wallet.diamonds(), coins, diamonds));
}
