#pragma once

#include "brisnel/slots/freespins/FreeSpinModeView.h"
#include "brisnel/slots/freespins/FreeSpinStateLogic.h"
#include "brisnel/slots/spin/BasicSlotModeMediator.h"

namespace brisnel {

/// The spin loop of a machine's free spins. They cost nothing, follow each other by themselves, and lead back to the
/// machine. Each is saved with what it has won.
class FreeSpinModeMediator : public Described<FreeSpinModeMediator, BasicSlotModeMediator> {
public:
    explicit FreeSpinModeMediator(std::shared_ptr<FreeSpinModeView> view = Shared<FreeSpinModeView>());

    void onRegister() override;

protected:
    std::optional<SpinCost> applySpinCost() override;
    void sendSpinChange(const AwardSummary& awards) override;
    void goOn() override;

private:
    FreeSpinModeMediator(FreeSpinModeView& view, std::shared_ptr<FreeSpinStateLogic> counts);

    void begin();
    void end();
    void showRemainingSpins();

    std::shared_ptr<FreeSpinStateLogic> _counts;
    /// All other dialogs wait until the player is back on the machine.
    DialogQueue::Hold _hold;
};

} // namespace brisnel
