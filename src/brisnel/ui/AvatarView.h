#pragma once

#include "platform/core/Signal.h"
#include "sorbel/display/element/IAnimatedDisplayElement.h"
#include "sorbel/display/view/View.h"

#include <deque>
#include <map>

namespace brisnel {

/// A character in one of several poses: the mascot, or dice. Each child of its symbol is a pose of that name, alone or
/// with flipbooks in it that play animations.
class AvatarView : public Described<AvatarView, View> {
public:
    enum class Queue { clear, keep };

    explicit AvatarView(std::shared_ptr<IDisplayElement> element);

    /// An animation has ended, and no other waited for that.
    Signal<AvatarView&> animationComplete;

    /// Shows a pose, and plays an animation in it, if one is named. False when there is no such
    /// pose.
    bool changePose(std::string_view name, const std::string& animation = {}, int times = endless,
                    Queue queue = Queue::clear);
    /// The same, but after the animations that play and wait.
    void nextPose(std::string name, std::string animation = {}, int times = endless);

    bool hasPose(std::string_view name) const { return _poses.contains(name); }
    std::size_t numPoses() const { return _poses.size(); }
    /// Empty at first.
    const std::string& currentPoseName() const { return _currentPose; }
    const std::string& lastAnimationName() const { return _lastAnimation; }
    bool isCurrentPosePlayingAnimation() const;

    void onTick(std::uint32_t deltaMs) override;

protected:
    void onInitialize() override;

private:
    using Players = std::vector<std::shared_ptr<IAnimatedDisplayElement>>;

    struct Request {
        std::string pose;
        std::string animation;
        int times;
    };

    static Players playersOf(const std::shared_ptr<IDisplayElement>& pose);
    void play(const std::string& animation, int times);
    void onPlayerComplete();

    std::map<std::string, std::shared_ptr<IDisplayElement>, std::less<>> _poses;
    std::string _currentPose;
    std::string _lastAnimation;
    /// The flipbooks that the last animation plays in.
    Players _players;
    bool _isEndless = false;
    std::deque<Request> _queue;
};

} // namespace brisnel
