/*
 * Declares a transition whose two halves slide the same cloth, down and then up.
 */
#pragma once

#include "sorbel/display/view/UIDialogView.h"

namespace brisnel {

/// Falls before the old screen, and rises from the new one.
class Curtain : public platform::Described<Curtain, sorbel::TransitionDialogView> {
public:
    using Described::Described;

    static void describe(platform::Description<Curtain>& curtain) {
        curtain.asset<&Curtain::_cloth>({"showcase", "curtain"});
    }

    void transitionIn(platform::Callback<void()> callback) override;
    void transitionOut(platform::Callback<void()> callback) override;

protected:
    void onInitialize() override;

private:
    // Returns while the cloth is still moving; what has to wait for its arrival belongs into
    // onComplete.
    void moveTo(double y, platform::Callback<void()> onComplete);

    std::shared_ptr<sorbel::IDisplayElement> _cloth;
};

} // namespace brisnel
