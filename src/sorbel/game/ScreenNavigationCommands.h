#pragma once

#include "sorbel/game/FeatureSetupCommand.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace sorbel {

/// Sets up the navigation: its service, and the events that drive it.
class InitScreenNavigationContextCommand
    : public platform::Described<InitScreenNavigationContextCommand, FeatureSetupCommand> {
public:
    void execute() override;
};

class GoHomeCommand : public platform::Described<GoHomeCommand, platform::Command> {
public:
    explicit GoHomeCommand(std::shared_ptr<ScreenNavigationContext> navigation) : _navigation(std::move(navigation)) {}
    void execute() override { _navigation->goHome(); }

private:
    std::shared_ptr<ScreenNavigationContext> _navigation;
};

class LeaveScreenCommand : public platform::Described<LeaveScreenCommand, platform::Command> {
public:
    LeaveScreenCommand(const IDataEvent& event, std::shared_ptr<ScreenNavigationContext> navigation);
    void execute() override { _navigation->onLeaveScreen(_origin, _direction); }

private:
    std::string _origin;
    std::string _direction;
    std::shared_ptr<ScreenNavigationContext> _navigation;
};

class SetHomeCommand : public platform::Described<SetHomeCommand, platform::Command> {
public:
    SetHomeCommand(const IDataEvent& event, std::shared_ptr<ScreenNavigationContext> navigation)
        : _home(event.get("home").text()), _navigation(std::move(navigation)) {}
    void execute() override { _navigation->setHome(_home); }

private:
    std::string _home;
    std::shared_ptr<ScreenNavigationContext> _navigation;
};

} // namespace sorbel
