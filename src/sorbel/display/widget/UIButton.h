#pragma once

#include "platform/core/Signal.h"
#include "sorbel/display/view/TextView.h"
#include "sorbel/display/view/UIView.h"
#include "sorbel/display/widget/UnfinishedTap.h"

#include <optional>

namespace sorbel {

/// Each shows in the button's flipbook, by the label of the same name. What the flipbook lacks looks like the state
/// before.
enum class UIButtonState { up, down, disabled, selected };

/// A view that can be clicked. Its first flipbook shows the state, and its first text is the label; it does without
/// either. What the layout calls "label" or "icon" is faint while the button is disabled.
class UIButton : public Described<UIButton, UIView, IClickHandler, IPressHandler> {
public:
    /// The layout can set "txtLabel", "verticalAlignment" and "singleLine" for the label, and "btnClickEvent", with its
    /// data as JSON in "btnClickData".
    explicit UIButton(std::shared_ptr<IDisplayElement> element);

    static void describe(Description<UIButton>& button) { button.setUp<&UIButton::setUp>(); }

    /// For whoever holds the button; the click event is for those further up.
    Signal<> clicked;

    /// The events that the button triggers, beside the sounds. They bubble up to whoever has bound them. Each press
    /// ends in a release, which makes a click, or is given up: the player slides off the button or drags what it lies
    /// in, or the button is disabled, hidden, covered or taken away.
    void setClickEvent(EventType type, std::shared_ptr<Record> data = nullptr) { _click = {type, std::move(data)}; }
    void setPressEvent(EventType type, std::shared_ptr<Record> data = nullptr) { _press = {type, std::move(data)}; }
    void setReleaseEvent(EventType type, std::shared_ptr<Record> data = nullptr) { _release = {type, std::move(data)}; }
    void setGiveUpEvent(EventType type, std::shared_ptr<Record> data = nullptr) { _giveUp = {type, std::move(data)}; }
    /// For a click on the disabled button, so that somebody can say why it is off.
    void setRefusalEvent(EventType type) { _refusal = {type, nullptr}; }
    void clearClickEvent() { _click = {}; }
    void clearPressEvent() { _press = {}; }
    void clearReleaseEvent() { _release = {}; }

    /// False, too, while what the last click opens still loads.
    bool isEnabled() const { return _state != UIButtonState::disabled && _lastTap.expired(); }
    void setEnabled(bool isEnabled);
    /// Has each click disable the button, until it is enabled again.
    void setDisableOnClick(bool isDisabled) { _disableOnClick = isDisabled; }

    /// None before the button is initialised, or when it has no text.
    TextView* label() const { return _label.get(); }
    /// Takes effect when the button is initialised.
    void setLabelText(std::string text);

    void onClick() override;
    void onPressStart() override;
    void onPressEnd() override { endPress(_release); }
    void onPressGivenUp() override { endPress(_giveUp); }

protected:
    /// Runs first at each click of the enabled button.
    virtual void onValidClick() {}
    void changeState(UIButtonState state);
    /// The look of the enabled button while nobody presses it.
    virtual UIButtonState restingState() const { return UIButtonState::up; }

private:
    struct Trigger {
        std::optional<EventType> type;
        std::shared_ptr<Record> data;
    };

    void setUp();
    void applyLayout(const Record& params);
    void moveContents(double distance);
    void endPress(const Trigger& outcome);
    void trigger(const Trigger& trigger);
    bool isHeard(EventType type) const;

    Trigger _click;
    Trigger _press;
    Trigger _release;
    Trigger _giveUp;
    Trigger _refusal;
    UIButtonState _state = UIButtonState::up;
    bool _startEnabled = true;
    bool _disableOnClick = false;
    std::shared_ptr<IAnimatedDisplayElement> _face;
    std::shared_ptr<TextView> _label;
    std::weak_ptr<UnfinishedTap> _lastTap;
};

/// A button that stays selected. In a UIRadioGridManager, one of several is.
class UITabButton : public Described<UITabButton, UIButton> {
public:
    using Described::Described;

    bool isSelected() const { return _isSelected; }
    /// Enables a disabled tab, too.
    virtual void setSelected(bool isSelected);

protected:
    void onValidClick() override { setSelected(true); }
    UIButtonState restingState() const override { return _isSelected ? UIButtonState::selected : UIButtonState::up; }
    virtual void showSelection() { changeState(restingState()); }

private:
    bool _isSelected = false;
};

/// A switch. It shows its child "componentToggleOn" or "componentToggleOff", and is off at first.
class UIToggleButton : public Described<UIToggleButton, UITabButton> {
public:
    explicit UIToggleButton(std::shared_ptr<IDisplayElement> element);

    static void describe(Description<UIToggleButton>& button) { button.setUp<&UIToggleButton::setUp>(); }

    void setSelected(bool isOn) override;

protected:
    void onValidClick() override { setSelected(!isSelected()); }
    UIButtonState restingState() const override { return UIButtonState::up; }
    void showSelection() override;

private:
    void setUp();

    std::shared_ptr<IDisplayElement> _on;
    std::shared_ptr<IDisplayElement> _off;
};

} // namespace sorbel
