#pragma once

#include "brisnel/common/model/BrisnelConfigModel.h"
#include "platform/context/Command.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

/// Leads from a machine to the lobby of its suite.
class ReturnToLobbyCommand : public platform::Described<ReturnToLobbyCommand, platform::Command> {
public:
    void execute() override;

private:
    platform::Shared<BrisnelConfigModel> _catalogue;
    platform::Shared<sorbel::ScreenNavigationContext> _navigation;
};

} // namespace brisnel
