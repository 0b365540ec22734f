#include "brisnel/common/rest/StartRequestCommand.h"

#include "platform/runtime/Error.h"

namespace brisnel {

using sorbel::RestAnswer;

void StartRequestCommand::populate() {
    RestServiceCommand::populate();
    if (_isSessionRefused)
        session().remove("sessionToken");
}

void StartRequestCommand::processResponse(const RestAnswer& answer) {
    if (answer.status == HTTP_401_UNAUTHORIZED && !std::exchange(_isSessionRefused, true))
        return execute();
    switch (answer.status) {
    case HTTP_200_OK:
        return take(answer);
    case HTTP_202_ACCEPTED:
    case HTTP_401_UNAUTHORIZED:
    case HTTP_409_CONFLICT:
        return processHttpInternalServerError(answer);
    default:
        return RestServiceCommand::processResponse(answer);
    }
}

void StartRequestCommand::take(const RestAnswer& answer) {
    try {
        if (!answer.isSuccess())
            throw platform::Error(answer.failure);
        read(answer);
    } catch (const std::exception& error) {
        return processHttpInternalServerError({.status = answer.status, .failure = error.what()});
    }
    proceed();
}

} // namespace brisnel
