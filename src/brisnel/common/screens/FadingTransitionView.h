#pragma once

#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "platform/context/Injector.h"
#include "sorbel/display/view/MainViewManager.h"

namespace brisnel {

/// Covers the change of screens, and fades when the new one is there.
class FadingTransitionView
    : public platform::Described<FadingTransitionView, sorbel::TransitionDialogView, IViewBlocksAndroidBackButton> {
public:
    using Described::Described;

    void transitionIn(platform::Callback<void()> callback) override;
    void transitionOut(platform::Callback<void()> callback) override;

private:
    platform::Shared<sorbel::MainViewManager> _views;
};

} // namespace brisnel
