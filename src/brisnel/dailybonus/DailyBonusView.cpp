/*
 * Takes the wheel from the press of the button to the closing of the dialog. The mediator ties
 * three events to three steps: the press plays "play" and then starts the wheel, the end of the
 * spin plays "results" and then adds the results view, and the end of the results closes the
 * dialog. Ticks measure the spin, a timer the stay of the results.
 */
#include "brisnel/dailybonus/DailyBonusView.h"

#include <numbers>

namespace brisnel {

void DailyBonusHUDView::onInitialize() {
    _stopButton->element()->setVisible(false);
    _spinButton->setClickEvent(DailyBonusViewEvents::SPIN_PRESSED);
    _spinButton->setDisableOnClick(true);
}

void DailyBonusWheelView::onInitialize() {
    constexpr int numSlices = 24, numKinds = 8;
    for (int index = 0; index < numSlices; ++index) {
        // The kinds s01 to s08 go round three times, each slice 15 degrees further than the last:
        // index 6 is s07 at a quarter turn.
        const auto slice = create<DailyBonusWheelSliceView>("s0" + std::to_string(index % numKinds + 1));
        addChildView(slice);
        slice->rotate(index * 2 * std::numbers::pi / numSlices);
    }
}

void DailyBonusWheelView::startSpin() {
    _state = DailyBonusWheelState::spin;
    _msLeft = 4000;
}

void DailyBonusWheelView::onTick(std::uint32_t deltaMs) {
    constexpr double radiansPerMs = 0.01;
    if (_state == DailyBonusWheelState::spin) {
        element()->setRotation(element()->rotation() + deltaMs * radiansPerMs);
        _msLeft -= static_cast<std::int32_t>(deltaMs);
        // Zero isn't the end yet. With ticks of 16 ms, 250 of them leave 0 and the wheel turns on;
        // the next makes it -16 and stops it.
        if (_msLeft < 0) {
            _state = DailyBonusWheelState::stopped;
            triggerEvent(DailyBonusViewEvents::SPIN_COMPLETE);
        }
    }
    Described::onTick(deltaMs);
}

void DailyBonusResultsView::onInitialize() {
    addTickHandler(_timer);
    // The timer starts when the intro calls back, so the intro doesn't use up its time.
    _positionDailyBonusResults->playDisplayState("intro", bound(this, [this] { _timer.start(); }));
}

void DailyBonusResultsView::leave() {
    _positionDailyBonusResults->playDisplayState(
        "outro", bound(this, [this] { triggerEvent(DailyBonusViewEvents::RESULTS_COMPLETE); }));
}

void DailyBonusView::onInitialize() {
    for (const char* state : {"play", "results"})
        _panelDailyBonus->setUpDisplayState(state);
}

void DailyBonusView::onPlacedInFront() {
    Described::onPlacedInFront();
    // A press has disabled the button, so it is made ready again here.
    _componentHud->setSpinEnabled(true);
}

void DailyBonusView::spinWheel() {
    _panelDailyBonus->playDisplayState("play", bound<&DailyBonusWheelView::startSpin>(_componentWheel.get()));
}

void DailyBonusView::showResults() {
    _panelDailyBonus->playDisplayState("results", bound(this, [this] {
                                           addChildView(_resultsCover);
                                           _resultsCover->fadeIn();
                                           addChildView(create<DailyBonusResultsView>());
                                       }));
}

void DailyBonusView::onClosed() {
    _resultsCover->fadeOut();
    Described::onClosed();
}

void DailyBonusMediator::onRegister() {
    view().bindEvent(DailyBonusViewEvents::SPIN_PRESSED, bound<&DailyBonusView::spinWheel>(&view()));
    view().bindEvent(DailyBonusViewEvents::SPIN_COMPLETE, bound<&DailyBonusView::showResults>(&view()));
    view().bindEvent(DailyBonusViewEvents::RESULTS_COMPLETE, bound<&DailyBonusView::close>(&view()));
}

} // namespace brisnel
