#pragma once

#include "platform/display/Gesture.h"
#include "sorbel/display/view/UIView.h"

namespace brisnel {

/// A horizontal slider from 0 to 100. Its knob follows the finger, and comes to it from anywhere on the bar.
class SlotsSlider : public Described<SlotsSlider, UIView> {
public:
    static constexpr int MIN_VALUE = 0;
    static constexpr int MAX_VALUE = 100;

    /// The player has moved the knob of the slider with that name. The data has the "value", and the knob's place as
    /// "sliderX".
    static EventType newValueOf(const std::string& sliderName) { return "SlotsSliderView_newValue_" + sliderName; }

    explicit SlotsSlider(std::string name) : Described(nullptr, std::move(name)) {}

    static void describe(Description<SlotsSlider>& slider) {
        slider.asset("element", {"options", "_Components_ComponentSlider"}).assets<&SlotsSlider::_btnSlider>();
    }

    int value() const { return _value; }
    /// Where the knob can be.
    int leftLimit() const { return -_limit; }
    int rightLimit() const { return _limit; }
    // These raise no event.
    void setSlider(double x, int value);
    /// Takes effect when the slider is initialised.
    void setValue(double value);

protected:
    void onInitialize() override;

private:
    void take(Point finger);
    void follow(Point finger);
    void letGo();
    void tellValue();
    /// Within the limits, which a layout may not know.
    double within(double x) const;
    int valueAtKnob() const;

    std::shared_ptr<IDisplayElement> _btnSlider;
    std::shared_ptr<HoldGesture> _hold;
    int _limit = 0;
    int _value = 0;
    /// From the finger to the middle of the knob.
    double _grip = 0;
};

} // namespace brisnel
