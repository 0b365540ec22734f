#include "brisnel/android/AndroidSetupCommand.h"

#include "brisnel/android/AndroidBackButton.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/game/GameEvents.h"

namespace brisnel {

void AndroidSetupCommand::execute() {
    if (!sorbel::BuildGlobalProperties::isAndroid())
        return;
    share<AndroidBackButton>();
    bus().addEventListener(sorbel::GameEvents::BACK_BUTTON,
                           platform::bound<&AndroidBackButton::onPressed>(injector().get<AndroidBackButton>().get()));
}

} // namespace brisnel
