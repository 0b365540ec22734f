#pragma once

#include "brisnel/collectibles/CollectiblesConfigModel.h"
#include "brisnel/timedbonus/CollectionsModel.h"
#include "proto/BrisnelConfig.h"
#include "proto/Tournament.h"
#include "simulate/Simulation.h"
#include "sorbel/googlegames/Quest.h"

namespace simulator {

/// A machine of the catalogue, by what its spins bring.
struct PlayedMachine {
    std::string id;
    std::uint32_t unlockLevel = 1;
    /// What each of many spins has won at the lowest bet, in hundredths of a coin.
    std::vector<std::int64_t> wins;
    /// The same of the spins that a ride can bring about, by the type of their outcome.
    std::map<std::string, std::vector<std::int64_t>> forcedWins;
    /// What stars give in a spin on average, in times the experience that the bet has for them.
    double xpFromStars = 0;
    /// What bonus games give in a spin on average.
    double diamonds = 0;
    /// How likely a spin is to win free spins, a game with hidden prizes, and lucky packs.
    double freeSpins = 0;
    double bonusGames = 0;
    double luckyPacks = 0;
    /// Some of them, by the player's level from which they are dealt so.
    std::map<std::uint32_t, std::vector<brisnel::CollectiblesConfigModel::Cards>> packs;
    std::shared_ptr<const proto::MachineModeDescription> mode;
};

/// A tournament as it went without the player.
struct PlayedTournament {
    /// The best one comes first.
    std::vector<std::int64_t> scores;
    std::uint32_t scoreDivisor = 1;
    proto::PrizeTable prizes;
};

/// A quest of the games service.
struct PlayedQuest {
    std::string id;
    double target = 0;
    /// After so many it begins anew; 0 for one that doesn't.
    double days = 0;
    sorbel::Milestone milestone;
    /// The share of a machine's spins that meet its conditions, in the machines' order.
    std::vector<double> shares;
};

/// What there is to win and to reach, without the players.
struct Economy {
    /// Reads the catalogue, what a new player has, the gifts and the math models, and spins each machine so often.
    static Economy load(const std::filesystem::path& configurations, std::size_t spins, std::uint64_t seed);

    std::shared_ptr<const proto::BrisnelConfig> catalogue;
    std::int64_t startCoins = 0;
    std::int64_t startDiamonds = 0;
    std::shared_ptr<brisnel::CollectionsModel> timedBonus = platform::create<brisnel::CollectionsModel>();
    /// The outcomes of the next spins for whoever has collected it.
    std::vector<std::string> luckySpins;
    std::shared_ptr<brisnel::CollectiblesConfigModel> collections =
        platform::create<brisnel::CollectiblesConfigModel>();
    std::vector<PlayedMachine> machines;
    /// Some for each top bet, by the level that opens it.
    std::map<std::uint32_t, std::vector<PlayedTournament>> tournaments;
    std::vector<PlayedQuest> quests;
};

} // namespace simulator
