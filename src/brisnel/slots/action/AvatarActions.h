#pragma once

#include "brisnel/slots/action/WinCyclerActionBase.h"
#include "sorbel/display/element/IDisplayElement.h"

namespace brisnel {

class AvatarView;

/// Has the avatar "name" take the pose "pose", and play "animation" in it, "repeatCnt" times more than once. Either may
/// list several to draw from.
///
/// With "wait" the action lasts until the animation has ended. Then, or when the presentation is cut short, the avatar
/// goes back to "idlePose" and "idleAnimation"; otherwise it stays as it is.
class PlayAvatarAction : public Described<PlayAvatarAction, WinCyclerActionBase> {
public:
    void start() override;
    bool isDone() const override { return _isReleased && Described::isDone(); }
    void dispose() override;

protected:
    void stopWinCycle() override;
    /// The names are those of the properties with the pose and the animation. False when there is no such pose.
    virtual bool changePose(std::string_view poses, std::string_view animations, int times = endless);
    AvatarView& avatar() const { return *_avatar; }

private:
    void release() { _isReleased = true; }
    bool isWaiting() const { return flag("wait"); }

    /// None when it wasn't found, or didn't take the pose.
    std::shared_ptr<AvatarView> _avatar;
    /// Whether only the duration is waited for.
    bool _isReleased = false;
};

/// The same for the mascot beside the bets, which says one of "caption".
class PlayBasicSlotMrQAvatarAction : public Described<PlayBasicSlotMrQAvatarAction, PlayAvatarAction> {
public:
    void dispose() override;

protected:
    bool changePose(std::string_view poses, std::string_view animations, int times = endless) override;

private:
    bool _isSilent = false;
};

} // namespace brisnel
