#include "brisnel/lobby/ProcessLobbyFriendsCommand.h"

#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/login/LoginEvent.h"

#include <algorithm>

using platform::Record;
using platform::Value;
using sorbel::IDataEvent;
using sorbel::TarnelDataEvent;

namespace brisnel {

FriendsByLevel::FriendsByLevel(const std::vector<Value>& scores, const std::string& playerId) {
    std::vector<std::pair<double, std::string>> friends;
    for (const Value& value : scores) {
        const auto entry = value.object<Record>();
        const auto user = entry ? entry->get("user").object<Record>() : nullptr;
        const std::string id = user ? user->get("id").text() : "";
        if (!id.empty() && id != playerId && entry->get("score").number(-1) >= 0)
            friends.emplace_back(entry->get("score").number(), id);
    }
    std::ranges::stable_sort(friends, {}, [](const auto& friendScore) { return friendScore.first; });
    for (const auto& [level, id] : friends)
        bands[static_cast<int>(level) / UNLOCK_LEVEL_INTERVAL].push_back(id);
}

void InviteFriendsCommand::execute() {
    if (_logins->isEndpointLoggedIn(LoginEndpointType::FACEBOOK))
        bus().dispatchEvent(TarnelDataEvent(FacebookEvents::SHOW_APP_REQUEST_DIALOG));
    else
        bus().dispatchEvent(LoginEvent(LoginEvent::SHOW_START_DIALOG, LoginEndpointType::FACEBOOK));
}

void ProcessLobbyFriendsCommand::execute() {
    request(FacebookEvents::GET_PLAYER_DATA_REQUEST, FacebookEvents::GET_PLAYER_DATA_SUCCEEDED,
            FacebookEvents::GET_PLAYER_DATA_FAILED, &ProcessLobbyFriendsCommand::onPlayer);
}

void ProcessLobbyFriendsCommand::request(const char* question, const char* success, const char* failure,
                                         Answer answer) {
    const auto self = std::static_pointer_cast<ProcessLobbyFriendsCommand>(shared_from_this());
    const auto isAnswered = std::make_shared<bool>(false);
    bus().addOnce(success, [self, isAnswered, answer](const IDataEvent& event) {
        if (!std::exchange(*isAnswered, true))
            ((*self).*answer)(event);
    });
    bus().addOnce(failure, [self, isAnswered] {
        if (!std::exchange(*isAnswered, true))
            self->bus().dispatchEvent(TarnelDataEvent(LobbyEvents::PROCESS_LOBBY_FRIENDS_FAILED));
    });
    bus().dispatchEvent(TarnelDataEvent(question));
}

void ProcessLobbyFriendsCommand::onPlayer(const IDataEvent& event) {
    _playerId = event.get("id").text();
    request(FacebookEvents::GET_SCORES_REQUEST, FacebookEvents::GET_SCORES_COMPLETE, FacebookEvents::GET_SCORES_FAILED,
            &ProcessLobbyFriendsCommand::onScores);
}

void ProcessLobbyFriendsCommand::onScores(const IDataEvent& event) {
    const auto scores = event.data<platform::List>();
    bus().dispatchEvent(
        TarnelDataEvent(LobbyEvents::PROCESS_LOBBY_FRIENDS_SUCCEEDED,
                        platform::create<FriendsByLevel>(scores ? scores->values : std::vector<Value>(), _playerId)));
}

} // namespace brisnel
