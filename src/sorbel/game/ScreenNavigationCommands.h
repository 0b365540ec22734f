/*
 * Turns the application's events into calls on the shared ScreenNavigationContext. The commands
 * keep no state of their own and decide nothing: whether a screen exists, and whether its change
 * has to wait for another, is settled in the context.
 */
#pragma once

#include "sorbel/game/FeatureSetupCommand.h"
#include "sorbel/game/ScreenNavigationContext.h"
#include "sorbel/game/ScreenNavigationEvents.h"

namespace sorbel {

/// Sets up the navigation: its service, and the events that drive it.
class InitScreenNavigationContextCommand : public Described<InitScreenNavigationContextCommand, FeatureSetupCommand> {
public:
    void execute() override;
};

class GoHomeCommand : public Described<GoHomeCommand, Command> {
public:
    // What goHome() throws when the home screen isn't mapped leaves here, too.
    void execute() override { _navigation->goHome(); }

private:
    Shared<ScreenNavigationContext> _navigation;
};

class LeaveScreenCommand : public CommandOn<LeaveScreenCommand, LeaveScreen> {
public:
    void execute(const LeaveScreen& event) override { _navigation->onLeaveScreen(event.origin, event.direction); }

private:
    Shared<ScreenNavigationContext> _navigation;
};

class SetHomeCommand : public CommandOn<SetHomeCommand, SetHome> {
public:
    void execute(const SetHome& home) override { _navigation->setHome(home.screen); }

private:
    Shared<ScreenNavigationContext> _navigation;
};

} // namespace sorbel
