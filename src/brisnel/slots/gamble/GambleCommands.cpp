/*
 * Opens the gamble dialog once its configuration has arrived, and records each played round as a
 * change for the current slot.
 */
#include "brisnel/slots/gamble/GambleCommands.h"

#include "brisnel/slots/gamble/GambleView.h"
#include "platform/core/Log.h"
#include "proto/SaveChange.h"

namespace brisnel {

void LoadGambleModeCommand::execute(const BeginGamble& gamble) {
    if (gamble.winAmount == 0)
        return;
    // The configuration may come later, so the callback holds the command itself and a copy of the
    // event.
    injector().get<ConfigService>()->getConfig<proto::GambleConfig>(
        "gamble_config", [self = sharedFrom(this), gamble](auto config) { self->open(gamble, std::move(config)); });
}

void LoadGambleModeCommand::open(const BeginGamble& gamble, std::shared_ptr<const proto::GambleConfig> config) const {
    UIDialogViewManager* const dialogs = _views->currentScreenDialogManager();
    if (!dialogs)
        return;
    try {
        // The model throws when no bucket fits the win. It is built before the dialog, so in that
        // case none opens.
        auto model = create<GambleModel>(std::move(config), gamble.winAmount, _wallet->coins());
        dialogs->openDialogInFront(create<GambleView>(std::move(model), gamble.srcModeId));
    } catch (const std::exception& error) {
        // The player keeps the win.
        logError("{}", error.what());
    }
}

void SendGambleChangeCommand::execute(const GambleRound& event) {
    _changes->record(proto::GambleBonusChange{.modeId = _stats->currentSlot, .result = event.result},
                     SaveDeltaHelper::Payment::apart);
}

} // namespace brisnel
