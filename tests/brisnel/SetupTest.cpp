/*
 * Checks how the game is put together: which events are heard, which shared objects can be made,
 * and whether commands and mediators are used at all. Some tests start a Program and ask its bus
 * and its injector; others search the text of the sources with regular expressions and compare the
 * names found. Lists that the packer keeps about the code are held against both. No test needs a
 * server or moves the loop on, so all that they ask for has to be there once the Program is
 * constructed.
 */
#include "brisnel/DrivenGame.h"
#include "brisnel/Program.h"
#include "brisnel/ads/BurstlySystemModel.h"
#include "brisnel/appinstall/ApplicationInstallOrUpdateChecker.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/model/MachineLobbyModel.h"
#include "brisnel/common/model/QuestsConditionsModel.h"
#include "brisnel/common/rest/Server.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/deeplinks/DeepLinkService.h"
#include "brisnel/deviceid/DeviceIdService.h"
#include "brisnel/devops/ChaosMonkeyService.h"
#include "brisnel/devops/MapStatCache.h"
#include "brisnel/download/DownloadService.h"
#include "brisnel/download/SlotsDownloadingQueue.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "brisnel/push/PushService.h"
#include "brisnel/quests/QuestsManager.h"
#include "brisnel/save/SaveServiceAwareBehavior.h"
#include "brisnel/screens/dialogs/NativeAlertDialogService.h"
#include "brisnel/slots/machine/MachineModeModel.h"
#include "brisnel/slots/ride/RideModel.h"
#include "brisnel/store/purchase/MTXService.h"
#include "brisnel/tessik/TessikIdentity.h"
#include "brisnel/timedbonus/CollectionsModel.h"
#include "brisnel/viral/ViralModel.h"
#include "packer/Content.h"
#include "platform/TemporaryStorage.h"
#include "platform/files/KeyStore.h"
#include "sorbel/core/ClassMap.h"
#include "sorbel/game/MainVitrelSprite.h"

#include <gmock/gmock.h>

#include <regex>

using namespace brisnel;
using platform::files::Path;
using testing::IsEmpty;

