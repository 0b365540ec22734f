/*
 * Turns greeting, praise and scolding into chains of poses; no mood is stored, since the name of
 * the current pose tells it.
 */
#include "brisnel/showcase/MascotPanel.h"

using platform::bound;

namespace brisnel {
namespace {

constexpr const char* animation = "anim";
constexpr int once = 0;

} // namespace

void MascotPanel::onInitialize() {
    bindEvent("Mascot_GREET", bound(this, [this] { answerGladly("wave"); }));
    bindEvent("Mascot_PRAISE", bound(this, [this] { answerGladly("cheer"); }));
    bindEvent("Mascot_SCOLD", bound<&MascotPanel::sadden>(this));
    answerGladly("wave");
}

void MascotPanel::answerGladly(const char* pose) {
    if (isSad()) {
        // Cheering up comes first: praised while sad, it plays "upToHappy", "cheer", then
        // "happyIdle".
        _mascot->changePose("upToHappy", animation, once);
        _mascot->nextPose(pose, animation, once);
    } else {
        _mascot->changePose(pose, animation, once);
    }
    _mascot->nextPose("happyIdle", animation);
}

void MascotPanel::sadden() {
    // Also true during "happyToSad", so repeated scolding doesn't restart it.
    if (isSad())
        return;
    _mascot->changePose("happyToSad", animation, once);
    _mascot->nextPose("sad", animation);
}

} // namespace brisnel
