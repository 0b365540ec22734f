#pragma once

#include "brisnel/slots/bonus/BonusModeTransitionCommand.h"
#include "proto/MachineMode.h"

namespace brisnel {

/// From the machine into its free spins, behind the dialog that says how many there are.
class FreeSpinTransitionCommand : public platform::Described<FreeSpinTransitionCommand, BonusModeTransitionCommand> {
public:
    using Described::Described;

    void execute() override;

private:
    void begin(const proto::MachineModeDescription& mode);
};

/// Back to the machine, behind the dialog that says what the free spins have brought.
class FreeSpinTransitionBackCommand : public platform::Described<FreeSpinTransitionBackCommand, platform::Command> {
public:
    /// The data has the screens that are left and gone to as `source` and `destination`, and for the dialog
    /// `FREESPIN_PACK`, `FREESPIN_COINS` and `FREESPIN_AWARDED`.
    static constexpr const char* TYPE = "ScreenTransitionWithDialogCommand";

    explicit FreeSpinTransitionBackCommand(const sorbel::IDataEvent& event) : _data(event.data<platform::Record>()) {}

    void execute() override;

private:
    std::shared_ptr<platform::Record> _data;
    platform::Shared<sorbel::ScreenNavigationContext> _navigation;
};

} // namespace brisnel
