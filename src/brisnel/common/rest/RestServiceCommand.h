#pragma once

#include "brisnel/common/rest/RestServiceCommandEvent.h"
#include "platform/context/Command.h"

namespace brisnel {

/// The status codes that mean something to the game.
enum HttpStatus {
    HTTP_0_UNKNOWN = 0,
    HTTP_200_OK = 200,
    HTTP_201_CREATED = 201,
    HTTP_202_ACCEPTED = 202,
    HTTP_400_BAD_REQUEST = 400,
    HTTP_401_UNAUTHORIZED = 401,
    HTTP_404_NOT_FOUND = 404,
    HTTP_409_CONFLICT = 409,
    HTTP_410_GONE = 410,
    HTTP_500_INTERNAL_SERVER_ERROR = 500,
};

/// Sends the request that an event asks for, and does with the answer what its status calls for. Each request of the
/// game is a command derived from this one, which replaces the steps that differ.
class RestServiceCommand : public platform::Described<RestServiceCommand, platform::Command> {
public:
    explicit RestServiceCommand(const RestServiceCommandEvent& event)
        : _event(std::static_pointer_cast<RestServiceCommandEvent>(event.clone())) {}

    /// May run again, after an alert or when the session allows it.
    void execute() override;

protected:
    /// Fills in the values of the request. Overrides call their base's first.
    virtual void populate();
    /// Has the server answer in the protocol's messages.
    void populateRequestDataWithProtobufAcceptHeader() { data().set("Accept", "application/x-protobuf"); }

    /// Reads the answer, tells the sender of the event, and goes on with processResponse().
    virtual void onAnswer(const sorbel::RestAnswer& answer);
    void tellSender(const sorbel::RestAnswer& answer);
    /// Looks for what a good answer has to hold. Throws when it isn't there: then the answer is one that can't be read.
    virtual void read(const sorbel::RestAnswer&) {}
    /// Chooses one of the steps below.
    virtual void processResponse(const sorbel::RestAnswer& answer);

    /// Status 200, with an answer that could be read.
    virtual void onSuccessHandler(const sorbel::RestAnswer&) {}
    virtual void processHttpAccepted(const sorbel::RestAnswer&) {}
    virtual void processHttpUnauthorized(const sorbel::RestAnswer&) {}
    virtual void processHttpConflict(const sorbel::RestAnswer& answer);
    /// Tells the player, who can try again.
    virtual void processHttpInternalServerError(const sorbel::RestAnswer& answer);
    /// For no answer, one that can't be read, and every other status.
    virtual void processNetworkError(const sorbel::RestAnswer& answer);

    const RestServiceCommandEvent& event() const { return *_event; }
    platform::Record& data() { return *_event->data; }
    /// The values that the endpoints take from the session.
    platform::Record& session() { return *_session; }
    /// A line for the log.
    std::string failureOf(const sorbel::RestAnswer& answer) const;

    /// A shared object, asked for when it is needed: services hold commands that wait, so a command doesn't hold them.
    template <class T>
    T& shared() const {
        return *injector().template get<T>();
    }

private:
    std::function<void()> retry();

    std::shared_ptr<RestServiceCommandEvent> _event;
    std::shared_ptr<platform::Record> _session = platform::record();
};

} // namespace brisnel
