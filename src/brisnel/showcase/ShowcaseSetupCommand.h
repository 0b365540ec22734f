#pragma once

#include "platform/context/Command.h"

namespace brisnel {

/// The screens that show what the framework can do. One of them is the home screen, until there is a lobby.
class ShowcaseSetupCommand : public platform::Described<ShowcaseSetupCommand, platform::Command> {
public:
    void execute() override;

private:
    void mapViews();
    void addScreens();
};

} // namespace brisnel
