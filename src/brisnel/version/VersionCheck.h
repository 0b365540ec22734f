#pragma once

#include "brisnel/common/rest/GameServerCommand.h"

namespace brisnel {

/// Asks the server whether this version may still play, and tells the player when there is a newer one.
class VersionCheckServerCommand : public platform::Described<VersionCheckServerCommand, GameServerCommand> {
public:
    using Described::Described;

protected:
    void processResponse(const sorbel::RestAnswer& answer) override;

private:
    void suggestUpdate();
    /// Never goes away.
    void demandUpdate();
    std::function<void()> openStore();
};

} // namespace brisnel
