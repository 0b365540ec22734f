/*
 * Turns the stages of a pick into poses of the mascot: the way to a cloud, the look up, the reveal
 * and the idling afterwards. One of the three ways has to be started before
 * handleReachedDestination(), which chooses the transition by the way that was noted. The reveal
 * notes whether the mascot is happy, and the later idle and next round poses play only if it is.
 */
#include "brisnel/slots/rainmoney/RainingMoneyMrQuandrelController.h"

#include "brisnel/slots/rainmoney/RainingMoneyBonusView.h"

namespace brisnel {

/// It is drawn as it looks to the left.
void RainingMoneyMrQuandrelController::setFace(Face face) {
    // Mirrors the drawing by a negative scale, which replaces whatever horizontal scale the
    // element had.
    _mascot->element()->setScaleX(face == Face::left ? 1 : -1);
}

void RainingMoneyMrQuandrelController::standThereIdly() {
    _travel = Travel::alreadyThere;
    _mascot->changePose("neutralIdle", "idle", once);
}

void RainingMoneyMrQuandrelController::doHalfStep() {
    _travel = Travel::halfStep;
    _mascot->changePose("halfStep", "anim", once);
    _mascot->triggerNodeEvent("mrq_halfstep", RainingMoneyBonusView::SOUNDS);
}

void RainingMoneyMrQuandrelController::startRun() {
    _travel = Travel::running;
    _mascot->changePose("runL", "anim", endless);
    _mascot->triggerNodeEvent("mrq_run", RainingMoneyBonusView::SOUNDS);
}

void RainingMoneyMrQuandrelController::handleReachedDestination(Callback<void()> onReadyForReveal) {
    constexpr int lookUp = 13;
    // The outro is started by the condition itself, and only after a run. If the pose is lacking
    // or isn't taken, the look up cuts the endless run short instead of queueing behind it.
    const bool slowsDown =
        _travel == Travel::running && _mascot->hasPose("runLOutro") && _mascot->changePose("runLOutro", "anim", once);
    if (slowsDown || _travel == Travel::halfStep)
        _mascot->nextPose("upToHappy", "idle", lookUp);
    else
        _mascot->changePose("upToHappy", "idle", lookUp);
    // With nothing playing there would be no end to wait for, so the callback is called directly
    // and the reveal still comes.
    if (_mascot->isCurrentPosePlayingAnimation())
        _mascot->animationComplete.addOnce([onReadyForReveal] { onReadyForReveal(); });
    else
        onReadyForReveal();
}

void RainingMoneyMrQuandrelController::handleRevealAnimations(bool isHappy) {
    _isHappy = isHappy;
    setFace(Face::left);
    if (!isHappy) {
        _mascot->changePose("sad", "anim", once);
        return;
    }
    // For a moment it fears the worst.
    _mascot->changePose("sad", "idle", once);
    _mascot->nextPose("upToHappy", "anim", once);
    _mascot->nextPose("happyIdle", "anim", once);
}

// After a sad reveal this does nothing, so the pose from the reveal stays.
void RainingMoneyMrQuandrelController::doIdle() {
    if (_isHappy)
        _mascot->changePose("happyIdle", "anim", endless);
}

void RainingMoneyMrQuandrelController::handleNextRoundAnimations() {
    if (_isHappy && _mascot->hasPose("happyEnd"))
        _mascot->changePose("happyEnd", "anim", once);
}

} // namespace brisnel
