/*
 * Runs the steps of signing in: first an account, then a session of the game server for it. Each
 * command fills in its values in populate(), and processResponse() leads the answer to accept(),
 * to refuse() or to the question whether the player wants to try again. AuthService receives the
 * results and counts the sign-ins, by which a command notices that its own is out of date.
 */
#include "brisnel/common/rest/SignInCommands.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/rest/RestEvents.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "brisnel/login/GoogleEvents.h"
#include "brisnel/login/IGoogleGamesService.h"
#include "brisnel/login/LoginModel.h"
#include "brisnel/tessik/TessikIdentity.h"
#include "platform/runtime/Error.h"
#include "sorbel/core/DataEvent.h"

namespace brisnel {

using platform::record;
using sorbel::RestAnswer;

void AuthFlowCommand::populate() {
    RestServiceCommand::populate();
    // Noted at the first run only. If a later run took the current number, an outdated command
    // would pass for part of the newer sign-in.
    if (!_signIn)
        _signIn = shared<AuthService>().signIns();
}

void AuthFlowCommand::processResponse(const RestAnswer& answer) {
    // Another sign-in has begun since, so this answer is dropped without a word to the service,
    // whose state now belongs to the newer one.
    if (_signIn != shared<AuthService>().signIns())
        return;
    // Both have to hold: a 200 for which isSuccess() is false is refused, not accepted. Only
    // status 0 counts as no answer.
    const bool isGood = answer.isSuccess() && (answer.status == HTTP_200_OK || answer.status == HTTP_202_ACCEPTED);
    if (answer.status == HTTP_0_UNKNOWN)
        processNetworkError(answer);
    else if (isGood)
        accept(answer);
    else
        refuse(answer);
}

void AuthFlowCommand::refuse(const RestAnswer& answer) {
    // The service learns whether it was a 401, and its result decides whether signing in starts
    // over here.
    if (shared<AuthService>().onFailure(answer.status == HTTP_401_UNAUTHORIZED))
        shared<AuthService>().signInAgain();
}

void OrxOAuthCommand::populate() {
    AuthFlowCommand::populate();
    session().set("gameId", CommonIdentifiers::GAME_ID);
    session().set("anonymousSecret", shared<AuthService>().anonymousSecret());
    if (const auto facebook = shared<LoginModel>().endpoint(LoginEndpointType::FACEBOOK))
        session().set("facebookAccessToken", facebook->accessToken());
}

void OrxOAuthCommand::read(const RestAnswer& answer) {
    if (sorbel::textIn(answer.json, "orxId").empty() || sorbel::textIn(answer.json, "code").empty())
        throw platform::Error("The sign-in lacks the account or the code for a session");
}

void OrxOAuthCommand::accept(const RestAnswer& answer) {
    shared<AuthService>().onAuthFlowSuccessHandler(answer.json);
}

void OrxOAuthGoogleCommand::execute() {
    // While the session is being refreshed, the first run only fetches a token. That sets the
    // flag, so the run that follows gets past this check and sends the request.
    if (!_hasRefreshedAccessToken && shared<AuthService>().isRefreshingSession())
        refreshAccessToken({});
    else
        OrxOAuthCommand::execute();
}

void OrxOAuthGoogleCommand::populate() {
    OrxOAuthCommand::populate();
    session().set("googleAccessToken", shared<IGoogleGamesService>().accessToken());
}

void OrxOAuthGoogleCommand::processResponse(const RestAnswer& answer) {
    // The flag allows one refresh for each command. A second failure goes to the usual handling,
    // instead of round in a circle.
    if (answer.isSuccess() || _hasRefreshedAccessToken)
        OrxOAuthCommand::processResponse(answer);
    else
        refreshAccessToken(answer);
}

void OrxOAuthGoogleCommand::refreshAccessToken(const RestAnswer& answer) {
    const auto command = sharedFrom(this);
    // The service answers with one of the two events. The other may come later, but for another command.
    const auto isFirst = [command] { return !std::exchange(command->_hasRefreshedAccessToken, true); };
    // Both listeners are in place before the service is asked, so an answer that comes at once
    // isn't missed. They hold the command, which keeps it alive until then. If the refresh fails,
    // the answer that led here is handled as it stands.
    bus().once<GoogleTokenRefreshed>([=] {
        if (isFirst())
            command->execute();
    });
    bus().once<GoogleTokenRefreshFailed>([=] {
        if (isFirst())
            command->OrxOAuthCommand::processResponse(answer);
    });
    shared<IGoogleGamesService>().refreshAccessToken();
}

void AuthorizeCommand::populate() {
    AuthFlowCommand::populate();
    // Counted before the early return below, so that refuse() can tell a first run from a repeated
    // one even without a cached identity.
    ++_attempts;
    populateRequestDataWithProtobufAcceptHeader();
    const auto& identity = shared<TessikIdentity>();
    if (!identity.isCached())
        return;
    data().set("tessikId", identity.cachedTessikUserId());
    data().set("ombrixDeviceId", identity.cachedOmbrixDeviceId());
}

void AuthorizeCommand::read(const RestAnswer& answer) {
    if (answer.as<proto::AuthResponse>()->sessionToken->empty())
        throw platform::Error("The authorisation lacks a session");
}

void AuthorizeCommand::accept(const RestAnswer& answer) {
    // Listeners want to see the session as it was before.
    bus().dispatchEvent(platform::Event(RestEvents::AUTHORIZE_SUCCESS));
    shared<AuthService>().onAuthorizedHandler(*answer.as<proto::AuthResponse>());
}

void AuthorizeCommand::refuse(const RestAnswer& answer) {
    // The server doesn't take this sign-in, and wouldn't take the next at once. But when the player was asked to try
    // again, it may just have become too old.
    if (answer.status != HTTP_400_BAD_REQUEST || _attempts > 1)
        return AuthFlowCommand::refuse(answer);
    // The result is ignored here: it is the player's choice that starts signInAgain(), not the
    // service.
    shared<AuthService>().onFailure();
    shared<ErrorHandlingService>().displayNetworkError(
        failureOf(answer), [self = sharedFrom(this)] { self->shared<AuthService>().signInAgain(); });
}

} // namespace brisnel
