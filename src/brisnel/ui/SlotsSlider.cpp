/*
 * Turns a touch on the bar into a knob position and a whole value, and reports both in an event.
 * take() and follow() read the value off the knob, while setValue() goes the other way and sends
 * no event.
 */
#include "brisnel/ui/SlotsSlider.h"

#include "sorbel/core/MathUtils.h"
#include "sorbel/display/view/ViewEvents.h"

namespace brisnel {

void SlotsSlider::onInitialize() {
    // The rest of the width are the ends of the bar.
    constexpr double shareOfWidth = 0.45;
    // A width of 201 gives 90. The least is 1, since valueAtKnob() divides by it.
    _limit = std::max(1, static_cast<int>(shareOfWidth * std::floor(bounds().width)));
    _hold = element()->addGesture<HoldGesture>();
    _hold->began.add(bound<&SlotsSlider::take>(this));
    _hold->moved.add(bound<&SlotsSlider::follow>(this));
    _hold->ended.add(bound<&SlotsSlider::letGo>(this));
}

void SlotsSlider::setSlider(double x, int value) {
    _btnSlider->setX(x);
    _value = value;
}

void SlotsSlider::setValue(double value) {
    // The limits depend on the width, which is measured in onInitialize().
    callWhenInitialized(bound(this, [this, value] {
        setSlider(leftLimit() + value / MAX_VALUE * (rightLimit() - leftLimit()), static_cast<int>(value));
    }));
}

/// A knob that is touched beside its middle doesn't jump.
void SlotsSlider::take(Point finger) {
    const bool isOnKnob = _btnSlider->getBounds(*element()).contains(finger);
    // With the knob at 40 and the finger at 46, the grip is -6, and follow() leaves the knob at
    // 40.
    _grip = isOnKnob ? within(_btnSlider->x()) - finger.x : 0;
    follow(finger);
}

void SlotsSlider::follow(Point finger) {
    _btnSlider->setX(within(finger.x + _grip));
    _value = valueAtKnob();
    tellValue();
}

void SlotsSlider::letGo() {
    triggerNodeEvent("click", UINodeClassifications::BUTTON);
    tellValue();
}

void SlotsSlider::tellValue() {
    triggerEvent(newValueOf(name()), record({{"value", _value}, {"sliderX", _btnSlider->x()}}));
}

double SlotsSlider::within(double x) const {
    return clamp(x, leftLimit(), rightLimit());
}

int SlotsSlider::valueAtKnob() const {
    // With a limit of 90, the knob at -90 gives 0, at 0 a half and at 45 three quarters.
    const double share = (_btnSlider->x() + _limit) / (2 * _limit);
    return static_cast<int>(clamp(share * MAX_VALUE, MIN_VALUE, MAX_VALUE));
}

} // namespace brisnel
