/*
 * Finds out how far the player's friends are, in two requests over the bus: first who the player
 * is, then the scores. The player's id is kept from the first answer because the second needs it
 * to leave the player out. A failure of either ends in LobbyFriendsFailed. Inviting friends is a
 * command apart, which offers the login to those who aren't signed in.
 */
#include "brisnel/lobby/ProcessLobbyFriendsCommand.h"

#include "brisnel/login/LoginEvents.h"

#include <algorithm>

namespace brisnel {

// Scores of 25, 3, 12 and 7 give band 0 the friends with 3 and 7, band 1 the one with 12 and band
// 2 the one with 25. Equal scores keep the order of the list.
FriendsByLevel::FriendsByLevel(const std::vector<Value>& scores, const std::string& playerId) {
    std::vector<std::pair<double, std::string>> friends;
    for (const Value& value : scores) {
        const auto entry = value.object<Record>();
        const auto user = entry ? entry->get("user").object<Record>() : nullptr;
        const std::string id = user ? user->get("id").text() : "";
        // An entry that can't be read leaves the id empty, so the test for that must come first:
        // it keeps a null entry from being used. A missing score counts as -1 and drops out with
        // the negative ones.
        if (!id.empty() && id != playerId && entry->get("score").number(-1) >= 0)
            friends.emplace_back(entry->get("score").number(), id);
    }
    std::ranges::stable_sort(friends, {}, [](const auto& friendScore) { return friendScore.first; });
    for (const auto& [level, id] : friends)
        bands[static_cast<int>(level) / UNLOCK_LEVEL_INTERVAL].push_back(id);
}

void InviteFriendsCommand::execute() {
    if (_logins->isEndpointLoggedIn(LoginEndpointType::FACEBOOK))
        bus().tell(ChooseFacebookFriends{});
    else
        bus().tell(OfferLogin{LoginEndpointType::FACEBOOK});
}

void ProcessLobbyFriendsCommand::execute() {
    request<GetFacebookPlayer, FacebookPlayer, FacebookPlayerFailed>(&ProcessLobbyFriendsCommand::onPlayer);
}

template <class Question, class Answer, class Failure>
void ProcessLobbyFriendsCommand::request(void (ProcessLobbyFriendsCommand::*onAnswer)(const Answer&)) {
    // The listeners hold the command, so it lives until the answer comes.
    const auto self = sharedFrom(this);
    // Shared by both listeners, because the one whose event didn't come is still waiting. Without
    // the flag, a later event meant for someone else would be taken as a second answer.
    const auto isAnswered = std::make_shared<bool>(false);
    bus().once([self, isAnswered, onAnswer](const Answer& event) {
        if (!std::exchange(*isAnswered, true))
            ((*self).*onAnswer)(event);
    });
    bus().once<Failure>([self, isAnswered] {
        if (!std::exchange(*isAnswered, true))
            self->bus().tell(LobbyFriendsFailed{});
    });
    // Asked only after both listeners are in place, as the answer may come at once.
    bus().tell(Question{});
}

void ProcessLobbyFriendsCommand::onPlayer(const FacebookPlayer& player) {
    _playerId = player.id;
    request<GetFacebookScores, FacebookScores, FacebookScoresFailed>(&ProcessLobbyFriendsCommand::onScores);
}

void ProcessLobbyFriendsCommand::onScores(const FacebookScores& scores) {
    bus().tell(LobbyFriendsFound{FriendsByLevel(scores.entries, _playerId)});
}

} // namespace brisnel
