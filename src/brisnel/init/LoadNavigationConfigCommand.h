#pragma once

#include "brisnel/config/ConfigService.h"
#include "platform/context/Command.h"
#include "proto/Navigation.h"
#include "sorbel/core/ClassMap.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

/// Gives the navigation the screens that the configuration "nav" lists. It needs the sound and the player's catalogue,
/// which the loaders of the screens ask for.
class LoadNavigationConfigCommand : public platform::Described<LoadNavigationConfigCommand, platform::Command> {
public:
    void execute() override;

private:
    void addScreen(const proto::NavigationTemplateKeys& screen);

    platform::Shared<sorbel::ClassMap> _classes;
    platform::Shared<sorbel::ScreenNavigationContext> _navigation;
};

} // namespace brisnel
