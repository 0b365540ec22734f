#pragma once

#include "platform/context/Command.h"

namespace brisnel {

/// Has the game know who this device and its user are. It asks the server unless that is known; when that fails, the
/// identity of an earlier run stands in, or the game asks again later.
class CheckForTessikIdCommand : public Described<CheckForTessikIdCommand, Command> {
public:
    void execute() override;

private:
    void askAgainLater();
};

} // namespace brisnel
