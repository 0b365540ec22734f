#pragma once

#include "platform/tween/Tween.h"
#include "sorbel/display/view/ContainerView.h"

namespace sorbel {

/// Darkens all that lies below it, and keeps touches from it.
class CoverView : public Described<CoverView, LayerView> {
public:
    explicit CoverView(std::string name = {}, double alpha = 0);

    void setAlpha(double alpha) { fadeTo(alpha, 0); }
    /// From now on, touches don't reach what lies below. It stays as dark as it is.
    void block();
    /// Blocks at once, and comes before the player's eyes; lighter, once it has gone for the first time.
    void fadeIn(double delaySeconds = 0);
    /// From now on, touches reach what lies below.
    void fadeOut();
    void onStageResize() override;

protected:
    void onInitialize() override;

private:
    static constexpr double fadeSeconds = 0.15;

    void fadeTo(double alpha, double seconds, TweenOptions options = {});

    double _alpha;
    double _fullAlpha = 0.7;
    std::shared_ptr<IDisplayElement> _darkness;
};

} // namespace sorbel
