#pragma once

#include "platform/context/Bus.h"
#include "sorbel/rest/RESTServiceManager.h"

namespace brisnel {

/// Asks for something of a server. The type names what, and by that the endpoint; the context maps it to the command
/// that sends the request.
class RestServiceCommandEvent : public platform::Described<RestServiceCommandEvent, platform::Event> {
public:
    // Signing in.
    static constexpr const char* ORX_OAUTH = "OrxOAuth";
    static constexpr const char* ORX_OAUTH_FACEBOOK = "OrxFacebookOAuth";
    static constexpr const char* ORX_OAUTH_GOOGLE = "OrxOAuthGoogle";
    static constexpr const char* AUTHORIZE = "Authorize";
    static constexpr const char* SESSION = "Session";
    static constexpr const char* GET_TESSIK_ID = "GetTessikId_Command";
    static constexpr const char* CREATE_LINK = "CreateLink";
    static constexpr const char* GET_LINK = "GetLink";
    static constexpr const char* GET_LINKED_GAME = "GetLinkedGame";

    // What the game is made of.
    static constexpr const char* BOOTSTRAP = "RequestBootstrapCommand_BOOTSTRAP";
    static constexpr const char* VERSION_CHECK = "VersionCheckCommand_VersionCheck";
    static constexpr const char* DLC_INDEX = "DlcIndex";
    static constexpr const char* CONFIG_INDEX = "GetConfigIndexCommand";
    static constexpr const char* GET_CONFIGURATION = "GetConfiguration";
    static constexpr const char* GET_OUTCOME_CONFIG_BUNDLE = "GetOutcomeConfigBundle";

    // The player.
    static constexpr const char* GET_PLAYER = "GetPlayer";
    static constexpr const char* GET_PLAYER_STATS = "GetPlayerStats";
    static constexpr const char* SAVE_CHANGELIST = "SaveChangelist";
    static constexpr const char* GET_TOURNAMENTS_ALL = "RestServiceCommandEvent_Tournaments_all";
    static constexpr const char* GET_TOURNAMENTS_BY_USER = "RestServiceCommandEvent_Tournaments_user";
    static constexpr const char* TOURNAMENT_HISTORY = "RestServiceCommandEvent_Tournaments_History_via_playerStats";

    // What the server is told of the game.
    static constexpr const char* ANALYTICS_CHANGE = "AnalyticsChange";
    static constexpr const char* STATS = "stats";
    static constexpr const char* LOGS = "logs";
    static constexpr const char* SEND_PUSH_NOTIFICATION = "sendPushNotification";

    using Handler = std::function<void(const sorbel::RestAnswer&)>;

    /// Of the two, the one that suits the answer is called before anything else is done with it.
    explicit RestServiceCommandEvent(platform::EventType type,
                                     std::shared_ptr<platform::Record> data = platform::record(),
                                     Handler onSuccess = nullptr, Handler onFailure = nullptr)
        : Described(type), data(std::move(data)), onSuccess(std::move(onSuccess)), onFailure(std::move(onFailure)) {}

    /// None for a type that asks for nothing.
    const char* endpointId() const;

    /// Shared by every copy of the event.
    const std::shared_ptr<platform::Record> data;
    const Handler onSuccess;
    const Handler onFailure;

    std::shared_ptr<Event> clone() const override {
        return platform::create<RestServiceCommandEvent>(type(), data, onSuccess, onFailure);
    }
};

} // namespace brisnel
