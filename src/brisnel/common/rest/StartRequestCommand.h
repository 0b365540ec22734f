#pragma once

#include "brisnel/common/rest/RestServiceCommand.h"

namespace brisnel {

/// A request whose answer the game can't start without, and that needs no session. Whatever the server answers instead,
/// the player is told and can try again.
class StartRequestCommand : public platform::Described<StartRequestCommand, RestServiceCommand> {
public:
    using Described::Described;

protected:
    void populate() override;
    void processResponse(const sorbel::RestAnswer& answer) override;

private:
    /// The session of an earlier run is over, and goes with the request no longer.
    bool _isSessionRefused = false;
};

} // namespace brisnel
