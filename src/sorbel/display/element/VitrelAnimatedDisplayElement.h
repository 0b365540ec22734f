#pragma once

#include "sorbel/display/element/IAnimatedDisplayElement.h"
#include "sorbel/display/element/VitrelDisplayElementContainer.h"
#include "sorbel/display/element/VitrelFlipBook.h"

namespace sorbel {

/// The element over a flipbook.
class VitrelAnimatedDisplayElement : public Described<VitrelAnimatedDisplayElement, VitrelDisplayElementContainer>,
                                     public virtual IAnimatedDisplayElement {
public:
    explicit VitrelAnimatedDisplayElement(std::shared_ptr<VitrelFlipBook> flipBook) : Described(std::move(flipBook)) {}

    /// A listener that starts another animation at the end of one sees it stopped: the end of an animation stops the
    /// element once all have heard of it. Only the callback can go on to the next.
    void startAnimation(std::string_view name, int times = once, AnimationCallback onComplete = {}) override;
    bool hasAnimation(std::string_view name) const override { return flipBook() && flipBook()->hasLabel(name); }
    double getAnimationDuration() const override { return ask(&VitrelFlipBook::currentTotalTime); }
    bool isPlayingCurrentAnimation() const override { return ask(&VitrelFlipBook::isPlaying); }
    void stopCurrentAnimation() override;
    void pauseCurrentAnimation() override { tell(&VitrelFlipBook::pause); }
    void playCurrentAnimation() override { tell(&VitrelFlipBook::play); }

    bool isTickable() const override { return true; }
    void onTick(std::uint32_t deltaMs) override;
    void dispose() override;

private:
    VitrelFlipBook* flipBook() const { return static_cast<VitrelFlipBook*>(displayObject().get()); }
    void onCompleted();

    int _timesLeft = 0;
    AnimationCallback _callback;
};

} // namespace sorbel
