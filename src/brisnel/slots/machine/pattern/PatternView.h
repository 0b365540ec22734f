#pragma once

#include "platform/context/Injector.h"
#include "platform/display/Geometry.h"
#include "platform/tween/Ease.h"
#include "proto/Reels.h"
#include "sorbel/display/layout/VitrelDisplayObjectBuilder.h"
#include "sorbel/display/view/ContainerView.h"

#include <cstdint>
#include <span>
#include <string_view>

namespace platform {
class Tween;
}

namespace brisnel {

/// The colour of a pay line and of the frames around its symbols, as 0xRRGGBB; black for a pattern that has none.
std::uint32_t getPatternColor(std::string_view patternId);

/// The line through the windows of a pattern. It is drawn once, and then shown and hidden.
class PatternView : public Described<PatternView, ContainerView> {
public:
    using Described::Described;

    /// Goes through the middles of the windows, and as far beyond the outer ones as the configuration says. The pieces
    /// are from the game library.
    void drawLine(std::span<const Point> windows, const proto::PatternConfig& config, std::uint32_t color,
                  const std::string& gameLibrary);

    void fadeIn(Callback<void()> onShown);
    void fadeOut();
    /// At once.
    void setShown(bool isShown);

    void dispose() override;

protected:
    void onInitialize() override { element()->setVisible(false); }

private:
    void fade(double alpha, Ease ease, Callback<void()> onComplete);

    Shared<VitrelDisplayObjectBuilder> _builder;
    std::shared_ptr<Tween> _fade;
};

} // namespace brisnel
