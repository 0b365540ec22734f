/*
 * Fills the navigation with the screens of the configuration, and tells the player when one has
 * failed. For each listed screen, addScreen() turns class names into classes and registers a
 * factory under the screen's key. NavigationLoaded follows when the whole list has been gone
 * through. The command for failures shows a native alert, whose button leads home only if there is
 * no screen.
 */
#include "brisnel/init/ScreenCommands.h"

#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/config/ConfigIndex.h"
#include "brisnel/config/ConfigService.h"
#include "platform/core/Log.h"
#include "platform/runtime/Loop.h"
#include "sorbel/core/TextLocalizer.h"

namespace brisnel {

void LoadNavigationConfigCommand::execute() {
    const auto self = sharedFrom(this);
    injector().get<ConfigService>()->getConfig<proto::NavigationContextConfig>(
        NAV, [self](std::shared_ptr<const proto::NavigationContextConfig> config) {
            // One screen that can't be had doesn't keep the player from the others.
            for (const proto::NavigationTemplateKeys& screen : config->templateKeys)
                Loop::current().guard([&] { self->addScreen(screen); });
            // Told even if some of the screens above have failed, so that the start can go on with
            // the others.
            self->bus().tell(NavigationLoaded{});
        });
}

void LoadNavigationConfigCommand::addScreen(const proto::NavigationTemplateKeys& screen) {
    const auto find = [&](const std::string& name) {
        const Class* found = _classes->getClassByName(name);
        // An empty name isn't logged, because a screen may do without a content layer, a UI layer
        // or a loader.
        if (!found && !name.empty())
            logError("There is no class {} for the screen {}", name, screen.key);
        return found;
    };
    const ScreenClasses classes{
        .contentLayer = find(*screen.content), .uiLayer = find(*screen.ui), .loader = find(*screen.loader)};
    if (!classes.contentLayer && !classes.uiLayer)
        logError("content or ui must be non-null for key {}", screen.key);
    _navigation->mapScreenTemplateFactory(screen.key,
                                          create<ScreenFactory>(injector().get<Injector>(), screen.key, classes));
}

void TellOfFailedScreenCommand::execute(const ScreenFailed& failure) {
    if (failure.isIntended)
        return;
    const TextLocalizer& texts = *TextLocalizer::current();
    // The loading screen would cover a dialog of the game.
    bus().tell(ShowNativeAlert{{.title = texts.getText("base_alert_screen_error_title"),
                                .message = texts.getText("base_alert_screen_error_message"),
                                .buttonLabel = texts.getText("base_alert_dismiss_action"),
                                .buttonHandler = [navigation = _navigation] {
                                    // Asked when the button is pressed, not when the alert is
                                    // made, because a screen may have come in between.
                                    if (!navigation->hasScreen())
                                        navigation->goHome();
                                }}});
}

} // namespace brisnel
