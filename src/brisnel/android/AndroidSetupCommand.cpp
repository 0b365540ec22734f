/*
 * Shares the back button handler and subscribes its onPressed() to the bus, except on iOS, where
 * neither happens. Sharing comes first because the next line asks the injector for that handler.
 */
#include "brisnel/android/AndroidBackButton.h"
#include "brisnel/common/Features.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/game/GameEvents.h"

namespace brisnel {

void AndroidSetupCommand::execute() {
    if (BuildGlobalProperties::isIOS())
        return;
    share<AndroidBackButton>();
    bus().on(bound<&AndroidBackButton::onPressed>(injector().get<AndroidBackButton>().get()));
}

} // namespace brisnel
