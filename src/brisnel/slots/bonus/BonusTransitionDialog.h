#pragma once

#include "brisnel/common/screens/FadingTransitionView.h"
#include "sorbel/assets/injector/AssetReference.h"

namespace brisnel {

/// Covers the way into a bonus game, and the way back: a symbol with the display states "intro" and "outro". It stays
/// between them for as long as the next screen loads, and fades when that is there.
class BonusTransitionDialog : public Described<BonusTransitionDialog, FadingTransitionView> {
public:
    BonusTransitionDialog(const std::string& pack, const std::string& symbol, std::string furtherPacks = {});

    static void describe(Description<BonusTransitionDialog>& dialog);

    void transitionIn(Callback<void()> callback) override { play("intro", std::move(callback)); }
    void transitionOut(Callback<void()> callback) override;

protected:
    void onInitialize() override;
    /// Calls back at the end of a display state, or at once when the symbol has none of that name.
    void play(const std::string& state, Callback<void()> callback);

private:
    std::shared_ptr<AssetReference> _symbol;
};

} // namespace brisnel
