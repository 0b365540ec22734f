/*
 * Shows an installation error about the missing texts, with a callback that runs the localization
 * command again.
 */
#include "brisnel/init/ReloadTextsCommand.h"

#include "platform/context/CommandMap.h"
#include "sorbel/game/InitLocalizationFromAssetPackCommand.h"

namespace brisnel {

void ReloadTextsCommand::execute() {
    _errors->displayInstallationError(
        "There are no texts", [&commands = commandMap()] { commands.execute<InitLocalizationFromAssetPackCommand>(); });
}

} // namespace brisnel
