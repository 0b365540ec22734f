#pragma once

#include "platform/core/Signal.h"
#include "sorbel/display/view/TextView.h"

namespace sorbel {

/// A text that shows a number and rolls it to the next one.
class TextMeterView : public Described<TextMeterView, TextView> {
public:
    using Described::Described;

    static void describe(Description<TextMeterView>& meter) {
        meter.property<&TextMeterView::currentValue, &TextMeterView::setCurrentValue>("currentValue")
            .setUp<&TextMeterView::setUp>();
    }

    double currentValue() const { return _currentValue; }
    /// Shows the value without rolling.
    void setCurrentValue(double value);
    /// What the last roll goes or went to.
    double targetValue() const { return _targetValue; }
    /// Rolls to the value. A roll that still goes on ends at once.
    virtual void setNextValue(double value, double seconds = 1);
    /// Shortens the rolls over small distances; in units a second. 0 has them all take their time.
    void setRollingSpeed(double speed) { _rollingSpeed = speed; }
    /// Takes a roll to its end.
    void cancelAnimation();

    const std::string& prefix() const { return _prefix; }
    void setPrefix(std::string prefix);
    const std::string& suffix() const { return _suffix; }
    void setSuffix(std::string suffix);

    void dispose() override;

    Signal<TextMeterView&> signalRollComplete;

protected:
    /// The number as it is shown between prefix and suffix.
    virtual std::string format(double value) const;
    void updateText() { setText(_prefix + format(_currentValue) + _suffix); }

private:
    void setUp() { textElement().setTextLocalizationEnabled(false); }
    void onRollComplete() { signalRollComplete.dispatch(*this); }

    double _currentValue = 0;
    double _targetValue = 0;
    double _rollingSpeed = 0;
    std::string _prefix;
    std::string _suffix;
};

} // namespace sorbel
