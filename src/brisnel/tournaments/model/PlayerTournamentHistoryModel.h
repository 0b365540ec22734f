#pragma once

#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/common/model/QuestsConditionsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"

namespace brisnel {

/// A tournament that is over, and what it has brought the player. It counts as claimed as soon as the player knows.
struct FinishedTournamentModel {
    explicit FinishedTournamentModel(const proto::FinishedTournament& message);

    std::string id;
    /// The id of a text.
    std::string name;
    /// In milliseconds since the epoch.
    double endTime;
    /// 0 when the server heard too late of what the player has won.
    std::uint32_t rank;
    proto::Award award;
    bool isClaimed;

    bool hasPrize() const { return shownAmount() > 0; }
    /// As the player reads it.
    double shownAmount() const;
    /// What the player can share of it.
    PostTournamentResult result() const { return {.tournament = name, .rank = rank, .award = shownAmount()}; }
};

/// The tournaments that the player has finished. The server keeps them with the rest of the player's progress.
class PlayerTournamentHistoryModel : public Described<PlayerTournamentHistoryModel, Object> {
public:
    using Tournaments = std::vector<std::shared_ptr<FinishedTournamentModel>>;

    PlayerTournamentHistoryModel();

    /// The last one comes first.
    const Tournaments& finishedTournaments() const { return _finished; }
    bool isFinished(const std::string& id) const;
    enum class Result { any, prize };
    /// The last one that the player doesn't know of yet; none when there is none.
    std::shared_ptr<FinishedTournamentModel> findUnclaimed(Result result = Result::any) const;

    /// The server has told how tournaments have ended.
    Signal<> updated;
    /// An empty list tells nothing, and changes nothing.
    void readFromServerHistory(const std::vector<proto::FinishedTournament>& history);
    /// The player hears of it, and gets the prize, once.
    void claim(FinishedTournamentModel& tournament);

private:
    void onPlayerLoaded(const proto::PlayerStats& stats);
    void countWin(const FinishedTournamentModel& tournament);

    Tournaments _finished;
    /// Also those that the server names no longer, so that none is claimed again.
    std::map<std::string, std::shared_ptr<FinishedTournamentModel>> _byId;
    Shared<PlayerStatsModel> _stats;
    Shared<SaveDeltaHelper> _changes;
    Shared<BasePlayerModel> _wallet;
    Shared<QuestsConditionsModel> _questFacts;
    Shared<Bus> _bus;
};

} // namespace brisnel
