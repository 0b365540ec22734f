/*
 * Registers the routes for signing in, getting a session token and linking accounts of other
 * networks. A sign-in answers with an account and a code; the authorize route takes an account and
 * an access code and gives out a token with its hours. Tokens of other networks pass through
 * ownerOf, both for signing in and for linking, so the rules for accepting one stand in a single
 * place. Handlers that need the server's data get the state handed in with the request and keep
 * nothing themselves.
 */
#include "exchange/Signature.h"
#include "proto/AccountLink.h"
#include "proto/Auth.h"
#include "server/BadRequest.h"
#include "server/Endpoints.h"

#include <ctime>

namespace server {

namespace {

// The key for the secret is left out altogether when the sign-in has none, rather than sent empty.
void sendSignIn(const Accounts::SignIn& signIn, Response& response) {
    nlohmann::json answer{{"orxId", signIn.account}, {"code", signIn.code}};
    if (!signIn.secret.empty())
        answer["anonymousSecret"] = signIn.secret;
    sendJson(answer, response);
}

/// Whom the token of another network proves to be signed in there; none for one that the network hasn't given out, or
/// that is too old.
std::optional<Accounts::External> ownerOf(const std::string& token, const std::string& network) {
    // With exceptions turned off, text that isn't JSON parses to a discarded value. That is no
    // object, so it ends as a default Access and goes through the same checks as a real one.
    const auto text = exchange::openSigned(token);
    const auto owner = text ? nlohmann::json::parse(*text, nullptr, false) : nlohmann::json();
    const auto access = owner.is_object() ? owner.get<exchange::Access>() : exchange::Access();
    // The network must match, so a token given out for one network can't be used for another. The
    // end itself is already too late: a token with end 1000 is taken at 999 and refused at 1000.
    if (access.network != network || access.accountId.empty() || access.end <= std::time(nullptr))
        return {};
    return Accounts::External{network, access.accountId};
}

// The network is captured by value because the handler outlives this call. It reads the first
// group of the route's pattern, so it fits only routes that capture the token there.
Server::StateHandler signInWith(const std::string& network) {
    return [network](State& state, const Request& request, Response& response) {
        if (const auto player = ownerOf(request.matches[1], network))
            sendSignIn(state.accounts.signIn(*player), response);
        else
            response.status = 401;
    };
}

/// Tells whose accounts the ones are that are asked for, and then which of that network the player has linked.
void sendLinks(State& state, const std::string& account, const Request& request, Response& response) {
    using Link = proto::AccountLinkDefinition;
    // Devices ask for one.
    constexpr std::size_t most = 10;
    const auto wanted = readRequest<proto::AccountLinkDefinitions>(request.body).accountLinkDefinitions;
    // Checked before the first lookup: ten are answered, eleven are refused as a whole.
    if (wanted.size() > most)
        throw BadRequest("Nobody has so many accounts");
    proto::AccountLinkDefinitions links;
    for (const Link& asked : wanted) {
        // Each name other than GOOGLE_PLAY is looked up as Facebook. The answer repeats the name
        // that was asked with, not this one.
        const std::string network = asked.networkName == Link::GOOGLE_PLAY ? "google" : "facebook";
        const auto add = [&](const std::string& id, const std::string& owner) {
            links.accountLinkDefinitions.push_back(
                {.externalId = id, .networkName = *asked.networkName, .orxId = owner});
        };
        // An account that nobody here has linked yields no entry, so the answer can be shorter
        // than the question.
        if (const auto owner = state.accounts.accountOf({network, asked.externalId}))
            add(asked.externalId, *owner);
        // The player's own link is added only if it differs, as the lookup above has already
        // covered the same one. If player A has linked f1 and asks for f2, which is B's, the
        // answer holds f2 with B and f1 with A.
        if (const auto own = state.accounts.linkOf(account, network); own && own->id != *asked.externalId)
            add(own->id, account);
    }
    sendMessage(links, response);
}

/// Whom the token in the request proves to be signed in.
std::optional<Accounts::External> provenPlayer(const Request& request) {
    // The header says "googleplus" where accounts are kept under "google"; other types are used as
    // they come and must equal the network in the token.
    const std::string type = request.get_header_value("x-sorbel-account-type");
    return ownerOf(readRequest<proto::CreateLinkRequest>(request.body).accountToken,
                   type == "googleplus" ? "google" : type);
}

void createLink(State& state, const std::string& account, const Request& request, Response& response) {
    const auto player = provenPlayer(request);
    // Besides a valid token, the account named in the header must be the one that the session
    // belongs to, or nothing is linked.
    if (!player || request.get_header_value("x-sorbel-account") != account) {
        response.status = 403;
        return;
    }
    // Each outcome has its own status, and 403 above stays reserved for a failed proof, so the
    // client can tell them apart.
    switch (state.accounts.link(account, *player)) {
    case Accounts::Linking::done:
        return sendJson(nlohmann::json::object(), response);
    case Accounts::Linking::taken:
        response.status = 409;
        return;
    case Accounts::Linking::hasOther:
        response.status = 400;
    }
}

/// Tells what the player would find after signing in with the other network, and nobody else.
void sendLinkedGame(State& state, const std::string&, const Request& request, Response& response) {
    // The session's own account isn't used, since the answer is about the account that the token
    // leads to.
    const auto player = provenPlayer(request);
    if (!player) {
        response.status = 403;
        return;
    }
    const Player game = state.players.find(state.accounts.accountOf(*player).value_or(""));
    sendMessage(proto::GameSummary{.level = game.stats.xp->level, .coins = game.coins}, response);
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
                    const auto wanted = readRequest<proto::AuthRequest>(request.body);
                    // Read anew for each request and used twice, so that the expiry told to the
                    // client is the one that authorize was given.
                    const std::uint32_t hours = server.sessionHours;
                    const auto token =
                        state.accounts.authorize(wanted.orxId, wanted.accessCode, wanted.deviceId, hours);
                    if (token)
                        sendMessage(proto::AuthResponse{.sessionToken = *token, .tokenExpiry = hours}, response);
                    else
                        response.status = 400;
                }));
    server.post("get_link", "/rest/account/links", server.forPlayer(sendLinks));
    server.post("create_link", "/rest/account/link", server.forPlayer(createLink));
    server.post("get_linked_game", "/rest/account/linked", server.forPlayer(sendLinkedGame));
    // The handler adds nothing: what matters is how forPlayer treats the request before calling
    // it.
    server.get("session", "/rest/session",
               server.forPlayer([](State&, const std::string&, const Request&, Response&) {}));

    // Always the same for a device, as it names itself.
    server.get("tessikId", "/rest/tessik/identity", [](const Request& request, Response& response) {
        // When both are given, idfv goes first. The uid takes at most 32 letters of it, which
        // makes 37 with its prefix.
        const std::string device = request.get_param_value(request.has_param("idfv") ? "idfv" : "androidId");
        // Others that the game tells it to take 64 letters at the most.
        sendJson({{"ombrixDeviceId", "device-" + device}, {"uid", "user-" + device.substr(0, 32)}}, response);
    });
}

} // namespace server
