/*
 * Shows one machine with its picture, info button, lock and, at times, the mascot. Two buttons
 * share the place: the way in while the machine is open, the locked area otherwise, and
 * updateSlotState() switches between them. When a machine opens, the caller runs
 * playLockAnimation(), then updateSlotState(), then setAvatar(), each after the callback of the
 * one before where there is one.
 */
#include "brisnel/lobby/LobbySlotEntryView.h"

namespace brisnel {
namespace {

const EventType LOCKED_PRESS = "LobbySlotEntryView_LockedPress";
constexpr const char* unlockState = "unlock";
constexpr const char* animation = "anim";

} // namespace

LobbySlotEntryView::LobbySlotEntryView(std::shared_ptr<const SlotModel> model)
    : Described(model->suiteId, model->id), _model(std::move(model)) {}

void LobbySlotEntryView::onInitialize() {
    const auto machine = record({{"slotId", slotId()}});
    iconPlace().setView(create<SlotMachineIconView>(_model->suiteId, slotId()));
    _btnInfo->element()->setVisible(true);
    _btnInfo->setClickEvent(LOBBY_SLOT_INFO_BUTTON_PRESS, machine);
    _componentHitArea->setClickEvent(LOBBY_GAME_BUTTON_PRESS, machine);
    _componentHitArea->appendToNodeName("into_slot");
    // No way in until updateSlotState() has found the machine open.
    _componentHitArea->setEnabled(false);
    _lockedArea->setClickEvent(LOCKED_PRESS);
    bindEvent(LOCKED_PRESS, bound<&LobbySlotEntryView::tellWhenItOpens>(this));
    _lockedHint->setVisible(false);
    _level->setTextWithInt(_model->unlockAtLevel);
    sinkWhilePressed(*_componentHitArea);
    sinkWhilePressed(*_lockedArea);
}

/// The frame alone would leave its picture behind.
void LobbySlotEntryView::sinkWhilePressed(UIButton& button) {
    const auto scaleBy = [this](double factor) {
        return bound(this, [this, factor] {
            // Multiplies instead of setting, so that a scale of the entry's own survives: 0.8
            // becomes 0.76 when pressed and 0.8 again at the end.
            element()->setScaleX(element()->scaleX() * factor);
            element()->setScaleY(element()->scaleY() * factor);
        });
    };
    constexpr double pressed = 0.95;
    const std::string press = button.name() + "_press";
    // Release and giving up share one event, so either undoes the press. The button's name in it
    // keeps the events of the two buttons apart.
    const std::string end = button.name() + "_end";
    button.setPressEvent(press);
    button.setReleaseEvent(end);
    button.setGiveUpEvent(end);
    bindEvent(press, scaleBy(pressed));
    bindEvent(end, scaleBy(1 / pressed));
}

void LobbySlotEntryView::tellWhenItOpens() {
    _opensAt->setTextParameters(record({{"amount", _model->unlockAtLevel}}));
    _lockedHint->setVisible(true);
    _lockedHint->playDisplayState("tell", bound(this, [this] { _lockedHint->setVisible(false); }));
}

void LobbySlotEntryView::updateSlotState() {
    const bool isLocked = !isOpen();
    _componentHitArea->setEnabled(!isLocked);
    _animLock->setVisible(isLocked);
    _lockedArea->element()->setVisible(isLocked);
    _animLockFB->setVisible(false);
}

void LobbySlotEntryView::playLockAnimation(Callback<void()> onOpen) {
    _animLock->setVisible(true);
    _animLockFB->setVisible(true);
    _animLockFB->startAnimation(unlockState);
    _componentGameBackerAnim->playDisplayState(unlockState);
    // Only the lock's own animation is waited for. The lock stays visible afterwards until
    // updateSlotState() hides it.
    _animLock->playDisplayState(unlockState, [onOpen = std::move(onOpen)](IDisplayElementContainer&) { onOpen(); });
}

std::shared_ptr<AvatarView> LobbySlotEntryView::avatar() const {
    const auto& hosted = mascotPlace().childViews();
    return hosted.empty() ? nullptr : std::dynamic_pointer_cast<AvatarView>(hosted.front());
}

void LobbySlotEntryView::setAvatar(const std::shared_ptr<AvatarView>& avatar, Callback<void()> onArrived) {
    // With a mascot here already, onArrived isn't called either.
    if (this->avatar())
        return;
    mascotPlace().setView(avatar);
    // The mascot is handed from entry to entry, and may still carry the listener of an unfinished
    // departure. That would clear the former place when the arrival ends.
    avatar->animationComplete.removeAll();
    avatar->changePose("triggerEndLobby", animation, once);
    avatar->animationComplete.addOnce(bound(this, [onArrived = std::move(onArrived)](AvatarView& arrived) {
        arrived.changePose("idle01", animation);
        if (onArrived)
            onArrived();
    }));
}

void LobbySlotEntryView::playAvatarDuckingAnimation() {
    const auto leaving = avatar();
    if (!leaving)
        return;
    leaving->animationComplete.removeAll();
    leaving->changePose("triggerStartLobby", animation, once);
    // The view is kept, not disposed of, because setAvatar() puts the same mascot on another
    // machine.
    leaving->animationComplete.addOnce(bound(this, [this] { mascotPlace().clear(AnchorView::FormerView::keep); }));
}

} // namespace brisnel
