#pragma once

#include "platform/core/Signal.h"
#include "platform/display/FrameClip.h"
#include "platform/display/Sprite.h"
#include "sorbel/core/Contracts.h"

#include <map>

namespace sorbel {

/// Several frame clips by their labels, of which one is shown. Only ticks move it.
class VitrelFlipBook : public Described<VitrelFlipBook, Sprite>, public ITickHandler {
public:
    /// Sent when the clip that is shown has come to its end and doesn't loop.
    Signal<> completed;

    /// The first clip that is added is shown. Throws when the label is taken.
    void addLabelWithFrameClip(std::string label, std::shared_ptr<FrameClip> frameClip);
    bool hasLabel(std::string_view label) const { return _frameClipsByLabel.count(label) > 0; }
    /// Empty when nothing is shown.
    const std::string& currentLabel() const { return _currentLabel; }

    /// Shows the first frame of a clip, or nothing when there is no such label.
    void gotoLabel(std::string_view label);
    void gotoLabelAndPlay(std::string_view label);
    void restartCurrentFrameClip();
    void play();
    void pause();
    void stop();
    void setLooping(bool isLooping);

    bool isPlaying() const { return _currentFrameClip && _currentFrameClip->isPlaying(); }
    bool isComplete() const { return _currentFrameClip && _currentFrameClip->isComplete(); }
    /// The seconds that one play of the current clip takes.
    double currentTotalTime() const { return _currentFrameClip ? _currentFrameClip->totalTime() : 0; }

    void onTick(std::uint32_t deltaMs) override;
    void dispose() override;

private:
    std::map<std::string, std::shared_ptr<FrameClip>, std::less<>> _frameClipsByLabel;
    std::shared_ptr<FrameClip> _currentFrameClip;
    std::string _currentLabel;
};

} // namespace sorbel
