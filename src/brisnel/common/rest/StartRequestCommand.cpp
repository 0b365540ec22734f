/*
 * Repeats a start request once without its session token when that is refused, and turns the other
 * known failures into a message with another try.
 */
#include "brisnel/common/rest/StartRequestCommand.h"

namespace brisnel {

using sorbel::RestAnswer;

void StartRequestCommand::populate() {
    RestServiceCommand::populate();
    if (_isSessionRefused)
        session().remove("sessionToken");
}

void StartRequestCommand::processResponse(const RestAnswer& answer) {
    // Only the first 401 gets here; a second one falls through to the message below.
    if (answer.status == HTTP_401_UNAUTHORIZED && !std::exchange(_isSessionRefused, true))
        return execute();
    // A 200 that can't be read is treated like a 500.
    const bool isUnreadable = answer.status == HTTP_200_OK && !answer.isSuccess();
    switch (isUnreadable ? HTTP_500_INTERNAL_SERVER_ERROR : answer.status) {
    case HTTP_202_ACCEPTED:
    case HTTP_401_UNAUTHORIZED:
    case HTTP_409_CONFLICT:
    case HTTP_500_INTERNAL_SERVER_ERROR:
        return processHttpInternalServerError(answer);
    default:
        return RestServiceCommand::processResponse(answer);
    }
}

} // namespace brisnel
