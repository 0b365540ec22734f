/*
 * The dialogs of the age gate: buttons, slider or a timer set their state and close them, and the
 * closed signal then has the listener read the answer.
 */
#include "brisnel/agegate/AgeGateDialogs.h"

#include "platform/runtime/Clock.h"
#include "platform/runtime/Device.h"
#include "platform/runtime/TimeOfDay.h"
#include "platform/runtime/Timer.h"

namespace brisnel {

void GateDialogView::onClosed() {
    // The base goes first, as listeners may check isClosed() and open the next dialog.
    Described::onClosed();
    closed.dispatch();
}

void GateQuestionView::setUp() {
    _btnAccept->clicked.add(bound(this, [this] {
        // Set before closing, because listeners read it then.
        _isAccepted = true;
        close();
    }));
    _btnDecline->clicked.add(bound<&GateDialogView::close>(this));
}

void AgeGatePopupView::onInitialize() {
    _slider = create<SlotsSlider>("ageSlider");
    _slider->setValue(_age);
    // Without it nobody could answer.
    if (_anchorSlider)
        _anchorSlider->setView(_slider);
    else
        addChildView(_slider);
    bindEvent(SlotsSlider::newValueOf("ageSlider"), bound(this, [this] {
                  _age = _slider->value();
                  showAge();
              }));
    showAge();
}

void AgeGatePopupView::showAge() {
    // Age 0 means none chosen yet, so accepting stays disabled.
    const bool isChosen = _age > 0;
    _ageLabel->setText(isChosen ? std::to_string(_age) : "gate_age_missing");
    enableAccept(isChosen);
}

void AgeGateFailPopupView::onInitialize() {
    _labelSubtitle->setTextParameters(
        record({{"time", timeOfDay(Clock::current().wallTime() + _lockedMs, Device::current().language)}}));
    // When the lock ends, closing leads to the next question.
    after(_lockedMs, bound<&AgeGateFailPopupView::close>(this));
}

} // namespace brisnel
