/*
 * Runs the end of the start in stages: wait, download, then sound and screens. A barrier joins
 * three conditions that may come in any order, and its completion starts the download. When the
 * queue is complete, a chain of events leads from the sound over the navigation to StartEnded and
 * CheckVersion.
 */
#include "brisnel/init/BrisnelStartupCommand.h"

#include "brisnel/common/Barrier.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/ServerEvents.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/common/events/TopHUDEvents.h"
#include "brisnel/download/ResourceDownloadQueue.h"
#include "brisnel/loading/LoadingScreenContentView.h"
#include "sorbel/game/GameInitEvents.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

void BrisnelStartupCommand::execute() {
    const auto barrier = std::make_shared<Barrier>();
    // Holds the command, because execute returns before the barrier is complete and
    // downloadResources needs the members.
    barrier->onComplete = [self = sharedFrom(this)] { self->downloadResources(); };
    barrier->waitFor(LoadingScreenShown::TYPE, bus());
    // By then the catalogue is there, too, and the home screen is known.
    barrier->waitFor(PlayerLoaded::TYPE, bus());
    // Added before the model is asked, so that a callback that comes at once finds the task
    // pending.
    barrier->addPendingTask("firstTimeEvents");
    _firstTimeEvents->whenInitialized([barrier] { barrier->completePendingTask("firstTimeEvents"); });
}

void BrisnelStartupCommand::downloadResources() {
    const auto downloads = create<ResourceDownloadQueue>();
    downloads->addResources(_catalogue->config()->globalResourceFiles);
    // A home without a suite configuration adds nothing, and only the global files are downloaded.
    if (const auto* suite = _catalogue->getSuiteConfigById(injector().get<ScreenNavigationContext>()->getHome()))
        downloads->addResources(suite->dlcResources);
    _catalogue->initialLoadingScreen = true;

    const auto screen = injector().get<LoadingScreenContentView>();
    if (!downloads->isComplete())
        screen->setDownloadProgress(0);
    downloads->signalProgress.add([screen](double progress) { screen->setDownloadProgress(progress); });
    // The queue is held by whoever waits for it.
    const auto self = sharedFrom(this);
    downloads->signalComplete.addOnce([self, screen, downloads] {
        screen->hideDownloadProgress();
        self->startSoundAndScreens();
    });
    downloads->isAwaited = true;
    // Started last, so that a queue with little to fetch can't complete before its listeners are
    // attached.
    downloads->startDownload();
}

void BrisnelStartupCommand::startSoundAndScreens() {
    bus().tell(ToggleTopHUD{.isVisible = true});
    // Both listeners are in place before InitGameAudio is told, so a quick reply isn't missed.
    bus().once<AudioReady>([&bus = bus()] { bus.tell(LoadNavigation{}); });
    bus().once<NavigationLoaded>([&bus = bus()] {
        bus.tell(StartEnded{});
        bus.tell(CheckVersion{});
    });
    bus().tell(InitGameAudio{});
}

} // namespace brisnel
