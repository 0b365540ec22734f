#pragma once

#include "sorbel/core/TickingTimer.h"
#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/display/widget/UIProgressMeter.h"

namespace brisnel {

/// Shows how much of a tournament has passed, and counts down to its end. It gets redder on the way.
class TournamentTimerProgressMeter : public Described<TournamentTimerProgressMeter, UIProgressMeter> {
public:
    explicit TournamentTimerProgressMeter(std::shared_ptr<IDisplayElement> element) : Described(std::move(element)) {}

    static void describe(Description<TournamentTimerProgressMeter>& meter) {
        meter.assets<&TournamentTimerProgressMeter::_meterBackingFill>().asset<&TournamentTimerProgressMeter::_text>(
            {.name = "txt_Timer"});
    }

    /// In milliseconds since the epoch, by the server's clock.
    void setTimeRange(double start, double end);
    /// The end has come. Told once, unless a later end is set.
    Signal<> completed;

protected:
    void onInitialize() override;

private:
    void refresh();
    void showTimeLeft(double ms);

    std::shared_ptr<IDisplayElement> _meterBackingFill;
    std::shared_ptr<ITextDisplayElement> _text;
    TickingTimer _timer{1000, endless, bound<&TournamentTimerProgressMeter::refresh>(this)};
    double _start = 0;
    double _end = 0;
    bool _isComplete = false;
};

} // namespace brisnel
