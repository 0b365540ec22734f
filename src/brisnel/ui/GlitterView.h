#pragma once

#include "sorbel/core/TickingTimer.h"
#include "sorbel/display/view/UIView.h"

namespace brisnel {

/// Draws the player's attention to what it lies on, again and again.
class GlitterView : public platform::Described<GlitterView, sorbel::UIContainerView> {
public:
    explicit GlitterView(std::shared_ptr<sorbel::IDisplayElement> element) : Described(std::move(element)) {}

    /// The first time is at once.
    void start();
    void stop();

protected:
    void onInitialize() override;

private:
    void play();

    sorbel::TickingTimer _timer{5000, sorbel::TickingTimer::endless, platform::bound<&GlitterView::play>(this)};
};

} // namespace brisnel
