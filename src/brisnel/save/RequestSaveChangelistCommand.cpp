/*
 * Sends one batch of changes, and turns whatever answer comes into a SaveResponseEvent on the bus.
 * All handlers end up in tell, which adds the status and the number of the attempt. A conflict or
 * an error is told there first, and only then shown to the player.
 */
#include "brisnel/save/RequestSaveChangelistCommand.h"

#include "brisnel/error/ErrorHandlingService.h"
#include "brisnel/login/LoginModel.h"
#include "brisnel/save/SaveResponseEvent.h"
#include "brisnel/session/SessionConflictHandler.h"
#include "platform/core/Log.h"

namespace brisnel {
namespace {

using sorbel::RestAnswer;

} // namespace

// Without a signed-in Facebook account that has an id, no facebookId is set here.
void RequestSaveChangelistCommand::populate() {
    GameServerCommand::populate();
    const auto facebook = shared<LoginModel>().endpoint(LoginEndpointType::FACEBOOK);
    if (facebook && facebook->isLoggedIn() && !facebook->accountId().empty())
        data().set("facebookId", facebook->accountId());
}

// A good answer has an empty body. One with a body, say with status 200, goes through
// processNetworkError: it is told as SAVE_FAILED, still with 200, and an error is displayed.
void RequestSaveChangelistCommand::onSuccessHandler(const RestAnswer& answer) {
    // Whatever the server says, it isn't that it has accepted the changes.
    if (!answer.body.empty())
        processNetworkError({.status = answer.status, .failure = "Invalid Server Response"});
    else
        tell(SaveResponseEvent::SAVE_SUCCESSFUL, answer);
}

// Listeners get the same event as for a plain success; only the status can tell them apart.
void RequestSaveChangelistCommand::processHttpAccepted(const RestAnswer& answer) {
    platform::logError("Save revision out of sync.  Client sent a save revision greater than the expected server save "
                       "revision. Server accepted save request to permit uninterrupted play.");
    tell(SaveResponseEvent::SAVE_SUCCESSFUL, answer);
}

void RequestSaveChangelistCommand::processHttpUnauthorized(const RestAnswer& answer) {
    // The new sign-in waits for the save service, which waits for this outcome.
    GameServerCommand::processHttpUnauthorized(answer);
    tell(SaveResponseEvent::SAVE_PENDING_REAUTH, answer);
}

void RequestSaveChangelistCommand::processHttpConflict(const RestAnswer& answer) {
    tell(SaveResponseEvent::SAVE_FAILED, answer);
    shared<SessionConflictHandler>().showSessionConflictWarning();
}

void RequestSaveChangelistCommand::processHttpInternalServerError(const RestAnswer& answer) {
    tell(SaveResponseEvent::SAVE_FAILED, answer);
    shared<ErrorHandlingService>().displayServerError(failureOf(answer), nullptr);
}

void RequestSaveChangelistCommand::processNetworkError(const RestAnswer& answer) {
    tell(SaveResponseEvent::SAVE_FAILED, answer);
    shared<ErrorHandlingService>().displayNetworkError(failureOf(answer), nullptr);
}

// The attempt comes from the command's own data and goes back unchanged, so that a late answer can
// be told from the one to a newer request.
void RequestSaveChangelistCommand::tell(const char* outcome, const RestAnswer& answer) {
    bus().dispatchEvent(SaveResponseEvent(outcome, answer.status, data().get("attempt").as<int>()));
}

} // namespace brisnel
