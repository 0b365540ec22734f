#pragma once

#include "platform/context/Command.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

/// Tells the player that a screen can't be shown. When there is none to go back to, home is tried again afterwards.
class TellOfFailedScreenCommand : public platform::Described<TellOfFailedScreenCommand, platform::Command> {
public:
    explicit TellOfFailedScreenCommand(std::shared_ptr<sorbel::ScreenNavigationContext> navigation)
        : _navigation(std::move(navigation)) {}

    void execute() override;

private:
    std::shared_ptr<sorbel::ScreenNavigationContext> _navigation;
};

} // namespace brisnel
