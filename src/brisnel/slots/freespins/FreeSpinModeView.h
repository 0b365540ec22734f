#pragma once

#include "brisnel/slots/machine/MachineModeView.h"

namespace brisnel {

/// The screen of a machine's free spins: in a light of their own, with a counter in place of the bets.
class FreeSpinModeView : public Described<FreeSpinModeView, BasicSlotModeView> {
public:
    /// The player sees the screen, so that the first spin can begin.
    static inline const EventType START_FREE_SPINS = "FreeSpinModeView_StartFreeSpins";

    FreeSpinModeView();

    static void describe(Description<FreeSpinModeView>& view);

    void showRemainingSpins(std::uint32_t spins) { _labelFreespinsLeftAmt->setTextWithInt(spins); }

    void onTick(std::uint32_t deltaMs) override;
    /// The next spin comes at once, so the mascot doesn't come to rest.
    void onSpinSequenceDone() override { triggerEvent(SPIN_SEQUENCE_DONE); }

protected:
    void onInitialize() override;

private:
    std::shared_ptr<AssetReference> _counterSymbol;
    std::shared_ptr<View> _counter;
    std::shared_ptr<AnchorView> _anchorFreeSpinsCounter;
    std::shared_ptr<ITextDisplayElement> _labelFreespinsLeftAmt;
    bool _hasStarted = false;
};

} // namespace brisnel
