#pragma once

#include "brisnel/error/Awaited.h"
#include "platform/context/Injector.h"
#include "platform/core/Signal.h"
#include "platform/runtime/Error.h"
#include "sorbel/rest/RestAnswer.h"

#include <deque>
#include <functional>

namespace brisnel {

/// The one way to ask a server. What can be asked is a struct that says all about it:
///
///     /// Asks what has come for the player.
///     struct GetGifts {
///         static constexpr const char* endpoint = "get_gifts";
///         using Answer = proto::Gifts;
///         std::string player;
///
///         void write(Record& values) const { values.set("player", player); }
///         static void check(const Answer& gifts);
///     };
///
///     server().ask(GetGifts{player}, bound<&Gifts::onGifts>(this), bound<&Gifts::onFailure>(this));
///
/// The endpoint is one of config/rest_config.xml, and takes what write() sets. check() throws when the answer lacks
/// what it has to hold: then it is a failure. An answer that isn't a message of the protocol is what `Answer read(const
/// RestAnswer&) const` makes of it, which throws in the same way. Without an Answer, all that counts is that
/// one came. Good ones have the status 200 or 202, and the one that the request names: `static constexpr int consent =
/// HTTP_201_CREATED`.
///
/// A failure is for the caller alone. The few requests that the player waits for say so:
///
///         static constexpr bool holdsGame = true;
///
/// These are sent again until there is a good answer, and meanwhile the player is told. They only fail by a status that
/// they name: `static constexpr int refusal = HTTP_404_NOT_FOUND`. A 409 tells of another device, unless it is named.
///
/// What needs a session belongs to the player who is there when it is asked. Once another one is, or the same after
/// another device, it has failed, and nobody takes an answer for one about the player who is there now.
class Server : public Described<Server, Object> {
    template <class Request>
    struct HandlerOf {
        using Type = Callback<void()>;
    };
    template <class Request>
        requires requires { typename Request::Answer; }
    struct HandlerOf<Request> {
        using Type = Callback<void(const typename Request::Answer&)>;
    };

public:
    /// What becomes of a request while the player has no session: `static constexpr auto session`.
    enum class Session {
        /// It waits for the next one, unless it says anything else.
        awaited,
        /// It fails, since nobody needs a late answer.
        present,
        /// It goes without.
        none,
    };

    using FailureHandler = Callback<void(const RestAnswer&)>;

    /// Calls one of the two back, later.
    template <class Request>
    void ask(const Request& request, typename HandlerOf<Request>::Type onAnswer = {}, FailureHandler onFailure = {});

    /// There is a session: sends what has waited for it.
    void onSession();

    /// Tells what is asked: the endpoint and the values.
    Signal<const std::string&, const Record&> asked;
    /// A request has woken the device's radio, which now stays on for some seconds, whatever is sent. Who has something
    /// to say that could wait says it now, rather than wake it again.
    Signal<> radioAwoke;

protected:
    /// A request, until it has its answer.
    struct Question : Described<Question, Awaited> {
        const char* endpoint = nullptr;
        Session session = Session::awaited;
        bool holdsGame = false;
        std::optional<int> refusal = {}, consent = {};
        /// Whose it is, as AuthService::stay() counts; 0 until anybody plays.
        int stay = 0;
        std::shared_ptr<Record> values = record();
        /// Gives back how a good answer is handed on. Throws when it isn't one.
        std::function<std::function<void()>(const RestAnswer&)> read;
        FailureHandler onFailure;
    };
    using QuestionPointer = std::shared_ptr<Question>;

    virtual void pose(const QuestionPointer& question);

private:
    template <class Request>
    static std::shared_ptr<const typename Request::Answer> read(const Request& request, const RestAnswer& answer);

    /// Ends what was asked by a player who isn't there any more.
    bool endForOther(const Question& question);
    void send(const QuestionPointer& question);
    void noteSending();
    void receive(const QuestionPointer& question, RestAnswer answer);
    /// False when the answer isn't a good one.
    bool accept(const Question& question, RestAnswer& answer);
    void refuse(const QuestionPointer& question, const RestAnswer& answer);
    void end(const Question& question, const RestAnswer& refusal);
    static std::string describe(const Question& question, const RestAnswer& refusal);

    std::deque<QuestionPointer> _waiting;
    /// When the last request went out; none yet.
    std::optional<double> _lastSending;
};

/// The application's.
inline Server& server() {
    return *Injector::current().get<Server>();
}

template <class Request>
void Server::ask(const Request& request, typename HandlerOf<Request>::Type onAnswer, FailureHandler onFailure) {
    const auto question = create<Question>();
    question->endpoint = request.endpoint;
    if constexpr (requires { request.session; })
        question->session = request.session;
    if constexpr (requires { request.holdsGame; })
        question->holdsGame = request.holdsGame;
    if constexpr (requires { request.refusal; })
        question->refusal = request.refusal;
    if constexpr (requires { request.consent; })
        question->consent = request.consent;
    if constexpr (requires { request.write(*question->values); })
        request.write(*question->values);
    question->read = [request, onAnswer = std::move(onAnswer)](const RestAnswer& answer) {
        if constexpr (requires { typename Request::Answer; })
            return std::function<void()>([onAnswer, content = read(request, answer)] { onAnswer(*content); });
        else
            return std::function<void()>([onAnswer] { onAnswer(); });
    };
    question->onFailure = std::move(onFailure);
    asked.dispatch(question->endpoint, *question->values);
    pose(question);
}

template <class Request>
std::shared_ptr<const typename Request::Answer> Server::read(const Request& request, const RestAnswer& answer) {
    using Answer = typename Request::Answer;
    if constexpr (requires { request.read(answer); }) {
        return std::make_shared<const Answer>(request.read(answer));
    } else {
        const std::shared_ptr<const Answer> message = answer.as<Answer>();
        if (!message)
            throw Error("The answer is of another kind");
        if constexpr (requires { request.check(*message); })
            request.check(*message);
        return message;
    }
}

} // namespace brisnel
