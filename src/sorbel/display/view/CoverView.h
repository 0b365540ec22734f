#pragma once

#include "sorbel/display/view/ContainerView.h"

namespace sorbel {

/// Darkens all that lies below it, and keeps touches from it.
class CoverView : public Described<CoverView, LayerView> {
public:
    /// As it lies behind every dialog.
    static constexpr double darkness = 0.75;

    explicit CoverView(std::string name = {}, double alpha = darkness);

    void setAlpha(double alpha) { fadeTo(alpha, 0); }
    /// Comes, or grows darker or lighter, before the player's eyes.
    void fadeIn(double alpha = darkness);
    /// From now on, touches reach what lies below.
    void fadeOut();
    void onStageResize() override;

protected:
    void onInitialize() override;

private:
    static constexpr double fadeSeconds = 0.15;

    void fadeTo(double alpha, double seconds, Callback<void()> onFaded = {});

    double _alpha;
    std::shared_ptr<IDisplayElement> _darkness;
};

} // namespace sorbel
