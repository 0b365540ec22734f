#include "brisnel/DrivenGame.h"
#include "brisnel/Program.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "platform/TemporaryStorage.h"
#include "platform/files/Xml.h"
#include "sorbel/assets/ZipFile.h"
#include "sorbel/game/MainVitrelSprite.h"

#include <gmock/gmock.h>

#include <fstream>

using namespace brisnel;
using platform::files::Path;
using testing::IsEmpty;

namespace {

template <class Visit>
void forEachFile(const Path& folder, std::string_view extension, Visit visit) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
        if (file.path().extension() == extension)
            visit(file.path());
}

/// What the buttons in the layouts of a pack send, by what the layouts themselves say.
std::set<std::string> clickEventsIn(const Path& pack) {
    std::set<std::string> events;
    std::ifstream archive(pack, std::ios::binary);
    for (const sorbel::ZipEntry& entry : sorbel::listZip(archive))
        if (entry.name.ends_with(".xml")) {
            const auto layout = platform::parseXml(sorbel::readZip(archive, entry));
            for (const auto& found : layout.select_nodes("//param[@name='btnClickEvent']"))
                events.insert(found.node().attribute("value").value());
        }
    events.erase("");
    return events;
}

/// What is told or asked on the bus, and answered on every device.
constexpr const char* eventsOfAllDevices[] = {
    // The start
    "RestEvents_LoadRestConfig", "RequestBootstrapCommand_COMPLETE", "DlcIndex", "GetConfigIndexCommand",
    "GetConfigIndexCommand_Loaded", "InitBrisnelConfigCommand_COMPLETE", "LoadNavigationConfigCommand_START",
    "InitGameAudioCommand_GameAudioLoaded", "GameInitEvents_Complete", "BrisnelStartupCommand_COMPLETE",
    // Servers and accounts
    "AuthEvent_BeginAuth", "AuthEvent_AUTHENTICATED", "OrxOAuth", "OrxFacebookOAuth", "OrxOAuthGoogle", "Authorize",
    "AuthorizeSuccess", "Session", "VersionCheckCommand_VersionCheck", "GetConfiguration", "GetPlayer",
    "GetPlayerStats", "GetPlayerStatsSuccess", "SaveChangelist", "AnalyticsChange", "TessikEvent_IdentitySet", "Begin",
    "End", "stats", "logs", "GetLink", "CreateLink", "LoginEvent_SHOW_START_DIALOG", "LoginEvent_StartLoginFlow",
    "LoginEvent_LoginSuccess", "LoginEvent_LoginFailure", "LoginEvent_SHOW_ERROR_DIALOG",
    "LoginEvent_SHOW_REPLACE_DATA_DIALOG", "LoginEvent_StartLogoutFlow", "LoginEvent_REAUTHORIZE",
    // Screens and dialogs
    "CoverContextEvents_OPEN", "GameEvents_PAUSED", "GameEvents_RESUMED", "toggleGlobalHudRequest",
    "StoreEvents_showStore", "StoreEvents_showConfirmation", "StoreEvents_showPurchaseFailed",
    "OptionsEvents_toggleOptionsRequest", "OptionsEvents_toggleAboutScreenRequest",
    "OptionsEvents_toggleSettingsScreenRequest", "OptionsEvents_toggleSupportScreenRequest",
    "OptionsEvents_openWebViewDialog", "OptionsEvents_toggleShareUsageRequest",
    "OptionsEvents_EnableReturnToLobbyButton", "PayTableContextEvents_SHOW_PAYTABLE",
    "TutorialPopupEvents_GenericTutorial", "TutorialPopupEvents_MarkTutorialSeen", "BrisnelDialogEvent_inGameAlert",
    "BrisnelDialogEvent_versionCheckAlert", "BrisnelDialogEvent_confirmation", "BrisnelDialogEvent_nativeAlert",
    "AgeGateEvents_ShowAgeGate", "DeepLinkEvents_EnableDeepLink", "ViralEvent_OpenAppStore",
    // The lobby
    "SlotsDownloadingQueue_Start", "LobbyEvents_SelectedSlot", "LobbyEvents_SlotInfoDisplayEvent",
    "LobbyEvents_ProcessLobbyFriends",
    // Playing
    "CancelAutoSpinEvent_cancel", "SlotEvents_SendSpinChange", "RideConfigEvents_RequestRideConfig",
    "RideConfigEvents_RideTriggerEvent", "ScreenTransitionWithDialogCommand", "SendGambleChangeCommand",
    "BonusModeTransitionEvent_TriggerGamble", "toggleBonusUpsellRequest", "ProgressionEvent_XPEarned",
    "ProgressionEvent_LeveledUp", "ProgressionEvent_SendLevelUpChange", "ProgressionEvent_ShowLevelUpDialog",
    "ProgressionEvent_ShowNewSlotDialog", "SlotEvents_CheckForUnlocks", "SlotEvents_SlotUnlock",
    "SlotEvents_SuiteUnlock", "CollectionsEvents_openHurryUpDialog", "CollectionsEvents_collectCollectionsRequest"};

