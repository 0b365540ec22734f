#pragma once

#include "brisnel/common/rest/Server.h"
#include "proto/PlayerStats.h"
#include "proto/Tournament.h"

namespace brisnel {

/// Asks how the tournaments stand that are on: those of a machine, or all of them.
struct GetTournaments {
    static constexpr auto session = Server::Session::present;
    using Answer = proto::Tournaments;

    std::string slotId;
    std::uint32_t playerLevel;
    const char* endpoint = slotId.empty() ? "tournaments_all" : "tournaments_user";

    void write(Record& values) const {
        values.set("playerLevel", playerLevel);
        values.set("slotMachineId", slotId);
    }
};

/// Asks how those have ended that the player was in.
struct GetFinishedTournaments {
    static constexpr const char* endpoint = "get_player_stats_proto";
    static constexpr auto session = Server::Session::present;
    using Answer = std::vector<proto::FinishedTournament>;

    /// Nothing else of the player's progress is used: the game knows better.
    static Answer read(const RestAnswer& answer) { return answer.as<proto::PlayerStats>()->finishedTournaments; }
};

} // namespace brisnel
