#pragma once

#include "sorbel/core/TickingTimer.h"
#include "sorbel/display/view/UIView.h"

namespace brisnel {

/// Draws the player's attention to what it lies on, again and again.
class GlitterView : public Described<GlitterView, UIContainerView> {
public:
    explicit GlitterView(std::shared_ptr<IDisplayElement> element) : Described(std::move(element)) {}

    /// The first time is at once.
    void start();
    void stop();

protected:
    void onInitialize() override;

private:
    void play();

    TickingTimer _timer{5000, TickingTimer::endless, bound<&GlitterView::play>(this)};
};

} // namespace brisnel
