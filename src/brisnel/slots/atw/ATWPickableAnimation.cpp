/*
 * Gathers an element's flipbooks, itself included, starts those that know the wanted animation,
 * and calls back once none of them is playing any more.
 */
#include "brisnel/slots/atw/ATWPickableAnimation.h"

#include <algorithm>

namespace brisnel {

ATWPickableAnimation::ATWPickableAnimation(std::shared_ptr<IDisplayElement> element)
    : _element(std::move(element)),
      _clips(_element->getChildrenElementsByClass<IAnimatedDisplayElement>(Search::descendants)) {
    if (auto clip = std::dynamic_pointer_cast<IAnimatedDisplayElement>(_element))
        _clips.push_back(std::move(clip));
}

void ATWPickableAnimation::play(std::string_view animation, int repeatCount, Callback<void()> onComplete) {
    _onComplete = std::move(onComplete);
    for (const auto& clip : _clips)
        if (clip->hasAnimation(animation))
            clip->startAnimation(animation, repeatCount, bound<&ATWPickableAnimation::onClipComplete>(this));
}

void ATWPickableAnimation::onClipComplete() {
    // Each clip reports its own end, and only the last one finds none playing. The callback is
    // emptied before it runs, so it can call play with a new one.
    if (_onComplete && std::ranges::none_of(_clips, &IAnimatedDisplayElement::isPlayingCurrentAnimation))
        std::exchange(_onComplete, nullptr)();
}

void ATWPickableAnimation::onTick(std::uint32_t deltaMs) {
    if (!_element->isVisible())
        return;
    for (const auto& clip : _clips)
        if (clip->isPlayingCurrentAnimation())
            clip->onTick(deltaMs);
}

} // namespace brisnel
