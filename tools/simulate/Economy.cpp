/*
 * Turns the configuration files into samples that a simulation of players can draw from, so that
 * machines needn't be evaluated again for each player. Economy::load() sets up the catalogue,
 * timed bonus and collections first, since playing a machine opens packs from them. Then it plays
 * the machines and the tournaments. Quests come last, because their shares are worked out from
 * what the machines' spins have won.
 */
#include "simulate/Economy.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/model/QuestsConditionsModel.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "proto/Player.h"
#include "server/TournamentPlan.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace simulator {
namespace {

namespace fs = std::filesystem;
using nlohmann::json;

// A file that can't be opened leaves the text empty, for which json::parse throws.
json readJson(const fs::path& file) {
    std::stringstream text;
    text << std::ifstream(file).rdbuf();
    return json::parse(text.str());
}

// Follows the phase sequence, so a phase that is named twice adds its outcomes twice. Each id has
// to name a phase of the ride, since what find returns is used as it is.
std::vector<std::string> outcomesOf(const proto::RideConfig& ride) {
    std::vector<std::string> outcomes;
    for (const std::string& phaseId : ride.phaseSequence) {
        const auto& spins = std::ranges::find(ride.phases, phaseId, &proto::PhaseConfig::id)->outcomeSequences;
        outcomes.insert(outcomes.end(), spins.begin(), spins.end());
    }
    return outcomes;
}

// Outcomes of the same type share one list, from which a lucky spin later picks at random. The
// evaluator is used again for each of the stops, so the award has to be read before the next
// compute().
std::map<std::string, std::vector<std::int64_t>> forceWins(const Models& models, const proto::OutcomeMapping& mapping) {
    std::map<std::string, std::vector<std::int64_t>> wins;
    const auto evaluator = evaluatorFor(models.baseGame);
    for (const proto::OutcomeConfig& outcome : mapping.outcomes)
        for (const proto::Gaffe& stops : outcome.outcomes) {
            evaluator->compute(stops);
            wins[outcome.type].push_back(
                std::llround(evaluator->getTotalAward(brisnel::CommonIdentifiers::AWARD_COINS)));
        }
    return wins;
}

/// Plays the machine, and opens packs of each kind.
PlayedMachine play(const proto::SlotConfig& slot, const Models& models, const Economy& economy, std::size_t spins,
                   std::uint64_t seed) {
    Statistics statistics;
    PlayedMachine machine{.id = slot.id, .unlockLevel = slot.unlockLevel, .mode = models.baseGame};
    // The draws are multiples of the lowest bet: with a bet of 100, a draw of 2.5 is stored as
    // 250.
    const auto lowestBet = static_cast<double>(brisnel::getBetAmountAtLevel(*models.baseGame, 0));
    for (const double win : drawWins(models, spins, seed, statistics))
        machine.wins.push_back(std::llround(win * lowestBet));
    // Spreads the sum over all spins, not just those that had the award: 10 awards of 3 on average
    // in 100 spins give 0.3. There has to be at least one spin.
    const auto perSpin = [&](const Distribution& amounts) {
        return amounts.mean() * amounts.count() / static_cast<double>(spins);
    };
    machine.diamonds = perSpin(statistics.bonusGameDiamonds);
    // Divided by the experience that the lowest bet has for stars, so that a player's spin can
    // multiply it by that of its own bet.
    if (const auto stars = statistics.awards.find(proto::xpName); stars != statistics.awards.end())
        machine.xpFromStars = perSpin(stars->second) / models.baseGame->betMultipliers.at(0).baseXpFromSymbols;
    if (const auto packs = statistics.awards.find(brisnel::CommonIdentifiers::AWARD_COLLECTIBLE);
        packs != statistics.awards.end())
        machine.luckyPacks = perSpin(packs->second);
    machine.freeSpins = statistics.freeSpinWin.count() / static_cast<double>(spins);
    machine.bonusGames = statistics.bonusGameWin.count() / static_cast<double>(spins);
    // Packs are sampled for the level of each top bet. A player gets one from the highest of these
    // levels that has been reached.
    constexpr int packsOfEachKind = 200;
    for (const proto::TopBet& bet : economy.catalogue->topBets)
        for (int pack = 0; pack < packsOfEachKind; ++pack)
            machine.packs[bet.level].push_back(economy.collections->getRandomPack(machine.id, bet.level));
    return machine;
}

/// A few tournaments of each kind, as the server plays them on a machine.
std::vector<PlayedTournament> playTournaments(const server::TournamentPlan& plan, std::int64_t topBet) {
    constexpr std::int64_t minute = 60'000;
    constexpr int roundsOfEachKind = 5;
    std::vector<PlayedTournament> played;
    for (const server::TournamentSeries& series : plan.series()) {
        // Only series of 15 minutes are played, the length that the simulated players count with.
        for (int number = 0; series.minutes == 15 && number < roundsOfEachKind; ++number) {
            // The start in milliseconds: with a round every 30 minutes and the first at minute 5,
            // number 2 starts at minute 65, which is 3,900,000.
            const server::TournamentRound round{series, (series.everyMinutes * number + series.starts.front()) * minute,
                                                topBet};
            PlayedTournament& tournament = played.emplace_back(PlayedTournament{
                .scoreDivisor = round.scoreDivisor(), .prizes = server::TournamentPlan::prizes(round, 0)});
            for (const server::Standing& player : server::TournamentPlan::simulate(round, round.end()))
                tournament.scores.push_back(player.score);
            // Highest first, because the player's rank is found by a binary search in that order.
            std::ranges::sort(tournament.scores, std::greater());
        }
    }
    return played;
}

/// How likely a spin on the machine meets a condition.
double chanceOf(const sorbel::RewardData& condition, const PlayedMachine& machine) {
    // The share of spins that win at least so many lowest bets. With 0 bets the test for more than
    // 0 still leaves out spins without a win. The machine must have at least one sampled spin.
    const auto shareFrom = [&](std::int64_t bets) {
        const std::int64_t least = bets * brisnel::getBetAmountAtLevel(*machine.mode, 0);
        const auto wins =
            std::ranges::count_if(machine.wins, [&](std::int64_t win) { return win > 0 && win >= least; });
        return static_cast<double>(wins) / static_cast<double>(machine.wins.size());
    };
    constexpr std::int64_t anything = 0, bigWin = 25;
    if (condition.type == "slot")
        return machine.id == condition.value;
    if (condition.type == "payline_simultaneous_win")
        return shareFrom(anything);
    // Takes spins as independent: if 0.3 of them win, a streak of 3 has a chance of 0.027.
    if (condition.type == "win_streak")
        return std::pow(shareFrom(anything), condition.amount);
    if (condition.type == "win_big")
        return shareFrom(bigWin);
    if (condition.type == "minigame")
        return condition.value == brisnel::QuestsConditionsModel::MINIGAME_FREESPINS ? machine.freeSpins
                                                                                     : machine.bonusGames;
    // These don't come of a spin.
    if (condition.type == "collection_trade" || condition.type == "tournament_rank")
        return 0;
    // Any other type doesn't limit the spins, so it leaves the quest's share as it is.
    return 1;
}

PlayedQuest readQuest(const json& registered, const std::vector<PlayedMachine>& machines) {
    // A quest without an id or a target throws; one without days never begins anew.
    PlayedQuest quest{
        .id = registered.at("id"), .target = registered.at("target"), .days = registered.value("days", 0.0)};
    quest.milestone.setRewardData(registered.at("reward").dump());
    // Multiplies the chances as if conditions were independent: 0.5 and 0.2 give 0.1. Without
    // conditions the share stays 1. A trade or a tournament rank makes it 0, so spins don't move
    // such a quest; the player's trades and prizes do.
    for (const PlayedMachine& machine : machines) {
        double& share = quest.shares.emplace_back(1);
        for (const sorbel::RewardData& condition : quest.milestone.conditions())
            share *= chanceOf(condition, machine);
    }
    return quest;
}

} // namespace

