/*
 * Draws one of two poses evenly, plays it once, and queues what follows: that pose's own "idle"
 * when it counts as an entrance, or else the general "idle" pose.
 */
#include "brisnel/slots/atw/PickerMrQuandrelController.h"

#include "brisnel/common/random/RandomNumberGeneratorUtil.h"

namespace brisnel {

void PickerMrQuandrelController::doOneOf(const char* pose, const char* otherPose, Entrance entrance) {
    const char* const chosen = RandomNumberGeneratorUtil::getNextInt(2) == 0 ? pose : otherPose;
    if (entrance == Entrance::played) {
        playThenRest(chosen);
        return;
    }
    _avatar->changePose(chosen, "anim", once);
    _avatar->nextPose("idle", "anim");
}

void PickerMrQuandrelController::playThenRest(const char* pose) {
    _avatar->changePose(pose, "anim", once);
    _avatar->nextPose(pose, "idle", once);
}

} // namespace brisnel
