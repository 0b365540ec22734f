/*
 * Plays a symbol's "intro" and "outro" display states around a change of screen, and starts the
 * inherited fade when the outro is over.
 */
#include "brisnel/slots/bonus/BonusTransitionDialog.h"

namespace brisnel {

BonusTransitionDialog::BonusTransitionDialog(const std::string& pack, const std::string& symbol,
                                             std::string furtherPacks)
    : Described(nullptr, symbol), _symbol(create<AssetReference>(pack, symbol, std::move(furtherPacks))) {}

void BonusTransitionDialog::describe(Description<BonusTransitionDialog>& dialog) {
    dialog.property<&BonusTransitionDialog::_symbol>("contentRef").asset("element", {.reference = "contentRef"});
}

void BonusTransitionDialog::onInitialize() {
    elementAsContainer()->setUpDisplayState("intro");
    elementAsContainer()->setUpDisplayState("outro");
}

void BonusTransitionDialog::play(const std::string& state, Callback<void()> callback) {
    // A false return means that nothing plays, so the callback is run here; otherwise the
    // transition would wait for an end that never comes.
    if (!elementAsContainer()->playDisplayState(state, callback))
        callback();
}

void BonusTransitionDialog::transitionOut(Callback<void()> callback) {
    play("outro",
         bound(this, [this, callback = std::move(callback)] { FadingTransitionView::transitionOut(callback); }));
}

} // namespace brisnel
