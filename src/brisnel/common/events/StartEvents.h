#pragma once

#include "platform/core/Named.h"

namespace brisnel {

// The steps of the start on the bus, in their order. StartSetupCommand says what follows on which.

/// There is room on the disk.
struct SpaceChecked : Named<"CheckMinSpaceCommand_COMPLETE"> {};
struct BuildConfigLoaded : Named<"BrisnelPropertiesLoaded"> {};
/// Configurations can be asked for.
struct ConfigIndexLoaded : Named<"GetConfigIndexCommand_Loaded"> {};
/// The indexes and all that comes with them are there.
struct BootstrapLoaded : Named<"RequestBootstrapCommand_COMPLETE"> {};
struct CatalogueLoaded : Named<"InitBrisnelConfigCommand_COMPLETE"> {};
struct LoadingScreenShown : Named<"ShowLoadingScreenCommand_COMPLETE"> {};
struct LoadNavigation : Named<"LoadNavigationConfigCommand_START"> {};
struct NavigationLoaded : Named<"LoadNavigationConfigCommand_COMPLETE"> {};
/// The first lobby can be entered.
struct StartEnded : Named<"BrisnelStartupCommand_COMPLETE"> {};

} // namespace brisnel
