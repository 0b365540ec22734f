/*
 * Translates the type of a request event into the id of the endpoint that serves it, by a fixed
 * table, so that whoever sends the event names only what it wants.
 */
#include "brisnel/common/rest/RestServiceCommandEvent.h"

#include <unordered_map>

namespace brisnel {

const char* RestServiceCommandEvent::endpointId() const {
    // Built at the first call and then kept. The keys are views of the event's string constants,
    // which live as long as the table does. GET_PLAYER_STATS and TOURNAMENT_HISTORY share one
    // endpoint.
    static const std::unordered_map<std::string_view, const char*> endpoints{
        {ORX_OAUTH, "orx_oauth_anon"},
        {ORX_OAUTH_FACEBOOK, "orx_oauth_facebook"},
        {ORX_OAUTH_GOOGLE, "orx_oauth_google"},
        {AUTHORIZE, "authorize_proto"},
        {SESSION, "session"},
        {GET_TESSIK_ID, "tessikId"},
        {CREATE_LINK, "create_link"},
        {GET_LINK, "get_link"},
        {GET_LINKED_GAME, "get_linked_game"},
        {BOOTSTRAP, "bootstrap_proto"},
        {VERSION_CHECK, "version_check"},
        {DLC_INDEX, "dlc_index"},
        {CONFIG_INDEX, "config_index"},
        {GET_CONFIGURATION, "get_configuration"},
        {GET_OUTCOME_CONFIG_BUNDLE, "get_rideconfigbundle"},
        {GET_PLAYER, "get_player_proto"},
        {GET_PLAYER_STATS, "get_player_stats_proto"},
        {SAVE_CHANGELIST, "save_change"},
        {GET_TOURNAMENTS_ALL, "tournaments_all"},
        {GET_TOURNAMENTS_BY_USER, "tournaments_user"},
        {TOURNAMENT_HISTORY, "get_player_stats_proto"},
        {ANALYTICS_CHANGE, "analytics_change"},
        {STATS, "stats"},
        {LOGS, "logs"},
        {SEND_PUSH_NOTIFICATION, "sendPushNotification"},
    };
    // Compares the whole text, case included: "stats" is found, while "Stats" gives nullptr.
    const auto endpoint = endpoints.find(type().text());
    return endpoint == endpoints.end() ? nullptr : endpoint->second;
}

} // namespace brisnel
