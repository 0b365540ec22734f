/*
 * Creates the loading screen, waits until it has initialized itself, and then shares it, gives it
 * to the view manager, has the splash removed and tells LoadingScreenShown. If the initialization
 * fails, an installation error is shown, whose callback runs the command again with a new view.
 */
#include "brisnel/init/ShowLoadingScreenCommand.h"

#include "brisnel/common/events/SplashEvents.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/view/MainViewManager.h"

namespace brisnel {

void ShowLoadingScreenCommand::execute() {
    const auto self = sharedFrom(this);
    const auto screen = create<LoadingScreenContentView>("LoadingScreen");
    const auto complain = [self] {
        self->injector().get<ErrorHandlingService>()->displayInstallationError("There is no loading screen",
                                                                               [self] { self->execute(); });
    };
    screen->callWhenInitialized([self, screen] { self->show(screen); }, complain);
}

void ShowLoadingScreenCommand::show(std::shared_ptr<LoadingScreenContentView> screen) {
    injector().mapValue(screen);
    injector().get<MainViewManager>()->setLoadingScreen(std::move(screen));
    // The splash goes only after the loading screen has been set, so that there is no gap between
    // them.
    DisplayGlobalContext::screenManager().stage().dispatchEvent(Event(SplashEvents::REMOVE_INIT_SPLASH));
    bus().tell(LoadingScreenShown{});
}

} // namespace brisnel
