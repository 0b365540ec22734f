/*
 * Builds the free spin screen by hiding the bet controls and hanging a counter into the bet panel,
 * then reports once, on its first tick, that the spins can start.
 */
#include "brisnel/slots/freespins/FreeSpinModeView.h"

namespace brisnel {

FreeSpinModeView::FreeSpinModeView()
    : _counterSymbol(create<AssetReference>(slotConfig().bonusPanelsPack, "PanelFreespinsCounter")) {}

void FreeSpinModeView::describe(Description<FreeSpinModeView>& view) {
    using Self = FreeSpinModeView;
    view.property<&Self::_counterSymbol>("counterSymbol")
        .asset<&Self::_counter>({.reference = "counterSymbol", .isAddedByHand = true})
        .asset<&Self::_labelFreespinsLeftAmt>({.name = "labelFreespinsLeftAmt", .parent = "counter"})
        .asset<&Self::_anchorFreeSpinsCounter>({.name = "anchorFreeSpinsCounter", .parent = "betPanel"});
}

void FreeSpinModeView::onInitialize() {
    disableBtns();
    // A control that the machine's layout doesn't have is skipped.
    for (const char* name : {"componentSpin", "btnMaxBet", "btnIncreaseBet", "btnDecreaseBet", "btnPaytables"})
        if (const auto control = element()->getChildElementByName(name))
            control->setVisible(false);
    _anchorFreeSpinsCounter->setView(_counter);
}

/// The screen stands still until nothing covers it any more.
void FreeSpinModeView::onTick(std::uint32_t deltaMs) {
    Described::onTick(deltaMs);
    // The exchange sets the flag and returns its old value, so the event goes out on the first
    // tick and on no later one.
    if (!std::exchange(_hasStarted, true))
        triggerEvent(START_FREE_SPINS);
}

} // namespace brisnel
