#pragma once

#include "platform/display/GpuStage.h"
#include "platform/display/Rectangle.h"
#include "platform/display/Sprite.h"
#include "platform/display/TextField.h"
#include "platform/display/TouchEvent.h"

namespace sorbel {

/// A small panel on the GPU stage with the frame rate and the memory, for development builds. It opens and closes by a
/// touch.
class CustomStatsDisplay : public Described<CustomStatsDisplay, Sprite> {
public:
    void setLoadingTime(const std::string& screenName, double ms);
    void setAssetTier(std::string tier) { _assetTier = std::move(tier); }

    const std::string& text() const { return _text->text(); }

protected:
    void onCreated() override;

private:
    void toggle() { _isExpanded ? hide() : show(); }
    void show();
    void hide();
    void resize(double width, double height);
    void onTouch(TouchEvent& event);
    void onFrame(FrameEvent& event);
    std::string describe(double framesPerSecond) const;

    std::shared_ptr<Rectangle> _background;
    std::shared_ptr<TextField> _text;
    bool _isExpanded = false;
    int _frames = 0;
    double _seconds = 0;
    double _highest = 0;
    double _lowest = 0;
    std::string _loadingTime;
    std::string _assetTier;
};

} // namespace sorbel
