#pragma once

#include "brisnel/common/rest/GameServerCommand.h"
#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// Asks the server whether this version may still play, and tells the player when there is a newer one.
class VersionCheckServerCommand : public platform::Described<VersionCheckServerCommand, GameServerCommand> {
public:
    using Described::Described;

protected:
    void processResponse(const sorbel::RestAnswer& answer) override;

private:
    void suggestUpdate();
    /// Comes back whenever it is dismissed.
    void demandUpdate();
};

class VersionSetupCommand : public platform::Described<VersionSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
