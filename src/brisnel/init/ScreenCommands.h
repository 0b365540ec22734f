#pragma once

#include "platform/context/Command.h"
#include "proto/Navigation.h"
#include "sorbel/core/ClassMap.h"
#include "sorbel/game/ScreenNavigationContext.h"
#include "sorbel/game/ScreenNavigationEvents.h"

namespace brisnel {

/// Gives the navigation the screens that the configuration "nav" lists. It needs the sound and the player's catalogue,
/// which the loaders of the screens ask for.
class LoadNavigationConfigCommand : public Described<LoadNavigationConfigCommand, Command> {
public:
    void execute() override;

private:
    void addScreen(const proto::NavigationTemplateKeys& screen);

    Shared<ClassMap> _classes;
    Shared<ScreenNavigationContext> _navigation;
};

/// Tells the player that a screen can't be shown. When there is none to go back to, home is tried again afterwards.
class TellOfFailedScreenCommand : public CommandOn<TellOfFailedScreenCommand, ScreenFailed> {
public:
    void execute(const ScreenFailed& failure) override;

private:
    Shared<ScreenNavigationContext> _navigation;
};

} // namespace brisnel
