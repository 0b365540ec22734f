#pragma once

#include "platform/context/Command.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

/// Tells the player that a screen can't be shown. When there is none to go back to, home is tried again afterwards.
class TellOfFailedScreenCommand : public Described<TellOfFailedScreenCommand, Command> {
public:
    void execute() override;

private:
    Shared<ScreenNavigationContext> _navigation;
    Shared<TextLocalizer> _texts;
};

} // namespace brisnel
