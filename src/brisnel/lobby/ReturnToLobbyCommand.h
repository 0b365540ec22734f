#pragma once

#include "brisnel/common/model/BrisnelConfigModel.h"
#include "platform/context/Command.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

/// The back key leads from a machine to the lobby of its suite. A dialog that is open is closed first.
class ReturnToLobbyCommand : public platform::Described<ReturnToLobbyCommand, platform::Command> {
public:
    explicit ReturnToLobbyCommand(const platform::Event& backKey) : _backKey(backKey) {}

    void execute() override;

private:
    const platform::Event& _backKey;
    platform::Shared<BrisnelConfigModel> _catalogue;
    platform::Shared<sorbel::MainViewManager> _views;
    platform::Shared<sorbel::ScreenNavigationContext> _navigation;
};

} // namespace brisnel
