#pragma once

#include "sorbel/display/element/IAnimatedDisplayElement.h"

namespace brisnel {

/// Plays all flipbooks in an element together.
class ATWPickableAnimation : public Described<ATWPickableAnimation, Object, ITickHandler> {
public:
    explicit ATWPickableAnimation(std::shared_ptr<IDisplayElement> element);

    /// Plays an animation in those that have it: once and then that many times more; below 0, for good. Calls back when
    /// all have ended.
    void play(std::string_view animation, int repeatCount = 0, Callback<void()> onComplete = {});
    /// What isn't visible stands still.
    void onTick(std::uint32_t deltaMs) override;

private:
    void onClipComplete();

    std::shared_ptr<IDisplayElement> _element;
    std::vector<std::shared_ptr<IAnimatedDisplayElement>> _clips;
    Callback<void()> _onComplete;
};

} // namespace brisnel
