#include "brisnel/slots/gamble/GambleCommands.h"

#include "brisnel/slots/gamble/GambleView.h"
#include "platform/core/Log.h"

namespace brisnel {

void LoadGambleModeCommand::execute() {
    if (_request.winAmount == 0)
        return;
    injector().get<ConfigService>()->getConfig<proto::GambleConfig>(
        "gamble_config", [self = shared_from_this(), this](auto config) { open(std::move(config)); });
}

void LoadGambleModeCommand::open(std::shared_ptr<const proto::GambleConfig> config) const {
    sorbel::UIDialogViewManager* const dialogs = _views->currentScreenDialogManager();
    if (!dialogs)
        return;
    try {
        auto model = platform::create<GambleModel>(std::move(config), _request.winAmount, _wallet->coins());
        dialogs->openDialogInFront(platform::create<GambleView>(std::move(model), _request.srcModeId));
    } catch (const std::exception& error) {
        // The player keeps the win.
        platform::logError("{}", error.what());
    }
}

void SendGambleChangeCommand::execute(const GambleRound& event) {
    _changes->record(proto::GambleBonusChange{.modeId = _stats->currentSlot, .result = event.result},
                     SaveDeltaHelper::Payment::apart);
}

} // namespace brisnel
