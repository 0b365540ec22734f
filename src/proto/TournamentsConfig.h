#pragma once

#include "proto/runtime/Message.h"

namespace proto {

/// What each of those ranks gets of all prizes.
struct PrizeShare : Message<PrizeShare> {
    REQUIRED(uint32, minRank, 1);
    REQUIRED(uint32, maxRank, 2);
    REQUIRED(double, share, 3);
};

/// Tournaments of one kind, which begin so many minutes after the start of each period. The server keeps it with each
/// tournament that has begun by it.
struct TournamentSeries : Message<TournamentSeries> {
    REQUIRED(string, id, 1);
    REPEATED(string, slots, 2);
    REQUIRED(int64, everyMinutes, 3);
    REPEATED(int64, starts, 4);
    REQUIRED(int64, minutes, 5);
    REQUIRED(int32, players, 6);
    REQUIRED(uint32, weight, 7);
    /// Who the first simulated players are at Facebook.
    REPEATED(string, people, 8);
    /// How much of what is bet is paid as prizes.
    REQUIRED(double, betsInPool, 9);
    REPEATED(PrizeShare, prizes, 10);
};

/// Which tournaments there are, and what they pay.
struct TournamentsConfig : Message<TournamentsConfig> {
    REPEATED(TournamentSeries, series, 1);
};

} // namespace proto
