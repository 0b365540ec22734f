#pragma once

#include "brisnel/common/events/CollectiblesEvents.h"
#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Command.h"
#include "sorbel/display/view/MainViewManager.h"

namespace brisnel {

/// Puts a player who has never had a lucky pack on a ride that soon comes to one. When another ride has taken its
/// place, it begins again after that.
class PromiseFirstPackCommand : public CommandOn<PromiseFirstPackCommand, SpinEnded> {
public:
    void execute(const SpinEnded& event) override;

private:
    Shared<PlayerStatsModel> _stats;
};

/// Gives the player the lucky packs that a spin has won.
class AwardLuckyPacksCommand : public CommandOn<AwardLuckyPacksCommand, SpinEnded> {
public:
    void execute(const SpinEnded& spin) override;

private:
    Shared<PlayerStatsModel> _stats;
};

/// Shows players where their first lucky pack has gone, once they have seen what the spin has won.
class ExplainLuckyPacksCommand : public CommandOn<ExplainLuckyPacksCommand, SpinSequenceEnded> {
public:
    void execute(const SpinSequenceEnded& spin) override;

private:
    Shared<PlayerStatsModel> _stats;
    Shared<KillSwitchService> _switches;
};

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
