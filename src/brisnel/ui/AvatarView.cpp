/*
 * Shows one child of the symbol at a time as the pose and plays animations in its flipbooks.
 * changePose() acts at once, while nextPose() queues its request as long as something plays.
 * onTick() moves the flipbooks on, and their completion calls lead to onPlayerComplete(), which
 * takes the next request or, with none left, dispatches animationComplete.
 */
#include "brisnel/ui/AvatarView.h"

#include "platform/core/Log.h"
#include "sorbel/display/layout/DisplayElementDescription.h"

#include <algorithm>

namespace brisnel {

AvatarView::AvatarView(std::shared_ptr<IDisplayElement> element) : Described(std::move(element)) {
    if (const auto symbol = this->element()->description())
        setName(symbol->name);
}

void AvatarView::onInitialize() {
    for (const auto& pose : element()->getChildrenElementsByClass<IDisplayElement>()) {
        pose->setVisible(false);
        _poses[pose->name()] = pose;
    }
}

bool AvatarView::changePose(std::string_view name, const std::string& animation, int times, Queue queue) {
    // nextPose() and onPlayerComplete() pass keep, so that the requests still waiting outlive the
    // change.
    if (queue == Queue::clear)
        _queue.clear();
    const auto pose = _poses.find(name);
    if (pose == _poses.end()) {
        logWarn("AvatarView: Could not find animation name: {}", name);
        return false;
    }
    // The pose that is already shown stays as it is, and only the animation starts anew.
    if (pose->first != _currentPose) {
        if (const auto former = _poses.find(_currentPose); former != _poses.end())
            former->second->setVisible(false);
        _currentPose = pose->first;
        // A last animation ends on its own, out of sight, and is waited for. An endless one never would.
        if (_isEndless)
            _players.clear();
        pose->second->setVisible(true);
    }
    if (!animation.empty())
        play(animation, times);
    return true;
}

AvatarView::Players AvatarView::playersOf(const std::shared_ptr<IDisplayElement>& pose) {
    // A pose that is a flipbook itself plays alone. Otherwise the flipbooks at any depth below it
    // play together.
    if (const auto flipbook = std::dynamic_pointer_cast<IAnimatedDisplayElement>(pose))
        return {flipbook};
    return pose->getChildrenElementsByClass<IAnimatedDisplayElement>(Search::descendants);
}

void AvatarView::play(const std::string& animation, int times) {
    _players = playersOf(_poses.at(_currentPose));
    if (_players.empty())
        return;
    _lastAnimation = animation;
    _isEndless = times == endless;
    for (const auto& player : _players)
        player->startAnimation(animation, times, bound<&AvatarView::onPlayerComplete>(this));
}

void AvatarView::nextPose(std::string name, std::string animation, int times) {
    if (isCurrentPosePlayingAnimation())
        _queue.push_back({std::move(name), std::move(animation), times});
    else
        changePose(name, animation, times, Queue::keep);
}

// Each flipbook calls this at its own end. With two that take 1 s and 2 s, the first call finds
// the other still playing and returns, and the second goes on.
void AvatarView::onPlayerComplete() {
    // The flipbook that takes longest ends the animation.
    if (isCurrentPosePlayingAnimation())
        return;
    if (_queue.empty()) {
        animationComplete.dispatch(*this);
        return;
    }
    // Moved out first, since pop_front() destroys the entry whose strings changePose() still
    // reads.
    const Request next = std::move(_queue.front());
    _queue.pop_front();
    changePose(next.pose, next.animation, next.times, Queue::keep);
}

bool AvatarView::isCurrentPosePlayingAnimation() const {
    return std::ranges::any_of(_players, &IAnimatedDisplayElement::isPlayingCurrentAnimation);
}

// The loop runs over a copy, which stays valid when play() replaces _players or changePose()
// clears it during a tick.
void AvatarView::onTick(std::uint32_t deltaMs) {
    // The end of an animation may bring another pose.
    for (const auto& player : Players(_players))
        player->onTick(deltaMs);
    View::onTick(deltaMs);
}

} // namespace brisnel
