/*
 * Takes the start from the splash to the navigation. One command shows the loading screen and
 * tells so, another loads the catalogue and the first-time events, and a third waits for the
 * screen, the player and those events before it downloads resources and starts the sound. Failures
 * of the texts or of the loading screen end in an error whose callback tries again.
 */
#include "brisnel/init/LoadingCommands.h"

#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/ServerEvents.h"
#include "brisnel/common/events/SplashEvents.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/common/events/TopHUDEvents.h"
#include "brisnel/config/ConfigIndex.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/download/ResourceDownloadQueue.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "platform/context/CommandMap.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/game/GameInitEvents.h"
#include "sorbel/game/InitLocalizationFromAssetPackCommand.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {
namespace {

/// The catalogue can be newer than this game, which has no pictures then for what was added. The names of what it can
/// show came with it.
std::shared_ptr<const proto::BrisnelConfig>
withoutUnknown(const std::shared_ptr<const proto::BrisnelConfig>& released) {
    // A copy, because the released catalogue is const and may be in use elsewhere.
    const auto catalogue = std::make_shared<proto::BrisnelConfig>(*released);
    // A name that the lookup gives back unchanged counts as missing. An entry with the id "farm"
    // stays if "farm_title" has a text, and goes if the answer is "farm_title" itself.
    const auto isUnknown = [&texts = *TextLocalizer::current()](const auto& entry) {
        const std::string name = entry.id + "_title";
        return texts.getText(name) == name;
    };
    // Suites go first, so that only the slots of those that stay are looked at. A suite that loses
    // all its slots is still kept.
    std::erase_if(catalogue->suites, isUnknown);
    for (proto::SuiteConfig& suite : catalogue->suites)
        std::erase_if(suite.slots, isUnknown);
    // Without any names, it's the texts that are missing.
    return catalogue->suites.empty() ? released : catalogue;
}

} // namespace

// The retry holds the command map and not this command, so it works even when the command is gone
// by then.
void ReloadTextsCommand::execute() {
    injector().get<ErrorHandlingService>()->displayInstallationError(
        "There are no texts", [&commands = commandMap()] { commands.execute<InitLocalizationFromAssetPackCommand>(); });
}

void ShowLoadingScreenCommand::execute() {
    const auto screen = create<LoadingScreenContentView>("LoadingScreen");
    // Kept from now on, so that it ends with the game, even while it loads.
    injector().mapValue(screen);
    // The callbacks below use only the command map, and show is static, so neither needs this
    // command to outlive execute. A retry runs the command anew and so creates and shares another
    // screen.
    CommandMap& commands = commandMap();
    const auto complain = [&commands] {
        commands.injector().get<ErrorHandlingService>()->displayInstallationError(
            "There is no loading screen", [&commands] { commands.execute<ShowLoadingScreenCommand>(); });
    };
    screen->callWhenInitialized([&commands] { show(commands); }, complain);
}

void ShowLoadingScreenCommand::show(const CommandMap& commands) {
    Injector& shared = commands.injector();
    // The loading screen is set before the splash is told to go, so that there is no gap between
    // them. LoadingScreenShown comes last, as the startup command may go on from it at once.
    shared.get<MainViewManager>()->setLoadingScreen(shared.get<LoadingScreenContentView>());
    DisplayGlobalContext::screenManager().stage().dispatchEvent(Event(SplashEvents::REMOVE_INIT_SPLASH));
    commands.bus().tell(LoadingScreenShown{});
}

void InitBrisnelConfigCommand::execute() {
    _barrier.onComplete = [this] { bus().tell(CatalogueLoaded{}); };
    _barrier.addPendingTask(BRISNEL_CONFIG);
    _barrier.addPendingTask(FIRSTTIME_EVENTS);
    // This callback and the next use the bare this, which is valid because load keeps the command
    // alive beside them. The texts must be loaded by now, since withoutUnknown looks names up in
    // the current localizer.
    load<proto::BrisnelConfig>(BRISNEL_CONFIG, [this](const auto& catalogue) {
        _catalogue->setConfig(withoutUnknown(catalogue));
        _catalogue->setInitialized();
    });
    load<proto::FirstTimeConfig>(FIRSTTIME_EVENTS, [this](auto events) {
        _firstTimeEvents->setConfig(std::move(events));
        _firstTimeEvents->setInitialized();
    });
}

template <class T, class Use>
void InitBrisnelConfigCommand::load(const std::string& name, Use use) {
    const auto self = sharedFrom(this);
    injector().get<ConfigService>()->getConfig<T>(name, [self, name, use](std::shared_ptr<const T> config) {
        use(std::move(config));
        // Completed after the model is filled, so that both models are ready when CatalogueLoaded
        // is told.
        self->_barrier.completePendingTask(name);
    });
}

void BrisnelStartupCommand::execute() {
    const auto barrier = std::make_shared<Barrier>();
    // Keeps the command alive through the barrier, as downloadResources needs the catalogue after
    // execute has returned.
    barrier->onComplete = [self = sharedFrom(this)] { self->downloadResources(); };
    barrier->waitFor(LoadingScreenShown::TYPE, bus());
    // By then the catalogue is there, too, and the home screen is known.
    barrier->waitFor(PlayerLoaded::TYPE, bus());
    barrier->addPendingTask("firstTimeEvents");
    // It keeps the barrier, and so mustn't be kept by this command.
    injector().get<FirstTimeConfigModel>()->whenInitialized(
        [barrier] { barrier->completePendingTask("firstTimeEvents"); });
}

void BrisnelStartupCommand::downloadResources() {
    const auto downloads = create<ResourceDownloadQueue>();
    downloads->addResources(_catalogue->config()->globalResourceFiles);
    // If the home has no suite configuration, only the global files are queued.
    if (const auto* suite = _catalogue->getSuiteConfigById(injector().get<ScreenNavigationContext>()->getHome()))
        downloads->addResources(suite->dlcResources);
    _catalogue->initialLoadingScreen = true;

    injector().get<LoadingScreenContentView>()->follow(downloads);
    // Needs only the bus, which is why startSoundAndScreens is static: the command may end while
    // the download runs. Like the screen's follow, this is attached before the start, so that an
    // early completion isn't missed.
    downloads->signalComplete.addOnce(bound(&bus(), [&bus = bus()] { startSoundAndScreens(bus); }));
    downloads->isAwaited = true;
    downloads->startDownload();
}

// Each step waits for the event of the one before: the sound, then the navigation, then the end of
// the start. The listeners are added before InitGameAudio sets the chain going.
void BrisnelStartupCommand::startSoundAndScreens(Bus& bus) {
    bus.tell(ToggleTopHUD{.isVisible = true});
    bus.once<AudioReady>([&bus] { bus.tell(LoadNavigation{}); });
    bus.once<NavigationLoaded>([&bus] {
        bus.tell(StartEnded{});
        bus.tell(CheckVersion{});
    });
    bus.tell(InitGameAudio{});
}

} // namespace brisnel
