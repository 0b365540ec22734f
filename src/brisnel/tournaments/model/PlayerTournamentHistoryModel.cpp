/*
 * Keeps the player's finished tournaments, merges in what the server reports, and pays out prizes.
 * Reports come with the loaded player stats or directly through readFromServerHistory(), and fill
 * a list, newest first, and a map by id that also keeps what later reports leave out. Both share
 * the same objects, so a claim shows in either.
 */
#include "brisnel/tournaments/model/PlayerTournamentHistoryModel.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/AchievementEvents.h"
#include "brisnel/common/events/QuestEvents.h"
#include "proto/SaveChange.h"
#include "sorbel/core/TextUtils.h"

#include <algorithm>

namespace brisnel {

FinishedTournamentModel::FinishedTournamentModel(const proto::FinishedTournament& message)
    : id(message.id), name(trim(*message.name)), endTime(static_cast<double>(*message.endTime)),
      rank(message.playerEntry->rank), award(*message.award), isClaimed(message.claimed) {}

double FinishedTournamentModel::shownAmount() const {
    return amountOf(award) / proto::unitOf(award.name);
}

PlayerTournamentHistoryModel::PlayerTournamentHistoryModel() {
    _stats->onEachLoad(bound<&PlayerTournamentHistoryModel::onPlayerLoaded>(this));
}

// Only here is the map emptied, too, so that no claims carry over from the stats loaded before.
// The list is cleared here as well because an empty history returns early below.
void PlayerTournamentHistoryModel::onPlayerLoaded(const proto::PlayerStats& stats) {
    _finished.clear();
    _byId.clear();
    readFromServerHistory(stats.finishedTournaments);
}

bool PlayerTournamentHistoryModel::isFinished(const std::string& id) const {
    return _byId.contains(id);
}

std::shared_ptr<FinishedTournamentModel> PlayerTournamentHistoryModel::findUnclaimed(Result result) const {
    const auto found = std::ranges::find_if(_finished, [result](const auto& tournament) {
        return !tournament->isClaimed && (result == Result::any || tournament->hasPrize());
    });
    return found == _finished.end() ? nullptr : *found;
}

/// What was won without a network can still change the place. The answer can be older than the player's last claim.
void PlayerTournamentHistoryModel::readFromServerHistory(const std::vector<proto::FinishedTournament>& history) {
    if (history.empty())
        return;
    _finished.clear();
    for (const proto::FinishedTournament& message : history) {
        // A new id gets an empty pointer here, filled just below. A known tournament is
        // overwritten in place, so whoever holds it sees the change. If it is claimed here but not
        // in the message, it is left as it is.
        std::shared_ptr<FinishedTournamentModel>& tournament = _byId[message.id];
        if (!tournament)
            tournament = std::make_shared<FinishedTournamentModel>(message);
        else if (!tournament->isClaimed || message.claimed)
            *tournament = FinishedTournamentModel(message);
        _finished.push_back(tournament);
    }
    std::ranges::stable_sort(_finished, std::greater(), [](const auto& tournament) { return tournament->endTime; });
    updated.dispatch();
}

void PlayerTournamentHistoryModel::claim(FinishedTournamentModel& tournament) {
    // The flag is set before anything is paid, so a second call ends here.
    if (std::exchange(tournament.isClaimed, true))
        return;
    // Recorded even without a prize, as the claim also says that the player knows the result.
    _changes->record(proto::TournamentWinAwardChange{
        .finishedTournament = proto::FinishedTournament{.id = tournament.id, .award = tournament.award}});
    if (!tournament.hasPrize())
        return;
    _wallet->credit(tournament.award);
    countWin(tournament);
}

void PlayerTournamentHistoryModel::countWin(const FinishedTournamentModel& tournament) {
    _bus->tell(TriggerAchievementCategory{"tournamentPrize"});
    if (tournament.rank == 1)
        _bus->tell(TriggerAchievement{"tournament_won"});
    // The player may be in the next one already.
    const std::string current = std::exchange(_questFacts->tournamentName, tournament.name);
    _questFacts->tournamentRank = tournament.rank;
    _bus->tell(EvaluateQuestProgress{});
    // Has to follow the evaluation, which is to see the name of the finished tournament.
    _questFacts->tournamentName = current;
}

} // namespace brisnel
