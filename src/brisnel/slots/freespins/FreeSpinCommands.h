#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/slots/bonus/BonusModeTransitionCommand.h"
#include "proto/MachineMode.h"
#include "sorbel/display/layout/VitrelDisplayObjectBuilder.h"

namespace brisnel {

/// From the machine into its free spins, behind the dialog that says how many there are.
class FreeSpinTransitionCommand : public BonusTransitionOn<FreeSpinTransitionCommand, BeginFreeSpins> {
private:
    void begin() override;
    void open(const proto::MachineModeDescription& mode);
};

/// The free spins are over.
struct LeaveFreeSpins {
    static constexpr const char* TYPE = "ScreenTransitionWithDialogCommand";
    std::string modeId;
    std::string slotId;
    std::string panelsPack;
    double coins = 0;
    std::uint32_t spins = 0;
};

/// Back to the machine, behind the dialog that says what the free spins have brought.
class FreeSpinTransitionBackCommand : public CommandOn<FreeSpinTransitionBackCommand, LeaveFreeSpins> {
public:
    void execute(const LeaveFreeSpins& event) override;

private:
    Shared<ScreenNavigationContext> _navigation;
    Shared<VitrelDisplayObjectBuilder> _symbols;
};

/// The same dialog over the machine, for who comes back after the last one.
class ShowFreeSpinResultsCommand : public CommandOn<ShowFreeSpinResultsCommand, ShowFreeSpinResults> {
public:
    void execute(const ShowFreeSpinResults& event) override;

private:
    Shared<DialogQueue> _dialogs;
};

} // namespace brisnel