namespace {

// The scripts lie three folders below the root that holds both "src" and "content".
const Path sourceFolder = Path(SCRIPTS) / "../../..";

/// What is told or asked on the bus, and answered on every device.
constexpr const char* eventsOfAllDevices[] = {
    // The start
    "RestEvents_LoadRestConfig", "RequestBootstrapCommand_COMPLETE", "GetConfigIndexCommand_Loaded",
    "InitBrisnelConfigCommand_COMPLETE", "LoadNavigationConfigCommand_START", "InitGameAudioCommand_GameAudioLoaded",
    "GameInitEvents_Complete", "BrisnelStartupCommand_COMPLETE",
    // Servers and accounts
    "AuthEvent_BeginAuth", "AuthEvent_AUTHENTICATED", "AuthorizeSuccess", "VersionCheckCommand_VersionCheck",
    "GetPlayerStatsSuccess", "TessikEvent_IdentitySet", "Begin", "End", "LoginEvent_SHOW_START_DIALOG",
    "LoginEvent_StartLoginFlow", "LoginEvent_LoginSuccess", "LoginEvent_LoginFailure", "LoginEvent_SHOW_ERROR_DIALOG",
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
    "SlotEvents_SuiteUnlock", "CollectionsEvents_openHurryUpDialog", "CollectionsEvents_collectCollectionsRequest",
    // Favours
    "ViralEvent_ShowLikeOnFacebookDialog", "ViralEvent_ShowFeedbackDialog", "ViralEvent_OpenFacebookFanPage",
    "ViralEvent_SaveUserRatingChange", "ViralEvent_SaveFanPageSettings"};

/// Has each of these shared objects made, with all that it asks for itself. Throws when one of them is missing.
template <class... T>
void makeAll(platform::Injector& shared) {
    (static_cast<void>(shared.get<T>()), ...);
}

/// What everybody can ask for on every device.
void makeSharedObjects(platform::Injector& shared) {
    // Servers and accounts
    makeAll<OrxId, DeviceIdService, KillSwitchService, ErrorHandlingService, AnonAuthSecret, SessionTokenPersistence,
            AuthPersistentExternalLoginFlags, AuthService, Server, DevicePlatformService, TessikIdentity,
            DownloadService, ConfigService, SaveServiceAwareBehavior, SaveService, SaveDeltaHelper>(shared);
    // The player and the game
    makeAll<BasePlayerModel, PlayerStatsModel, BuildConfigModel, BrisnelConfigModel, FirstTimeConfigModel, OptionsModel,
            MachineLobbyModel, MachineModeModel, MachineModeEvaluator, RideModel, CollectionsModel,
            QuestsConditionsModel, MTXService, ViralModel, BurstlySystemModel>(shared);
    // The device and the application
    makeAll<sorbel::SorbelExtension, BrisnelFilePaths, NativeAlertDialogService, AnalyticsService, PushService,
            DeepLinkService, SlotsDownloadingQueue, ApplicationInstallOrUpdateChecker, ChaosMonkeyService,
            MapStatCache>(shared);
}

/// What the sources of the game have in the place of the first group, wherever the pattern fits.
std::set<std::string> findInSources(const std::string& pattern) {
    // The pattern needs at least one group, as only the first one is kept. A set drops the
    // repetitions and sorts the names.
    const std::regex expression(pattern);
    std::set<std::string> found;
    const auto search = [&](const Path& source) {
        const std::string code = platform::files::read(source);
        // The matches point into the text instead of copying it, so it has to stay in a variable
        // for as long as the loop runs. An iterator made without arguments marks the end.
        for (std::sregex_iterator match(code.begin(), code.end(), expression), end; match != end; ++match)
            found.insert((*match)[1]);
    };
    for (const auto& file : std::filesystem::recursive_directory_iterator(sourceFolder / "src/brisnel"))
        if (file.path().extension() == ".h" || file.path().extension() == ".cpp")
            search(file.path());
    return found;
}

/// What one pattern finds there, and the other doesn't.
std::set<std::string> findUnused(const std::string& declaration, const std::string& use) {
    // Compares names as text only: one counts as used as soon as the second pattern fits anywhere
    // in the sources, whatever the code around it does.
    std::set<std::string> unused = findInSources(declaration);
    // Guards against a pattern that no longer fits the way the code is written. It would find
    // nothing, nothing would be unused, and the tests would pass without having checked a thing.
    EXPECT_GT(unused.size(), 20u);
    for (const std::string& used : findInSources(use))
        unused.erase(used);
    return unused;
}

using Profile = platform::Device::Profile;

/// The whole game on one kind of device.
class SetupOnDeviceTest : public testing::TestWithParam<Profile> {
protected:
    // The current device is shared by the whole process. Without this, a later test that doesn't
    // choose a profile could run on the one used here.
    ~SetupOnDeviceTest() override { platform::Device::current() = platform::Device::of(Profile::desktop); }

    // Tells only that somebody listens. The event isn't sent, so nothing happens in the game.
    bool isHeard(const char* event) const { return _program.bus()->hasEventListener(event); }

private:
    // Static, since it is called while the members are still being made.
    static Options optionsFor(Profile profile) {
        Options options = drivenGame(0);
        options.profile = profile;
        return options;
    }

    // Stands before the program, so that the folder is there when the program starts and goes only
    // after it has ended.
    TemporaryStorage _storage;
    Program _program{optionsFor(GetParam())};
};

} // namespace

/// The packer believes the list.
TEST(SetupTest, HearsWhatLayoutsCanSend) {
    const TemporaryStorage storage;
    const auto listed = packer::Content(sourceFolder / "content").definedByCode().at("event");
    // Finds the names that events are declared with, in either form: both TYPE = "Begin" and
    // Named<"Begin" give Begin.
    std::set<std::string> events = findInSources("(?:TYPE = |Named<)\"(\\w+)\""), heard;
    // Adds the listed names too, so that one which isn't declared in either form is still asked
    // for below.
    events.insert(listed.begin(), listed.end());
    // On one device or another.
    for (const Profile profile : {Profile::emulator, Profile::desktop}) {
        Options options = drivenGame(0);
        options.profile = profile;
        const Program program(options);
        const auto root = platform::Shared<sorbel::MainVitrelSprite>()->rootView();
        // An event counts if the root view has it bound and somebody listens for it, both on the
        // same device. One device is enough, as the set is filled over both rounds.
        std::ranges::copy_if(events, std::inserter(heard, heard.end()), [&](const std::string& event) {
            return root->hasBoundEvent(event) && program.bus()->hasEventListener(event);
        });
    }
    // Works in both directions. An event that is bound and heard but not listed makes the sets
    // differ, and so does a listed one that neither device hears.
    EXPECT_EQ(heard, listed);
}

