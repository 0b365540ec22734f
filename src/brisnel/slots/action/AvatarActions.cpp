/*
 * Puts an avatar of the machine into a pose and decides how long the presentation waits for it.
 * start() finds the avatar and calls the virtual changePose(); release() then leaves only the
 * duration to wait for. dispose() may call changePose() again for the idle pose, which is why the
 * subclass with captions has to silence itself first.
 */
#include "brisnel/slots/action/AvatarActions.h"

#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "brisnel/slots/machine/MachineModeView.h"
#include "platform/core/Log.h"
#include "sorbel/core/TextUtils.h"

namespace brisnel {

void PlayAvatarAction::start() {
    if (isStopped())
        return;
    const std::string name = text("name");
    _avatar = std::dynamic_pointer_cast<AvatarView>(view().getChildViewByName(name));
    if (!_avatar)
        logError("could not find avatar {}", name);
    int times = timesToPlay();
    // An endless animation has no end to wait for, so it is played once instead.
    if (isWaiting() && times == endless) {
        logWarn("cannot use looping flag and waiting flag together");
        times = once;
    }
    if (_avatar && changePose("pose", "animation", times)) {
        if (isWaiting())
            _avatar->animationComplete.addOnce(bound<&PlayAvatarAction::release>(this));
        else
            release();
        return;
    }
    // With no avatar or no pose, the action takes no time and is released at once. Dropping the
    // avatar also keeps dispose() from sending it to the idle pose.
    _avatar = nullptr;
    setDuration(0);
    release();
}

bool PlayAvatarAction::changePose(std::string_view poses, std::string_view animations, int times) {
    // Only the idle pose has a fallback. Any other property without a value gives an empty pose,
    // and the change fails.
    const std::string pose = oneOf(poses, poses == "idlePose" ? "idle" : "");
    const std::string animation = oneOf(animations);
    return !pose.empty() && _avatar->changePose(pose, animation, times);
}

void PlayAvatarAction::stopWinCycle() {
    Described::stopWinCycle();
    // Cut short, the action must no longer wait for the animation to complete.
    release();
}

void PlayAvatarAction::dispose() {
    if (_avatar && !_avatar->isDisposed() && (isStopped() || isWaiting())) {
        // Removed before the idle animation starts, so no completion calls back into a disposed
        // action.
        _avatar->animationComplete.remove(bound<&PlayAvatarAction::release>(this));
        changePose("idlePose", "idleAnimation");
    }
    _avatar = nullptr;
    Described::dispose();
}

bool PlayBasicSlotMrQAvatarAction::changePose(std::string_view poses, std::string_view animations, int times) {
    if (!Described::changePose(poses, animations, times))
        return false;
    const std::string captions = text("caption");
    if (_isSilent || captions.empty() || !avatar().isCurrentPosePlayingAnimation())
        return true;
    const std::vector<std::string> all = split(captions);
    const std::string& caption = all[RandomNumberGeneratorUtil::getNextInt(static_cast<std::int32_t>(all.size()))];
    // An empty caption drawn from the list means silence this time, but the pose still counts as
    // taken.
    if (!caption.empty())
        view().mrQuandrelCaptionView().showWithCaption(caption);
    return true;
}

/// Going back to its idle pose, the mascot has nothing to say.
void PlayBasicSlotMrQAvatarAction::dispose() {
    // Set before the base class runs, because its dispose() comes back to the override of
    // changePose() above.
    _isSilent = true;
    Described::dispose();
}

} // namespace brisnel
