#include "simulate/Economy.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/model/QuestsConditionsModel.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "proto/Player.h"
#include "proto/runtime/Text.h"
#include "server/TournamentPlan.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <set>

namespace simulator {
namespace {

namespace fs = std::filesystem;
using nlohmann::json;

json readJson(const fs::path& file) {
    std::stringstream text;
    text << std::ifstream(file).rdbuf();
    return json::parse(text.str());
}

/// The levels that open a higher bet. Whatever depends on the bet changes there.
std::set<std::uint32_t> levelsWithNewBet(const proto::MachineModeDescription& mode) {
    std::set<std::uint32_t> levels{1};
    for (const proto::BetDescription& step : mode.betMultipliers)
        levels.insert(step.level);
    return levels;
}

/// Plays the machine, and opens packs of each kind.
PlayedMachine play(const proto::SlotConfig& slot, const Models& models,
                   const brisnel::CollectiblesConfigModel& collections, std::size_t spins, std::uint64_t seed) {
    Statistics statistics;
    PlayedMachine machine{.id = slot.id,
                          .unlockLevel = slot.unlockLevel,
                          .wins = drawWins(models, spins, seed, statistics),
                          .mode = models.baseGame};
    const auto perSpin = [&](const Distribution& amounts) {
        return amounts.mean() * amounts.count() / static_cast<double>(spins);
    };
    machine.diamonds = perSpin(statistics.bonusGameDiamonds);
    if (const auto stars = statistics.awards.find("xp"); stars != statistics.awards.end())
        machine.xpFromStars = perSpin(stars->second) / models.baseGame->betMultipliers.at(0).baseXpFromSymbols;
    if (const auto packs = statistics.awards.find(brisnel::CommonIdentifiers::AWARD_COLLECTIBLE);
        packs != statistics.awards.end())
        machine.luckyPacks = perSpin(packs->second);
    machine.freeSpins = statistics.freeSpinWin.count() / static_cast<double>(spins);
    machine.bonusGames = statistics.bonusGameWin.count() / static_cast<double>(spins);
    constexpr int packsOfEachKind = 200;
    for (const std::uint32_t level : levelsWithNewBet(*machine.mode))
        for (int pack = 0; pack < packsOfEachKind; ++pack)
            machine.packs[level].push_back(collections.getRandomPack(machine.id, level));
    return machine;
}

/// A few tournaments of each kind, as the server plays them on a machine.
std::vector<PlayedTournament> playTournaments(const server::TournamentPlan& plan, std::uint32_t level) {
    constexpr std::int64_t fifteenMinutes = 900'000;
    constexpr int roundsOfEachKind = 5;
    std::vector<PlayedTournament> played;
    for (const server::TournamentSeries& series : plan.series()) {
        for (int number = 0; series.length == fifteenMinutes && number < roundsOfEachKind; ++number) {
            const server::TournamentRound round{&series, series.period * number + series.starts.front(),
                                                plan.topBetAt(level)};
            PlayedTournament& tournament = played.emplace_back(
                PlayedTournament{.scoreDivisor = round.scoreDivisor(), .prizes = plan.prizes(round, 0)});
            for (const server::Standing& player : server::TournamentPlan::simulate(round, round.end()))
                tournament.scores.push_back(player.score);
            std::ranges::sort(tournament.scores, std::greater());
        }
    }
    return played;
}

/// How likely a spin on the machine meets a condition.
double chanceOf(const sorbel::RewardData& condition, const PlayedMachine& machine) {
    const auto shareFrom = [&](double bets) {
        const auto wins = std::ranges::count_if(machine.wins, [bets](double win) { return win >= bets; });
        return static_cast<double>(wins) / static_cast<double>(machine.wins.size());
    };
    constexpr double anything = 1e-9, bigWin = 25;
    if (condition.type == "slot")
        return machine.id == condition.value;
    if (condition.type == "payline_simultaneous_win")
        return shareFrom(anything);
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
    return 1;
}

PlayedQuest readQuest(const json& registered, const std::vector<PlayedMachine>& machines) {
    PlayedQuest quest{
        .id = registered.at("id"), .target = registered.at("target"), .days = registered.value("days", 0.0)};
    quest.milestone.setRewardData(registered.at("reward").dump());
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
    economy.collections->initWithConfig(
        loadMessage<proto::CollectiblesConfig>(configurations / "collectibles_config.message"));
    const auto newPlayer = loadMessage<proto::BasePlayer>(configurations / "new_player.message");
    for (const proto::Wallet& wallet : newPlayer->wallets)
        (wallet.currencyType == "COINS" ? economy.startCoins : economy.startDiamonds) =
            static_cast<double>(*wallet.balance);
    for (const proto::SuiteConfig& suite : economy.catalogue->suites)
        for (const proto::SlotConfig& slot : suite.slots)
            economy.machines.push_back(play(slot, Models::load(configurations / (slot.id + "_math.message")),
                                            *economy.collections, spins, seed));

    const proto::MachineModeDescription& firstMachine = *economy.machines.front().mode;
    const server::TournamentPlan plan(readJson(configurations / "tournaments.json"), firstMachine);
    for (const std::uint32_t level : levelsWithNewBet(firstMachine))
        economy.tournaments[level] = playTournaments(plan, level);

    const fs::path content = configurations / "../..";
    const json quests = json::parse(proto::computeProducts(
        readJson(content / "application/googlegames/quests.json").dump(), content / "economy.part"));
    for (const json& quest : quests)
        economy.quests.push_back(readQuest(quest, economy.machines));
    return economy;
}

} // namespace simulator
