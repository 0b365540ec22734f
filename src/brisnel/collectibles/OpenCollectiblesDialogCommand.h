#pragma once

#include "brisnel/common/events/CollectiblesEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "platform/context/Command.h"
#include "sorbel/display/view/MainViewManager.h"

namespace brisnel {

/// Opens a dialog of the collectibles. It lies below the bar over all screens, where the wallet is seen to grow.
template <class Dialog>
class OpenCollectiblesDialogCommand : public Described<OpenCollectiblesDialogCommand<Dialog>, Command> {
public:
    void execute() override {
        UIDialogViewManager* const dialogs = _views->currentScreenDialogManager();
        if (!_switches->collectiblesEnabled || !dialogs)
            return;
        const auto dialog = create<Dialog>();
        dialog->callWhenFailed([bus = _bus] {
            bus->tell(LuckyPacksShown{});
            bus->tell(CollectiblesClosed{});
        });
        dialogs->openDialogInFront(dialog);
    }

private:
    Shared<Bus> _bus;
    Shared<MainViewManager> _views;
    Shared<KillSwitchService> _switches;
};

} // namespace brisnel
