/*
 * Turns presses and clicks on an element into states, and these into a look, node events and the
 * events that the layout or code has set. Settings are read in the constructor, but the face, the
 * label and the input handlers come with setUp, so what is asked for earlier is kept until then.
 * From there on, looks change through changeState, which compares the old state with the new. Tabs
 * add a selection, and toggles show it by swapping two children.
 */
#include "sorbel/display/widget/UIButton.h"

#include "platform/core/Log.h"
#include "sorbel/core/JsonUtils.h"
#include "sorbel/display/element/IAnimatedDisplayElement.h"
#include "sorbel/display/view/ViewEvents.h"

namespace sorbel {

namespace {

std::string_view flipbookLabelOf(UIButtonState state) {
    switch (state) {
    case UIButtonState::up:
        return "up";
    case UIButtonState::down:
        return "down";
    case UIButtonState::disabled:
        return "disabled";
    case UIButtonState::selected:
        return "selected";
    }
    return "";
}

void fadeContents(const IDisplayElement& button, bool isEnabled) {
    constexpr double faint = 0.55;
    for (const char* name : {"label", "icon"})
        if (const auto child = button.getChildElementByName(name))
            child->setAlpha(isEnabled ? 1 : faint);
}

} // namespace

UIButton::UIButton(std::shared_ptr<IDisplayElement> element) : Described(std::move(element)) {
    setInteractive();
    setNodeName(UINodeClassifications::BUTTON);
    if (const auto params = layoutParams())
        applyLayout(*params);
}

void UIButton::applyLayout(const Record& params) {
    if (const auto label = element()->getChildElementByClass<ITextDisplayElement>()) {
        // The text goes straight to the element, as _label isn't made before setUp. Without the
        // key, the drawn text stays.
        if (params.has("txtLabel"))
            label->setText(params.get("txtLabel").text());
        label->setVAlign(params.get("verticalAlignment").text());
        label->setSingleLine(params.get("singleLine").boolean());
    }
    const std::string& event = params.get("btnClickEvent").text();
    if (event.empty())
        return;
    std::shared_ptr<Record> data;
    if (const std::string& json = params.get("btnClickData").text(); !json.empty()) {
        // Bad data costs only the data: the event is still set, without it.
        try {
            data = parseJson(json).object<Record>();
        } catch (const std::exception&) {
            logWarn("Bad JSON data {} for button with instance name {}", json, element()->name());
        }
    }
    setClickEvent(event, std::move(data));
}

void UIButton::setUp() {
    _face = element()->getChildElementByClass<IAnimatedDisplayElement>();
    if (_face)
        addChildView(create<View>(_face));
    if (const auto text = element()->getChildElementByClass<ITextDisplayElement>()) {
        _label = create<TextView>(text);
        addChildView(_label);
    }
    // One that starts disabled keeps the look that it was built with.
    _state = UIButtonState::disabled;
    // Coming from disabled, true is a change and brings the resting look, while false changes
    // nothing. The view has to count as initialised by now, or the value would just be stored
    // again.
    setEnabled(_startEnabled);
    inputManager()->enableInputHandler<IClickHandler>();
    inputManager()->enableInputHandler<IPressHandler>();
}

void UIButton::setEnabled(bool isEnabled) {
    if (!isInitialized()) {
        _startEnabled = isEnabled;
    } else if (isEnabled != (_state != UIButtonState::disabled)) {
        // Nobody clicks on what was another button when the finger came.
        inputManager()->giveUpPress();
        // Reached only on a real change. If the button was down, leaving that state also puts its
        // contents back.
        changeState(isEnabled ? restingState() : UIButtonState::disabled);
    }
}

void UIButton::setLabelText(std::string text) {
    // The label exists only after setUp, so the text waits until then. A button without a label
    // ignores it.
    callWhenInitialized(bound(this, [this, text = std::move(text)] {
        if (_label)
            _label->setText(text);
    }));
}

void UIButton::changeState(UIButtonState state) {
    const UIButtonState before = std::exchange(_state, state);
    // A tab can be selected before it is initialised.
    if (inputManager())
        inputManager()->setUseHandCursor(state != UIButtonState::disabled);
    // Entering the same state twice must stop here, because the shift below is relative and would
    // add up.
    if (before == state || !_face)
        return;
    // Each way into the down state is matched by one out of it, whatever comes next: a label at y
    // 10 goes to 13, and back to 10 even if the button is disabled while down.
    constexpr double depth = 3;
    if (state == UIButtonState::down)
        moveContents(depth);
    else if (before == UIButtonState::down)
        moveContents(-depth);
    // Only going into or out of the disabled state changes the fading, so other changes leave the
    // alpha of the contents alone.
    if (state == UIButtonState::disabled || before == UIButtonState::disabled)
        fadeContents(*element(), state != UIButtonState::disabled);
    // A face without an animation for the state keeps showing what it did.
    if (const std::string_view label = flipbookLabelOf(state); _face->hasAnimation(label))
        _face->startAnimation(label);
}

/// The label and the icons lie on the face, which is drawn lower while it is down.
void UIButton::moveContents(double distance) {
    // When the button is its own face, the siblings around it are not its contents.
    if (_face->equals(*element()))
        return;
    const auto button = _face->parent();
    for (int index = 0; index < button->numChildren(); ++index)
        if (const auto child = button->getChildElementAt(index); !child->equals(*_face))
            child->setY(child->y() + distance);
}

// _lastTap doesn't keep a tap alive. It expires when onClick returns, unless something that the
// click started still holds the tap; until that lets go, new presses are given up.
void UIButton::onPressStart() {
    // Such a press doesn't count, even if all is there when the finger is lifted.
    if (!_lastTap.expired())
        return inputManager()->giveUpPress();
    if (!isEnabled())
        return;
    changeState(UIButtonState::down);
    triggerNodeEvent("press");
    trigger(_press);
}

// A press that was already ended, for instance by disabling the button, has no outcome to trigger.
// The state changes first, so listeners find the button at rest and what they set on it isn't
// overwritten.
void UIButton::endPress(const Trigger& outcome) {
    if (_state != UIButtonState::down)
        return;
    changeState(restingState());
    trigger(outcome);
}

void UIButton::onClick() {
    // A disabled button answers a click with its refusal event alone, without a node event or the
    // clicked signal.
    if (_state == UIButtonState::disabled)
        return trigger(_refusal);
    if (!isEnabled())
        return;
    // Made before the handlers run, so that they can hold on to it for work that goes on after the
    // click.
    const auto tap = std::make_shared<UnfinishedTap>();
    const UnfinishedTap::Answer answer(tap);
    onValidClick();
    triggerNodeEvent("click");
    trigger(_click);
    clicked.dispatch();
    // Comes after the handlers, so they still find the button as it was when clicked.
    if (_disableOnClick)
        setEnabled(false);
    _lastTap = tap;
}

void UIButton::trigger(const Trigger& trigger) {
    if (!trigger.type)
        return;
    // The event puts the button into its data, which the button must not hold.
    const auto data = record();
    if (trigger.data)
        for (const auto& [name, value] : trigger.data->entries())
            data->set(name, value);
    // Only a warning: the event is triggered all the same.
    if (!isHeard(*trigger.type))
        logWarn("Nobody hears {}, which the button {} triggers", trigger.type->text(), name());
    triggerEvent(*trigger.type, data);
}

bool UIButton::isHeard(EventType type) const {
    // Goes the way that the event bubbles, from the button's own element up to the top.
    for (std::shared_ptr<IDisplayElement> above = element(); above; above = above->parent())
        if (above->hasEventListener(type))
            return true;
    return false;
}

void UITabButton::setSelected(bool isSelected) {
    _isSelected = isSelected;
    // Runs even when the value is the same, so it has to bear being repeated.
    showSelection();
}

UIToggleButton::UIToggleButton(std::shared_ptr<IDisplayElement> element) : Described(std::move(element)) {
    // Replaces the name that the button's constructor has just set.
    setNodeName(UINodeClassifications::BUTTON_TOGGLE);
}

void UIToggleButton::setUp() {
    _on = element()->getChildElementByName("componentToggleOn");
    _off = element()->getChildElementByName("componentToggleOff");
    // Until now there were no children to switch, so a selection made before initialisation shows
    // only from here.
    showSelection();
}

void UIToggleButton::setSelected(bool isOn) {
    // Keeps a repeated value from changing the node name, which would then tell the present side
    // instead of the former one.
    if (isOn == isSelected())
        return;
    // The sounds are told where the switch was.
    setNodeName(UINodeClassifications::BUTTON_TOGGLE);
    // The name starts afresh each time, so the sides don't pile up. Switching on from off appends
    // "off", as isSelected changes only in the next line.
    appendToNodeName(isSelected() ? UINodeClassifications::ON : UINodeClassifications::OFF);
    UITabButton::setSelected(isOn);
}

void UIToggleButton::showSelection() {
    // Either child may be missing; the other is still switched.
    if (_on)
        _on->setVisible(isSelected());
    if (_off)
        _off->setVisible(!isSelected());
}

} // namespace sorbel
