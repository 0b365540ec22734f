/*
 * Sends the request that an event stands for and deals with its answer. execute() fills in the
 * data and the session, then calls the endpoint, with onAnswer() for success and failure alike.
 * There the answer is read, the sender's callback is told, and processResponse() picks a handler
 * by status, which derived commands may override. The error handlers pass on a retry that goes
 * through execute() again.
 */
#include "brisnel/common/rest/RestServiceCommand.h"

#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "brisnel/common/rest/RestEvents.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "platform/core/Log.h"
#include "sorbel/core/DataEvent.h"

namespace brisnel {
namespace {

using sorbel::RestAnswer;

} // namespace

void RestServiceCommand::execute() {
    if (!event().endpointId())
        throw std::invalid_argument("No endpoint answers the event " + event().type().text());
    // Done at each execution, so a retry carries the session token that AuthService holds by then.
    populate();
    // Holds the command by shared ownership, so that it still exists when the answer comes.
    const auto onAnswer = [self = sharedFrom(this)](const RestAnswer& answer) { self->onAnswer(answer); };
    shared<sorbel::RESTServiceManager>().callEndpoint(event().endpointId(), event().data, onAnswer, onAnswer,
                                                      {{"session", _session}});
}

void RestServiceCommand::populate() {
    data().set("device_platform", shared<DevicePlatformService>().getDevicePlatform());
    data().set("version", shared<BuildConfigModel>().clientVersionWithSnapshotRemoved());
    session().set("sessionToken", shared<AuthService>().sessionToken());
}

void RestServiceCommand::onAnswer(const RestAnswer& received) {
    RestAnswer answer = received;
    if (answer.isSuccess())
        try {
            read(answer);
        } catch (const std::exception& error) {
            // An answer that read() can't take keeps its status but gains a failure text, so
            // sender and handlers get the reason.
            answer.failure = error.what();
        }
    tellSender(answer);
    processResponse(answer);
}

void RestServiceCommand::tellSender(const RestAnswer& answer) {
    // Either callback may be empty; then the sender hears nothing, and processResponse() still
    // runs.
    if (const auto& callback = answer.isSuccess() ? event().onSuccess : event().onFailure)
        callback(answer);
}

void RestServiceCommand::processResponse(const RestAnswer& answer) {
    // A good status over an answer that can't be read is no answer.
    const bool isUnreadable = !answer.isSuccess() && answer.status < HTTP_400_BAD_REQUEST;
    // A 200 that couldn't be read becomes 0 here and ends in processNetworkError(), instead of
    // passing for a success. Statuses without a case, such as 404, end there too.
    switch (isUnreadable ? HTTP_0_UNKNOWN : answer.status) {
    case HTTP_200_OK:
        return onSuccessHandler(answer);
    case HTTP_202_ACCEPTED:
        return processHttpAccepted(answer);
    case HTTP_401_UNAUTHORIZED:
        return processHttpUnauthorized(answer);
    case HTTP_409_CONFLICT:
        return processHttpConflict(answer);
    case HTTP_500_INTERNAL_SERVER_ERROR:
        return processHttpInternalServerError(answer);
    default:
        return processNetworkError(answer);
    }
}

void RestServiceCommand::processHttpConflict(const RestAnswer&) {
    platform::logWarn("Unauthorized. There is another session that is active: {}", event().endpointId());
    bus().dispatchEvent(platform::Event(RestEvents::SESSION_VALIDATION_FAILURE));
}

void RestServiceCommand::processHttpInternalServerError(const RestAnswer& answer) {
    shared<ErrorHandlingService>().displayServerError(failureOf(answer), retry());
}

void RestServiceCommand::processNetworkError(const RestAnswer& answer) {
    shared<ErrorHandlingService>().displayNetworkError(failureOf(answer), retry());
}

std::string RestServiceCommand::failureOf(const RestAnswer& answer) const {
    return fmt::format("{}: status {}. {}", event().endpointId(), answer.status, answer.failure);
}

std::function<void()> RestServiceCommand::retry() {
    // Calls the virtual execute(), so a command that needs a session checks for it again before
    // sending.
    return [self = sharedFrom(this)] { self->execute(); };
}

} // namespace brisnel
