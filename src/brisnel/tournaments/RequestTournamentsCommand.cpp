/*
 * Fills two REST requests and hands their protobuf answers to the shared models: the tournaments
 * that are on to one, the finished ones to the other. Both requests ask for protobuf, since the
 * answers are read as proto messages.
 */
#include "brisnel/tournaments/RequestTournamentsCommand.h"

#include "brisnel/tournaments/model/PlayerTournamentHistoryModel.h"
#include "brisnel/tournaments/model/TournamentsModel.h"

namespace brisnel {

void RequestTournamentsCommand::populate() {
    Described::populate();
    populateRequestDataWithProtobufAcceptHeader();
    data().set("playerLevel", shared<PlayerStatsModel>().xp()->level());
}

void RequestTournamentsCommand::onSuccessHandler(const sorbel::RestAnswer& answer) {
    // An answer that doesn't hold this message leaves the model as it was.
    if (const auto tournaments = answer.as<proto::Tournaments>())
        shared<TournamentsModel>().readFromMessage(*tournaments);
}

void RequestPlayerTournamentsHistoryCommand::populate() {
    Described::populate();
    populateRequestDataWithProtobufAcceptHeader();
}

void RequestPlayerTournamentsHistoryCommand::onSuccessHandler(const sorbel::RestAnswer& answer) {
    if (const auto stats = answer.as<proto::PlayerStats>())
        shared<PlayerTournamentHistoryModel>().readFromServerHistory(stats->finishedTournaments);
}

} // namespace brisnel
