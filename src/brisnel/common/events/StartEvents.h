#pragma once

namespace brisnel {

// The steps of the start on the bus, in their order. StartSetupCommand says what follows on which.

/// There is room on the disk.
struct SpaceChecked {
    static constexpr const char* TYPE = "CheckMinSpaceCommand_COMPLETE";
};
struct BuildConfigLoaded {
    static constexpr const char* TYPE = "BrisnelPropertiesLoaded";
};
/// Configurations can be asked for.
struct ConfigIndexLoaded {
    static constexpr const char* TYPE = "GetConfigIndexCommand_Loaded";
};
/// The indexes and all that comes with them are there.
struct BootstrapLoaded {
    static constexpr const char* TYPE = "RequestBootstrapCommand_COMPLETE";
};
struct CatalogueLoaded {
    static constexpr const char* TYPE = "InitBrisnelConfigCommand_COMPLETE";
};
struct LoadingScreenShown {
    static constexpr const char* TYPE = "ShowLoadingScreenCommand_COMPLETE";
};
struct LoadNavigation {
    static constexpr const char* TYPE = "LoadNavigationConfigCommand_START";
};
struct NavigationLoaded {
    static constexpr const char* TYPE = "LoadNavigationConfigCommand_COMPLETE";
};
/// The first lobby can be entered.
struct StartEnded {
    static constexpr const char* TYPE = "BrisnelStartupCommand_COMPLETE";
};

} // namespace brisnel
