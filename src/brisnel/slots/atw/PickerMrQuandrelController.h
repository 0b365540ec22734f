/*
 * Turns moments of the game into pose changes on a shared avatar: entrance and happy draw one of
 * two poses, while idle and exit have a single one.
 */
#pragma once

#include "brisnel/ui/AvatarView.h"

namespace brisnel {

/// What the mascot does in a pick-a-prize game.
class PickerMrQuandrelController {
public:
    // Says what comes after a drawn pose: played holds on to that pose's own "idle", none returns
    // to the "idle" pose.
    enum class Entrance { none, played };

    explicit PickerMrQuandrelController(std::shared_ptr<AvatarView> avatar, Entrance entrance = Entrance::none)
        : _avatar(std::move(avatar)), _entrance(entrance) {}

    void doEntrance() { doOneOf("entrance", "entrance_alt", Entrance::played); }
    void doHappy() { doOneOf("happy", "happy_alt", _entrance); }
    void doIdle() { _avatar->changePose("idle", "anim"); }
    void doExit() { playThenRest("exit"); }

private:
    void doOneOf(const char* pose, const char* otherPose, Entrance entrance);
    void playThenRest(const char* pose);

    std::shared_ptr<AvatarView> _avatar;
    Entrance _entrance;
};

} // namespace brisnel
