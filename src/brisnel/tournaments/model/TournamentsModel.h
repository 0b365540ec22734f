#pragma once

#include "brisnel/common/PlayersOwn.h"
#include "brisnel/tournaments/model/TournamentLeaderboardModel.h"
#include "platform/core/Signal.h"

namespace brisnel {

/// What the game knows of a tournament. Each answer of the server fills it anew, in place; what the answer lacks stays
/// as it was. Times are in milliseconds since the epoch, by the server's clock.
class TournamentEntryModel : public Described<TournamentEntryModel, Object> {
public:
    void readFromMessage(const proto::Tournament& message);

    /// One without a start or an end never runs.
    bool isRunning() const;
    bool hasEnded() const;
    /// After the end, the server takes its time to decide.
    double msUntilDecided() const;

    /// With what the player has won since the server's last answer. It is made when that is needed first.
    ClientLocalLeaderboardModel& clientLeaderboard();
    /// The best that is known of the players; none before the server has told of any.
    std::shared_ptr<TournamentLeaderboardModel> freshestLeaderboard() const;
    /// That of a player; 0 for one who hasn't won enough for a rank.
    std::uint32_t rankOf(std::string_view playerId) const;

    std::string id;
    /// The id of a text.
    std::string name;
    double serverStartDate = 0;
    double serverEndDate = 0;
    std::uint32_t numParticipants = 0;
    std::vector<std::string> participatingSlotIds;
    proto::PrizeTable prizeTable;
    std::int32_t weight = 0;
    /// Who has less has no rank.
    std::int64_t minimumScoreToWin = 0;
    /// The coins for a point, in hundredths.
    std::uint32_t scoreDivisor = 20;

private:
    std::shared_ptr<TournamentLeaderboardModel> _leaderboard;
    std::shared_ptr<ClientLocalLeaderboardModel> _clientLeaderboard;
};

/// All tournaments that the server has told of.
class TournamentsModel : public Described<TournamentsModel, Object> {
public:
    using Entries = std::vector<std::shared_ptr<TournamentEntryModel>>;

    void readFromMessage(const proto::Tournaments& answer);

    /// Those that the server told of first come first.
    const Entries& getTournaments() const { return *_tournaments; }
    /// The one that runs on the machine; none while there is none.
    std::shared_ptr<TournamentEntryModel> getActiveTournamentEntryModelBySlotId(const std::string& slotId) const;

    /// The server has answered, or the player has won something.
    Signal<> updated;

private:
    /// With what this player has won.
    PlayersOwn<Entries> _tournaments;
};

} // namespace brisnel
