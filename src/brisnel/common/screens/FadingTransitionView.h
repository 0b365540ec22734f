#pragma once

#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "platform/context/Injector.h"
#include "sorbel/display/view/MainViewManager.h"

namespace brisnel {

/// Covers the change of screens, and fades when the new one is there.
class FadingTransitionView
    : public Described<FadingTransitionView, TransitionDialogView, IViewBlocksAndroidBackButton> {
public:
    using Described::Described;

    void transitionIn(Callback<void()> callback) override;
    void transitionOut(Callback<void()> callback) override;

private:
    Shared<MainViewManager> _views;
};

} // namespace brisnel
