/*
 * Carries a question from its asking to a good answer or a failure. pose() decides whether it goes
 * out, waits for a session or fails; receive() sorts what comes back, and either hands it on, ends
 * the question or leaves it to the error service, which can pose it again. The question keeps its
 * values and its stay meanwhile, so a new attempt is checked against the player who is there by
 * then.
 */
#include "brisnel/common/rest/Server.h"

#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/ServerEvents.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "brisnel/common/rest/HttpStatus.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "platform/context/Bus.h"
#include "platform/core/Log.h"
#include "platform/runtime/Clock.h"
#include "platform/runtime/Loop.h"
#include "platform/runtime/Timer.h"
#include "sorbel/rest/RESTServiceManager.h"

namespace brisnel {
namespace {

/// What the server needs may itself need the server, or come later.
template <class T>
T& shared() {
    return *Injector::current().get<T>();
}

/// With any other status, something else has answered in the server's place, or nothing at all.
ErrorHandlingService::Cause causeOf(int status) {
    switch (status) {
    case HTTP_200_OK:
    case HTTP_202_ACCEPTED:
    case HTTP_401_UNAUTHORIZED:
    case HTTP_409_CONFLICT:
    case HTTP_500_INTERNAL_SERVER_ERROR:
        return ErrorHandlingService::Cause::server;
    default:
        return ErrorHandlingService::Cause::network;
    }
}

} // namespace

void Server::pose(const QuestionPointer& question) {
    // Noted only while it is 0, so a question that is posed again still belongs to the player it
    // was first posed for.
    if (question->session != Session::none && question->stay == 0)
        question->stay = shared<AuthService>().stay();
    if (endForOther(*question))
        return;
    if (question->session == Session::none || shared<AuthService>().state() == AuthStates::AUTHORIZED)
        send(question);
    else if (question->session == Session::awaited)
        _waiting.push_back(question);
    else
        after(0, bound(this, [this, question] { refuse(question, {.failure = "There is no session"}); }));
}

// A stay of 0 fits every player, and questions that need no session keep it. One noted at stay 3
// ends here once the service counts 4.
bool Server::endForOther(const Question& question) {
    const bool isForOther = question.stay != 0 && question.stay != shared<AuthService>().stay();
    if (isForOther)
        end(question, {.failure = "Another player is there"});
    return isForOther;
}

void Server::onSession() {
    // The queue is emptied before the first question is posed, since pose() can put one back into
    // it, which would upset a loop over the queue itself.
    for (const QuestionPointer& question : std::exchange(_waiting, {}))
        Loop::current().guard([&] { pose(question); });
}

void Server::send(const QuestionPointer& question) {
    Record& values = *question->values;
    values.set("device_platform", nameOf(shared<DevicePlatformService>().getDevicePlatform()));
    values.set("version", shared<BuildConfigModel>().clientVersionWithSnapshotRemoved());
    if (question->session != Session::none)
        values.set("Accept", "application/x-protobuf");
    // A question that is sent again brings its old values along. Without this, it would still
    // carry the earlier token when there is none now.
    values.remove("sessionToken");
    if (const std::string& token = shared<AuthService>().sessionToken(); !token.empty())
        values.set("sessionToken", token);
    const auto onAnswer = [this, question](const RestAnswer& answer) { receive(question, answer); };
    // Some of the values are the session's, as the endpoints see it.
    shared<RESTServiceManager>().callEndpoint(question->endpoint, question->values, onAnswer, onAnswer,
                                              {{"session", question->values}});
    noteSending();
}

void Server::noteSending() {
    // Counts from the latest sending, not from the last waking: after requests at 0, 8,000 and
    // 17,000 ms only the first one signals, and one at 28,000 ms does again. The time is stored
    // before the signal, so a listener that sends at once doesn't set it off a second time.
    constexpr double radioStaysOnMs = 10'000;
    const double now = Clock::current().sinceStart();
    const std::optional<double> last = std::exchange(_lastSending, now);
    if (!last || now - *last > radioStaysOnMs)
        radioAwoke.dispatch();
}

void Server::receive(const QuestionPointer& question, RestAnswer answer) {
    if (endForOther(*question))
        return;
    const bool isGood = accept(*question, answer);
    shared<Bus>().tell(ServerAnswered{isGood || isRefusal(answer.status)});
    if (isGood)
        return;
    // Who starts the game takes the session back that another device has.
    const bool isSessionOver =
        answer.status == HTTP_401_UNAUTHORIZED || (answer.status == HTTP_409_CONFLICT && question->holdsGame);
    // Goes to the front, ahead of those that already wait, and before reauthenticate() is called,
    // so that it is in the queue when the next session comes. A late 409 for a token that has
    // since been replaced doesn't make the player give way below.
    if (isSessionOver && question->session == Session::awaited)
        _waiting.push_front(question);
    else
        refuse(question, answer);
    // By now, a save that it would wait for has ended.
    if (isSessionOver)
        shared<AuthService>().reauthenticate();
    else if (answer.status == HTTP_409_CONFLICT && answer.status != question->refusal &&
             question->values->get("sessionToken").text() == shared<AuthService>().sessionToken())
        shared<AuthService>().giveWay();
}

bool Server::accept(const Question& question, RestAnswer& answer) {
    const bool isConsent =
        answer.status == HTTP_200_OK || answer.status == HTTP_202_ACCEPTED || answer.status == question.consent;
    if (!answer.isSuccess() || !isConsent)
        return false;
    // Reading and handing on are kept apart: only what read() throws makes the answer a bad one.
    // An exception from the caller's own handler passes through, rather than being taken for an
    // unreadable answer and sent again.
    std::function<void()> handOn;
    try {
        handOn = question.read(answer);
    } catch (const std::exception& error) {
        answer.failure = error.what();
        return false;
    }
    shared<ErrorHandlingService>().withdraw(question);
    handOn();
    return true;
}

void Server::refuse(const QuestionPointer& question, const RestAnswer& answer) {
    // A refusal that isn't named equals no status, so such a question is tried again whatever
    // came. With refusal = 404, a 404 ends it and a 500 doesn't. Trying again goes through pose(),
    // which looks at the player and the session anew.
    if (!question->holdsGame || answer.status == question->refusal)
        end(*question, answer);
    else
        shared<ErrorHandlingService>().tryAgain(question, causeOf(answer.status), describe(*question, answer),
                                                [this, question] { pose(question); });
}

void Server::end(const Question& question, const RestAnswer& refusal) {
    logWarn("{}", describe(question, refusal));
    shared<ErrorHandlingService>().withdraw(question);
    question.onFailure(refusal);
}

std::string Server::describe(const Question& question, const RestAnswer& refusal) {
    return fmt::format("{}: status {}. {}", question.endpoint, refusal.status, refusal.failure);
}

} // namespace brisnel
