#include "proto/Auth.h"
#include "server/Endpoints.h"

namespace server {

namespace {

void sendSignIn(const Accounts::SignIn& signIn, Response& response) {
    nlohmann::json answer{{"orxId", signIn.account}, {"code", signIn.code}};
    if (!signIn.secret.empty())
        answer["anonymousSecret"] = signIn.secret;
    sendJson(answer, response);
}

Server::StateHandler signInWith(const std::string& network) {
    return [network](State& state, const Request& request, Response& response) {
        sendSignIn(state.accounts.signIn(network, request.matches[1]), response);
    };
}

} // namespace

void addSessionEndpoints(Server& server) {
    server.get("orx_oauth_anon", "/rest/oauth/anonymous/brisnel/",
               server.withState([](State& state, const Request& request, Response& response) {
                   sendSignIn(state.accounts.signIn(request.get_param_value("orx-secret-token")), response);
               }));
    server.get("orx_oauth_facebook", "/rest/oauth/facebook/([^/]+)/brisnel/", server.withState(signInWith("facebook")));
    server.get("orx_oauth_google", "/rest/oauth/googleplus/([^/]+)/brisnel/", server.withState(signInWith("google")));

    server.post("authorize_proto", "/rest/auth/auth",
                server.withState([&server](State& state, const Request& request, Response& response) {
                    const auto wanted = proto::read<proto::AuthRequest>(request.body);
                    const std::uint32_t hours = server.sessionHours;
                    const auto token =
                        state.accounts.authorize(wanted.orxId, wanted.accessCode, wanted.deviceId, hours);
                    if (token)
                        sendMessage(proto::AuthResponse{.sessionToken = *token, .tokenExpiry = hours}, response);
                    else
                        response.status = 400;
                }));
    server.get("session", "/rest/session",
               server.forPlayer([](State&, const std::string&, const Request&, Response&) {}));

    // Always the same for a device, as it names itself.
    server.get("tessikId", "/rest/tessik/identity", [](const Request& request, Response& response) {
        const std::string device = request.get_param_value(request.has_param("idfv") ? "idfv" : "androidId");
        sendJson({{"ombrixDeviceId", "device-" + device}, {"uid", "user-" + device}}, response);
    });
}

} // namespace server
