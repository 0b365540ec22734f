#pragma once

#include "platform/core/Class.h"
#include "proto/Tournament.h"

namespace brisnel {

/// How somebody is doing in a tournament. Points are whole.
struct TournamentPlayerEntryModel {
    /// The player's account.
    std::string id = {};
    std::string externalId = {};
    std::int64_t score = 0;
    /// From 1 on; 0 for a player without a rank.
    std::uint32_t rank = 0;

    explicit TournamentPlayerEntryModel(std::string id, std::string externalId = {})
        : id(std::move(id)), externalId(std::move(externalId)) {}
    explicit TournamentPlayerEntryModel(const proto::PlayerEntry& entry)
        : id(entry.id), externalId(entry.externalId), score(static_cast<std::int64_t>(*entry.score)), rank(entry.rank) {
    }
};

/// The players of a tournament, as far as the server has told of them: ranks can be missing in between.
class TournamentLeaderboardModel : public Described<TournamentLeaderboardModel, Object> {
public:
    using Entries = std::vector<std::shared_ptr<TournamentPlayerEntryModel>>;

    TournamentLeaderboardModel() = default;
    explicit TournamentLeaderboardModel(const proto::Leaderboard& leaderboard);

    /// From the best on.
    const Entries& playerEntries() const { return _entries; }
    /// None when there is no such player.
    std::shared_ptr<TournamentPlayerEntryModel> find(std::string_view id) const;
    std::uint32_t getPlayerRankByOrxId(std::string_view id) const;
    std::int64_t getPlayerScoreByOrxId(std::string_view id) const;

    Entries getTopThreePlayers() const;
    /// Up to three, one of them the player's. One who isn't on the board yet comes behind its last two.
    virtual Entries getPlayerEntriesAroundOrxId(const std::string& id, const std::string& externalId);

protected:
    void sort();

    Entries _entries;
};

/// The leaderboard with what the player has won since the server told of it last.
class ClientLocalLeaderboardModel : public Described<ClientLocalLeaderboardModel, TournamentLeaderboardModel> {
public:
    /// Takes over what the server says now. The player keeps the points that only the device knows of.
    void mergeFrom(const TournamentLeaderboardModel& leaderboard);
    /// Adds the whole points among these.
    void trackLocalScoreDelta(const std::string& id, const std::string& externalId, double points);

    Entries getPlayerEntriesAroundOrxId(const std::string& id, const std::string& externalId) override;

private:
    void checkLeaderboardRanks();
    /// Whoever the player has overtaken gives the rank away.
    void takeRankOfNext();

    std::shared_ptr<TournamentPlayerEntryModel> _localEntry;
    bool _isDirty = false;
};

} // namespace brisnel
