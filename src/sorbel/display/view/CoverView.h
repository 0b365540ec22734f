#pragma once

#include "sorbel/display/view/ContainerView.h"

namespace sorbel {

/// Darkens all that lies below it, and keeps touches from it.
class CoverView : public platform::Described<CoverView, LayerView> {
public:
    explicit CoverView(std::string name = {}, double alpha = 0.7);

    void setAlpha(double alpha);
    void onStageResize() override;

protected:
    void onInitialize() override;

private:
    double _alpha;
    std::shared_ptr<IDisplayElement> _darkness;
};

} // namespace sorbel