Economy Economy::load(const fs::path& configurations, std::size_t spins, std::uint64_t seed) {
    Economy economy{.catalogue = loadMessage<proto::BrisnelConfig>(configurations / "brisnel_config.message")};
    economy.timedBonus->config = loadMessage<proto::CollectionsConfig>(configurations / "s1_collections.message");
    economy.timedBonus->catalogue = economy.catalogue;
    economy.collections->initWithConfig(
        loadMessage<proto::CollectiblesConfig>(configurations / "collectibles_config.message"), economy.catalogue);
    const auto newPlayer = loadMessage<proto::BasePlayer>(configurations / "new_player.message");
    // Whatever isn't COINS is taken for diamonds, so a wallet of a third currency would overwrite
    // startDiamonds.
    for (const proto::Wallet& wallet : newPlayer->wallets)
        (wallet.currencyType == "COINS" ? economy.startCoins : economy.startDiamonds) = *wallet.balance;
    economy.luckySpins =
        outcomesOf(*loadMessage<proto::RideConfig>(configurations / "lucky_collection_config.message"));
    for (const proto::SuiteConfig& suite : economy.catalogue->suites)
        for (const proto::SlotConfig& slot : suite.slots) {
            const Models models = Models::load(configurations / (slot.id + "_math.message"));
            // Needs the collections to have their configuration by now. The machines are all
            // played with the same seed.
            economy.machines.push_back(play(slot, models, economy, spins, seed));
            economy.machines.back().forcedWins = forceWins(
                models, *loadMessage<proto::OutcomeMapping>(configurations / (slot.id + "_outcomes.message")));
        }

    const server::TournamentPlan plan(*loadMessage<proto::TournamentsConfig>(configurations / "tournaments.message"));
    // Under the same levels as the top bets, so that the entry for a player's level can be looked
    // up. Each top bet has its own rounds, since a round depends on it.
    for (const proto::TopBet& bet : economy.catalogue->topBets)
        economy.tournaments[bet.level] = playTournaments(plan, bet.coins);

    for (const json& quest : readJson(configurations / "../../application/googlegames/quests.json"))
        economy.quests.push_back(readQuest(quest, economy.machines));
    return economy;
}

} // namespace simulator
