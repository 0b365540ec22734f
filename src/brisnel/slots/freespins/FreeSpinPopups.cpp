/*
 * Fills and animates the dialogs shown before and after free spins. Both build on FreeSpinPopup,
 * which delays the way out and can play a whole appearance by itself. Content is set in
 * onInitialize, and sounds and meters start in transitionIn.
 */
#include "brisnel/slots/freespins/FreeSpinPopups.h"

#include "brisnel/slots/machine/reel/symbol/SymbolBasicView.h"
#include "platform/tween/Playable.h"

namespace brisnel {

void FreeSpinPopup::transitionOut(Callback<void()> callback) {
    constexpr double delaySeconds = 0.1;
    delayedCall(delaySeconds,
                bound(this, [this, callback = std::move(callback)] { Described::transitionOut(callback); }));
}

void FreeSpinPopup::showOverScreen() {
    Shared<MainViewManager>()->dialogManager().openDialogInFront(sharedFrom(this));
    // The transitions wait for initialisation, since they work on elements that exist only then.
    // The way out starts when the way in calls back, and nothing follows it.
    callWhenInitialized(bound(this, [this] { transitionIn(bound(this, [this] { transitionOut([] {}); })); }));
}

void FreeSpinPopup::greet() {
    triggerNodeEvent("free_spins", "reel");
    for (const char* name : {"BlastSide1W", "BlastSide1E"})
        if (const auto blast =
                std::dynamic_pointer_cast<IDisplayElementContainer>(element()->getChildElementByName(name))) {
            blast->playDisplayState("anim");
            addTickHandler(blast);
        }
}

// ---- In

void FreeSpinIntroPopup::describe(Description<FreeSpinIntroPopup>& popup) {
    popup.assets<&FreeSpinIntroPopup::_labelSpinsWon, &FreeSpinIntroPopup::_labelSubTitle>();
}

/// It reads as symbol + symbol + symbol = spins.
void FreeSpinIntroPopup::onInitialize() {
    _labelSpinsWon->setTextWithInt(_content.spins);
    _labelSubTitle->setTextParameters(
        record({{"combo_spins", _content.spinsPerCombination}, {"times", _content.maxRetriggers}}));
    for (const auto& [name, sign] : {std::pair("labelPlus1", "+"), {"labelPlus2", "+"}, {"labelEqual", "="}})
        if (const auto label = element()->getTextChildElementByName(name)) {
            // Localization goes off before the text is set, so that the sign is taken as it stands
            // and not as a key.
            label->setTextLocalizationEnabled(false);
            label->setText(sign);
        }
    // Anchors are numbered from 1, so symbols[0] goes into anchorSymbol1. A symbol without an
    // anchor in the layout is left out.
    for (std::size_t index = 0; index < _content.symbols.size(); ++index)
        if (const auto anchor =
                std::dynamic_pointer_cast<AnchorView>(getChildViewByName("anchorSymbol" + std::to_string(index + 1))))
            anchor->setView(create<SymbolBasicView>(_resourcesPack, _content.symbols[index]));
}

void FreeSpinIntroPopup::transitionIn(Callback<void()> callback) {
    Described::transitionIn(std::move(callback));
    greet();
}

// ---- Out

void FreeSpinResultsView::onInitialize() {
    // Both meters start from zero; transitionIn gives them the totals as their next values.
    _labelCoinAmt->setCurrentValue(0);
    _labelSpinAmt->setCurrentValue(0);
}

void FreeSpinResultsView::transitionIn(Callback<void()> callback) {
    triggerNodeEvent("freespin_bonus_summary", "reel");
    Described::transitionIn(std::move(callback));
    _labelCoinAmt->setNextValue(_coinsEarned);
    _labelSpinAmt->setNextValue(_spinsAwarded);
}

} // namespace brisnel
