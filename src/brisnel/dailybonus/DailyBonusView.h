/*
 * Declares the dialog of the daily bonus wheel and its parts: a HUD with the button, a wheel made
 * of slices, and a results view that is created when the spin is over. The parts don't call each
 * other. They trigger the events of DailyBonusViewEvents, which the mediator binds on the dialog,
 * and the dialog then starts the wheel, shows the results or closes.
 */
#pragma once

#include "sorbel/core/TickingTimer.h"
#include "sorbel/display/view/CoverView.h"
#include "sorbel/display/view/MadeOfSymbol.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// What the views of the wheel tell each other.
struct DailyBonusViewEvents {
    static inline const EventType SPIN_PRESSED = "DailyBonusViewEvents_SPIN_PRESSED";
    // Comes from the tick that takes the wheel's time below zero.
    static inline const EventType SPIN_COMPLETE = "DailyBonusViewEvents_SPIN_COMPLETE";
    // Comes after the "outro" of the results, so the dialog doesn't close while they are still
    // leaving.
    static inline const EventType RESULTS_COMPLETE = "DailyBonusViewEvents_RESULTS_COMPLETE";
};

/// The button that spins the wheel, once each time.
class DailyBonusHUDView : public Described<DailyBonusHUDView, View> {
public:
    explicit DailyBonusHUDView(std::shared_ptr<IDisplayElement> element)
        : Described(std::move(element), "dailyBonusHUD") {}

    static void describe(Description<DailyBonusHUDView>& hud) {
        hud.asset<&DailyBonusHUDView::_spinButton>({.name = "btn_spin"})
            .asset<&DailyBonusHUDView::_stopButton>({.name = "btn_stop"});
    }

    void setSpinEnabled(bool isEnabled) { _spinButton->setEnabled(isEnabled); }

protected:
    void onInitialize() override;

private:
    std::shared_ptr<UIButton> _spinButton;
    // Hidden at initialization; the wheel stops by its time alone.
    std::shared_ptr<UIButton> _stopButton;
};

class DailyBonusWheelSliceView : public Described<DailyBonusWheelSliceView, MadeOfSymbol<View>> {
public:
    // The id is the end of a symbol's name: "s03" leads to "_Slices_s03".
    explicit DailyBonusWheelSliceView(const std::string& sliceId)
        : Described("dailyBonus", "_Slices_" + sliceId, "wheelSlice") {}

    // Sets the angle and doesn't add to it, so a second call replaces the first.
    void rotate(double radians) { element()->setRotation(radians); }
};

/// Turns for a while, and stops wherever it is then.
class DailyBonusWheelView : public Described<DailyBonusWheelView, View> {
public:
    explicit DailyBonusWheelView(std::shared_ptr<IDisplayElement> element)
        : Described(std::move(element), "dailyBonusWheel") {}

    // Sets the time to its full length, so a call during a spin prolongs it. The angle goes on
    // from where the wheel stopped last.
    void startSpin();
    void onTick(std::uint32_t deltaMs) override;

protected:
    void onInitialize() override;

private:
    enum class DailyBonusWheelState { stopped, spin };

    DailyBonusWheelState _state = DailyBonusWheelState::stopped;
    // Signed, because the last tick takes it below zero, and that is what ends the spin.
    std::int32_t _msLeft = 0;
};

/// Comes in, stays for a while, and goes.
class DailyBonusResultsView : public Described<DailyBonusResultsView, View> {
public:
    DailyBonusResultsView() : Described(nullptr, "dailyBonusResults") {}

    static void describe(Description<DailyBonusResultsView>& results) {
        results.asset("element", {"dailyBonus", "ScreenDailyBonusResults"})
            .assets<&DailyBonusResultsView::_positionDailyBonusResults>();
    }

protected:
    void onInitialize() override;

private:
    void leave();

    std::shared_ptr<IDisplayElementContainer> _positionDailyBonusResults;
    // Leads to leave(). It depends on onInitialize(), which adds it to the tick handlers and
    // starts it after the intro.
    TickingTimer _timer{4000, 1, bound<&DailyBonusResultsView::leave>(this)};
};

/// The wheel of the daily bonus. It is a show: nothing is won.
class DailyBonusView : public Described<DailyBonusView, UIDialogView> {
public:
    DailyBonusView() : Described(nullptr, "dailyBonusDialog", Cover::fullScreen) {}

    static void describe(Description<DailyBonusView>& dialog) {
        dialog.asset("element", {"dailyBonus", "ScreenDailyBonus"})
            .assets<&DailyBonusView::_panelDailyBonus, &DailyBonusView::_componentHud,
                    &DailyBonusView::_componentWheel>();
    }

    void onPlacedInFront() override;
    void spinWheel();
    void showResults();

protected:
    void onInitialize() override;
    std::shared_ptr<IDisplayElementContainer> movingPart() const override { return _panelDailyBonus; }
    void onClosed() override;

private:
    std::shared_ptr<IDisplayElementContainer> _panelDailyBonus;
    std::shared_ptr<DailyBonusHUDView> _componentHud;
    std::shared_ptr<DailyBonusWheelView> _componentWheel;
    // Made along with the dialog but added only by showResults(), before the results view, so that
    // it comes between the wheel and the results.
    std::shared_ptr<CoverView> _resultsCover = create<CoverView>("results_cover", 0);
};

/// Leads from the spin to its results, and out.
class DailyBonusMediator : public Described<DailyBonusMediator, ViewMediator<DailyBonusView>> {
public:
    // Without these bindings a press would disable the button and the wheel would never turn.
    void onRegister() override;
};

} // namespace brisnel
