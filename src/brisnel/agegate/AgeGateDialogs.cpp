#include "brisnel/agegate/AgeGateDialogs.h"

#include "platform/runtime/Clock.h"
#include "platform/runtime/Timer.h"

#include <ctime>

namespace brisnel {
namespace {

/// What the device's clock shows after that time.
std::string clockAfter(double ms) {
    const auto seconds = static_cast<std::time_t>((Clock::current().wallTime() + ms) / 1000);
    std::tm date{};
    char text[16];
    std::strftime(text, sizeof text, "%H:%M", localtime_r(&seconds, &date));
    return text;
}

} // namespace

void GateDialogView::onClosed() {
    Described::onClosed();
    closed.dispatch();
}

void GateQuestionView::setUp() {
    _btnAccept->clicked.add(bound(this, [this] {
        _isAccepted = true;
        close();
    }));
    _btnDecline->clicked.add(bound<&GateDialogView::close>(this));
}

void AgeGatePopupView::onInitialize() {
    _slider = create<SlotsSlider>("ageSlider");
    _slider->setValue(_age);
    _anchorSlider->setView(_slider);
    bindEvent(SlotsSlider::newValueOf("ageSlider"), bound(this, [this] {
                  _age = _slider->value();
                  showAge();
              }));
    showAge();
}

void AgeGatePopupView::showAge() {
    const bool isChosen = _age > 0;
    _ageLabel->setText(isChosen ? std::to_string(_age) : "gate_age_missing");
    enableAccept(isChosen);
}

void AgeGateFailPopupView::onInitialize() {
    _labelSubtitle->setTextParameters(record({{"time", clockAfter(_lockedMs)}}));
    after(_lockedMs, bound<&AgeGateFailPopupView::close>(this));
}

} // namespace brisnel