/// The names of the set-up commands that a source declares.
std::vector<std::string> setupCommandsIn(const std::string& source) {
    constexpr std::string_view start = "Described<", base = ", sorbel::FeatureSetupCommand>";
    std::vector<std::string> names;
    for (std::size_t end = source.find(base); end != std::string::npos; end = source.find(base, end + 1)) {
        const std::size_t name = source.rfind(start, end) + start.size();
        names.push_back(source.substr(name, end - name));
    }
    return names;
}

} // namespace

TEST(SetupTest, HearsWhatButtonsOfLayoutsSend) {
    const TemporaryStorage storage;
    const Program program(drivenGame(0));
    const platform::Shared<sorbel::MainVitrelSprite> main;
    const auto isHeard = [&](const std::string& event) {
        return main->rootView()->hasBoundEvent(event) && program.bus()->hasEventListener(event);
    };
    EXPECT_TRUE(isHeard(ShowWebPage::TYPE));
    EXPECT_FALSE(isHeard("OptionsEvents_misspelt"));
    forEachFile(PACKED_CONTENT, ".pak", [&](const Path& pack) {
        for (const std::string& event : clickEventsIn(pack))
            EXPECT_TRUE(isHeard(event)) << "A button in " << pack << " sends " << event;
    });
}

TEST(SetupTest, HearsWhatFeaturesTellAndAskOnEachDevice) {
    using Profile = platform::Device::Profile;
    struct {
        Profile profile;
        const char* name;
        bool hasBackKey;
    } const devices[] = {{Profile::android, "android", true},
                         {Profile::amazon, "amazon", true},
                         {Profile::ios, "ios", false},
                         {Profile::emulator, "emulator", true},
                         // The last, since the next test finds the device that was.
                         {Profile::desktop, "desktop", false}};
    for (const auto& device : devices) {
        const TemporaryStorage storage;
        Options options = drivenGame(0);
        options.profile = device.profile;
        const Program program(options);
        std::vector<std::string> unheard;
        for (const char* event : eventsOfAllDevices)
            if (!program.bus()->hasEventListener(event))
                unheard.push_back(event);
        EXPECT_THAT(unheard, IsEmpty()) << device.name;
        EXPECT_EQ(program.bus()->hasEventListener("GameEvent_BACK_BUTTON"), device.hasBackKey) << device.name;
    }
}

TEST(SetupTest, RunsAllSetupCommands) {
    std::set<std::string> idle;
    std::string code;
    const Path sources = Path(SCRIPTS) / "../../../src/brisnel";
    forEachFile(sources, ".h", [&](const Path& header) {
        for (const std::string& name : setupCommandsIn(platform::files::read(header)))
            idle.insert(name);
    });
    EXPECT_GT(idle.size(), 20u);
    forEachFile(sources, ".cpp", [&](const Path& source) { code += platform::files::read(source); });
    std::erase_if(idle,
                  [&](const std::string& name) { return code.find("execute<" + name + ">") != std::string::npos; });
    EXPECT_THAT(idle, IsEmpty()) << "BrisnelMainContext lists those that run";
}
