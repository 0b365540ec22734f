#pragma once

#include "sorbel/core/TickingTimer.h"
#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/display/widget/UIProgressMeter.h"

namespace brisnel {

/// Shows how much of a tournament has passed, and counts down to its end. It gets redder on the way.
class TournamentTimerProgressMeter : public platform::Described<TournamentTimerProgressMeter, sorbel::UIProgressMeter> {
public:
    explicit TournamentTimerProgressMeter(std::shared_ptr<sorbel::IDisplayElement> element)
        : Described(std::move(element)) {}

    static void describe(platform::Description<TournamentTimerProgressMeter>& meter) {
        meter.assets<&TournamentTimerProgressMeter::_meterBackingFill>().asset<&TournamentTimerProgressMeter::_text>(
            {.name = "txt_Timer"});
    }

    /// In milliseconds since the epoch, by the server's clock.
    void setTimeRange(double start, double end);
    /// The end has come. Told once, unless a later end is set.
    platform::Signal<> completed;

protected:
    void onInitialize() override;

private:
    void refresh();
    void showTimeLeft(double ms);

    std::shared_ptr<sorbel::IDisplayElement> _meterBackingFill;
    std::shared_ptr<sorbel::ITextDisplayElement> _text;
    sorbel::TickingTimer _timer{1000, sorbel::TickingTimer::endless,
                                platform::bound<&TournamentTimerProgressMeter::refresh>(this)};
    double _start = 0;
    double _end = 0;
    bool _isComplete = false;
};

} // namespace brisnel