TEST(SetupTest, DefinesWhatTheContentCanName) {
    const TemporaryStorage storage;
    const Program program(drivenGame(0));
    const auto names = packer::Content(sourceFolder / "content").definedByCode();
    for (const std::string& name : names.at("class"))
        EXPECT_TRUE(platform::Shared<sorbel::ClassMap>()->getClassByName(name)) << name;
    for (const std::string& condition : names.at("condition"))
        EXPECT_TRUE(QuestsManager::knows(condition)) << condition;
    // Takes every single word in quotes, wherever it stands. This shows that the code contains the
    // name, not what it does with it.
    const std::set<std::string> texts = findInSources("\"(\\w+)\"");
    // std::ranges::includes needs both sides sorted in the same way, which the set of texts is by
    // itself. It tells only whether something is missing, so the message names the kind and not
    // the word.
    for (const char* kind : {"way into free spins", "kind of download", "bonus game", "result of a first time",
                             "end of a hint", "start of a ride", "property", "push message"})
        EXPECT_TRUE(std::ranges::includes(texts, names.at(kind))) << kind;
}

TEST_P(SetupOnDeviceTest, HearsWhatFeaturesTellAndAsk) {
    // Collected first, so that a failure names all events that nobody hears instead of stopping at
    // one.
    std::vector<std::string> unheard;
    std::ranges::copy_if(eventsOfAllDevices, std::back_inserter(unheard), [&](auto event) { return !isHeard(event); });
    EXPECT_THAT(unheard, IsEmpty());
    const bool isApple = GetParam() == Profile::ios;
    // These two depend on the device. On ios, only the rating dialog is heard; on desktop, android
    // and amazon, only the back button; on the emulator, both.
    EXPECT_EQ(isHeard("GameEvent_BACK_BUTTON"), !isApple);
    EXPECT_EQ(isHeard("ViralEvent_ShowRateThisAppDialog"), isApple || GetParam() == Profile::emulator);
}

TEST_P(SetupOnDeviceTest, HasWhatFeaturesShare) {
    // Needs no expectation: a missing object throws, and an exception that leaves the test makes
    // it fail.
    makeSharedObjects(platform::Injector::current());
}

// Five devices and two tests make ten runs, each with a program of its own.
INSTANTIATE_TEST_SUITE_P(Devices, SetupOnDeviceTest,
                         testing::Values(Profile::desktop, Profile::android, Profile::amazon, Profile::ios,
                                         Profile::emulator));

/// The device's secure store can outlive the game's folder.
TEST(SetupTest, BeginsAnewInANewInstallation) {
    const TemporaryStorage storage;
    // The folder is new, but the key store already holds a secret when the program starts. The
    // game must not go on with it, or the new installation would play as somebody else.
    platform::KeyStore().set("anon-secret", "of an earlier player");
    const Program program(drivenGame(0));
    EXPECT_EQ(platform::Shared<AnonAuthSecret>()->text(), "");
}

TEST(SetupTest, RunsAllSetupCommands) {
    // The first pattern takes the command out of a declaration such as "struct A : Feature<B>",
    // which gives B. The second finds it in a list: in "execute<B, C>", B follows the bracket and
    // C the comma. The blank after the comma is needed for a match.
    const auto idle = findUnused("struct \\w+ : Feature<(\\w+)>", "(?:execute<|,\\s+)(\\w+)\\b");
    EXPECT_THAT(idle, IsEmpty()) << "BrisnelMainContext lists those that run";
}

TEST(SetupTest, RunsEachCommandOnSomething) {
    // Looks for the name after on<, map< or execute<, or further on in such a list. "public " is
    // there for commands that others derive from: they count as used even if nothing runs them
    // directly.
    const auto idle = findUnused("class (\\w+Command)\\s+:", "(?:on<|map<|execute<|,\\s+|public )(\\w+Command)\\b");
    EXPECT_THAT(idle, IsEmpty()) << "A set-up command says when they run";
}

TEST(SetupTest, GivesEachMediatorItsView) {
    // The mediator is the second argument, so "mediate<AView, AMediator>" gives AMediator. One
    // that is declared but stands in no such pair is reported by name.
    EXPECT_THAT(findUnused("class (\\w+Mediator)\\s+:", "mediate<\\w+, (\\w+)>"), IsEmpty());
}
