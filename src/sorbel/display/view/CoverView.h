#pragma once

#include "sorbel/display/view/ContainerView.h"

namespace sorbel {

/// Darkens all that lies below it, and keeps touches from it.
class CoverView : public Described<CoverView, LayerView> {
public:
    explicit CoverView(std::string name = {}, double alpha = 0);

    void setAlpha(double alpha) { fadeTo(alpha, 0); }
    /// From now on, touches don't reach what lies below.
    void block();
    /// Comes before the player's eyes; lighter, once it has gone for the first time.
    void fadeIn();
    /// From now on, touches reach what lies below.
    void fadeOut();
    void onStageResize() override;

protected:
    void onInitialize() override;

private:
    static constexpr double fadeSeconds = 0.15;

    void fadeTo(double alpha, double seconds, Callback<void()> onFaded = {});

    double _alpha;
    double _fullAlpha = 0.7;
    std::shared_ptr<IDisplayElement> _darkness;
};

} // namespace sorbel
