#pragma once

#include "brisnel/common/screens/FadingTransitionView.h"
#include "sorbel/display/view/MadeOfSymbol.h"

namespace brisnel {

/// Covers the way into a bonus game, and the way back: a symbol with the display states "intro" and "outro". It stays
/// between them for as long as the next screen loads, and fades when that is there.
class BonusTransitionDialog : public Described<BonusTransitionDialog, MadeOfSymbol<FadingTransitionView>> {
public:
    BonusTransitionDialog(const std::string& pack, const std::string& symbol) : Described(pack, symbol, symbol) {}

    static void describe(Description<BonusTransitionDialog>& dialog) { dialog.setUp<&BonusTransitionDialog::setUp>(); }

    void transitionIn(Callback<void()> callback) override { play("intro", std::move(callback)); }
    void transitionOut(Callback<void()> callback) override {
        play("outro", bound(this, [this, callback] { Described::transitionOut(callback); }));
    }

protected:
    /// Calls back at the end of a display state, or at once when the symbol has none of that name.
    void play(const std::string& state, Callback<void()> callback) {
        if (!elementAsContainer()->playDisplayState(state, callback))
            callback();
    }

private:
    void setUp() {
        elementAsContainer()->setUpDisplayState("intro");
        elementAsContainer()->setUpDisplayState("outro");
    }
};

} // namespace brisnel
