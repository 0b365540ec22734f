#include "brisnel/ui/SlotsSlider.h"

#include "sorbel/core/MathUtils.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"

using platform::bound;
using platform::EventType;

namespace brisnel {
namespace {

const EventType startDragEvent = "SlotsSliderView_startDrag";
const EventType stopDragEvent = "SlotsSliderView_stopDrag";

} // namespace

void SlotsSlider::onInitialize() {
    // The rest of the width are the ends of the bar.
    constexpr double shareOfWidth = 0.45;
    _limit = std::max(1, static_cast<int>(shareOfWidth * std::floor(bounds().width)));
    _pan = element()->addGesture<platform::PanGesture>();
    _pan->setSlop(1);
    _knob->setPressEvent(startDragEvent);
    _knob->setReleaseEvent(stopDragEvent);
    bindEvent(startDragEvent, bound<&SlotsSlider::startDrag>(this));
    bindEvent(stopDragEvent, bound<&SlotsSlider::stopDrag>(this));
}

void SlotsSlider::setSlider(double x, int value) {
    _knob->element()->setX(x);
    _value = value;
}

void SlotsSlider::setValue(double value) {
    callWhenInitialized(bound(this, [this, value] {
        setSlider(leftLimit() + value / MAX_VALUE * (rightLimit() - leftLimit()), static_cast<int>(value));
    }));
}

/// A quick finger has gone most of its way when the gesture begins.
void SlotsSlider::startDrag() {
    _pan->began.add(bound<&SlotsSlider::onDrag>(this));
    _pan->changed.add(bound<&SlotsSlider::onDrag>(this));
}

void SlotsSlider::onDrag(platform::Point way) {
    // The gesture counts pixels.
    const sorbel::ScreenManager& screen = sorbel::DisplayGlobalContext::screenManager();
    const double unitsPerPixel = screen.viewport().width / screen.stageBounds().width;
    sorbel::IDisplayElement& knob = *_knob->element();
    // It may come from a layout with other limits.
    const double x = sorbel::clamp(knob.x(), leftLimit(), rightLimit());
    knob.setX(sorbel::clamp(x + way.x * unitsPerPixel, leftLimit(), rightLimit()));
    tellValue();
}

void SlotsSlider::stopDrag() {
    _pan->began.remove(bound<&SlotsSlider::onDrag>(this));
    _pan->changed.remove(bound<&SlotsSlider::onDrag>(this));
    tellValue();
}

void SlotsSlider::tellValue() {
    _value = valueAtKnob();
    triggerEvent(newValueOf(name()), platform::record({{"value", _value}, {"sliderX", _knob->element()->x()}}));
}

int SlotsSlider::valueAtKnob() const {
    const double share = (_knob->element()->x() + _limit) / (2 * _limit);
    return static_cast<int>(sorbel::clamp(share * MAX_VALUE, MIN_VALUE, MAX_VALUE));
}

void SlotsSlider::dispose() {
    if (_pan)
        _pan->dispose();
    UIView::dispose();
}

} // namespace brisnel
