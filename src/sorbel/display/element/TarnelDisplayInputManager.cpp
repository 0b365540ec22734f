/*
 * Turns the mouse events of a node into calls on a handler, one kind of input at a time. onEnabled
 * adds the listeners that listeningFor names for a contract and onDisabled takes the same ones
 * off, while clicks and drags need extra steps. A click is put together from a press that
 * onClickStart records and a native click that onNativeClick checks against it. A drag begins on
 * the node but is followed on the stage, from startDrag until endDrag or until it is disabled. The
 * node's listeners can be changed only while _node is set.
 */
#include "sorbel/display/element/TarnelDisplayInputManager.h"

#include "platform/runtime/Clock.h"
#include "platform/runtime/Error.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/element/TarnelDisplayElement.h"

#include <cmath>

namespace sorbel {

namespace {

// Takes the handler's interface out of the type of a method pointer, so that
// tell<&IClickHandler::onClick> knows to ask for an IClickHandler.
template <class Method>
struct HandlerOf;
template <class Handler, class... Parameters>
struct HandlerOf<void (Handler::*)(Parameters...)> {
    using Type = Handler;
};

/// A drag goes on wherever the mouse is.
NativeStage& stage() {
    return DisplayGlobalContext::screenManager().stage();
}

} // namespace

void TarnelDisplayInputManager::setTouchable(bool isTouchable) {
    if (_node)
        _node->setMouseEnabled(isTouchable);
}

bool TarnelDisplayInputManager::hasMouseChildren() const {
    const auto* container = dynamic_cast<const Container*>(_node.get());
    return container && container->hasMouseChildren();
}

void TarnelDisplayInputManager::setMouseChildren(bool hasMouseChildren) {
    if (auto* container = dynamic_cast<Container*>(_node.get()))
        container->setMouseChildren(hasMouseChildren);
}

bool TarnelDisplayInputManager::useHandCursor() const {
    return _node && _node->hasHandCursor();
}

void TarnelDisplayInputManager::setUseHandCursor(bool isUsed) {
    if (_node)
        _node->setHandCursor(isUsed);
}

void TarnelDisplayInputManager::blockClickThrough() {
    if (!_node)
        return;
    const auto stop = bound<&TarnelDisplayInputManager::stopPropagation>(this);
    _node->addEventListener(MouseEvent::mouseDown, stop);
    _node->addEventListener(MouseEvent::mouseUp, stop);
    setClickListener(stop);
}

void TarnelDisplayInputManager::dispose() {
    if (!_node)
        return;
    // The listeners come off while _node is still set. Once it is null this manager counts as
    // disposed, and a second call does nothing.
    disableAll();
    const auto stop = bound<&TarnelDisplayInputManager::stopPropagation>(this);
    _node->removeEventListener(MouseEvent::mouseDown, stop);
    _node->removeEventListener(MouseEvent::mouseUp, stop);
    setClickListener({});
    _node = nullptr;
}

template <auto Method>
void TarnelDisplayInputManager::tell(MouseEvent& event) {
    using Handler = typename HandlerOf<decltype(Method)>::Type;
    auto* handler = enabled<Handler>();
    if (!handler)
        return;
    if constexpr (std::is_invocable_v<decltype(Method), Handler&, MouseEvent&>)
        (handler->*Method)(event);
    else
        (handler->*Method)();
}

std::vector<TarnelDisplayInputManager::Listening> TarnelDisplayInputManager::listeningFor(const Class& contract) {
    using Manager = TarnelDisplayInputManager;
    // Contracts are told apart by the address of their class object. The listeners are bound anew
    // for adding and for removing, so a removal relies on two bindings of the same method and
    // object being equal. Clicks are missing here because setClickListener handles them, and a
    // drag lists just its first press.
    if (&contract == &classOf<IPressHandler>())
        return {{MouseEvent::mouseDown, bound<&Manager::startPress>(this)},
                {MouseEvent::mouseUp, bound<&Manager::endPress>(this)}};
    if (&contract == &classOf<IRollHandler>())
        return {{MouseEvent::rollOver, bound<&Manager::tell<&IRollHandler::onRollOver>>(this)},
                {MouseEvent::rollOut, bound<&Manager::tell<&IRollHandler::onRollOut>>(this)}};
    if (&contract == &classOf<IMouseMoveHandler>())
        return {{MouseEvent::mouseMove, bound<&Manager::tell<&IMouseMoveHandler::onMouseMove>>(this)}};
    if (&contract == &classOf<IMouseOverOutHandler>())
        return {{MouseEvent::mouseOver, bound<&Manager::tell<&IMouseOverOutHandler::onMouseOver>>(this)},
                {MouseEvent::mouseOut, bound<&Manager::tell<&IMouseOverOutHandler::onMouseOut>>(this)}};
    if (&contract == &classOf<IMouseWheelHandler>())
        return {{MouseEvent::mouseWheel, bound<&Manager::tell<&IMouseWheelHandler::onMouseWheel>>(this)}};
    if (&contract == &classOf<IDragHandler>())
        return {{MouseEvent::mouseDown, bound<&Manager::startDrag>(this)}};
    return {};
}

bool TarnelDisplayInputManager::isSupported(const Class& contract) const {
    return &contract != &classOf<IVitrelTouchHandler>() && &contract != &classOf<IVitrelClickHandler>();
}

void TarnelDisplayInputManager::onEnabled(const Class& contract) {
    for (const Listening& listening : listeningFor(contract))
        _node->addEventListener(listening.type, listening.listener);
    if (&contract == &classOf<IClickHandler>())
        setClickListener(bound<&TarnelDisplayInputManager::tell<&IClickHandler::onClick>>(this));
    if (&contract == &classOf<IDragHandler>()) {
        constexpr int first = 1000;
        stage().addEventListener(MouseEvent::mouseUp, bound<&TarnelDisplayInputManager::endDrag>(this), first);
    }
}

void TarnelDisplayInputManager::onDisabled(const Class& contract) {
    for (const Listening& listening : listeningFor(contract))
        _node->removeEventListener(listening.type, listening.listener);
    if (&contract == &classOf<IClickHandler>())
        setClickListener({});
    if (&contract == &classOf<IDragHandler>()) {
        stage().removeEventListener(MouseEvent::mouseUp, bound<&TarnelDisplayInputManager::endDrag>(this));
        // A drag may be under way; without this the stage would go on calling moveDrag after the
        // contract is disabled.
        stopFollowing();
    }
}

void TarnelDisplayInputManager::setClickListener(Listener listener) {
    // onNativeClick reads this when the click comes, so if it is replaced between press and
    // release, the new listener hears the click.
    _onClick = std::move(listener);
    const auto onStart = bound<&TarnelDisplayInputManager::onClickStart>(this);
    const auto onClick = bound<&TarnelDisplayInputManager::onNativeClick>(this);
    if (_onClick) {
        _node->addEventListener(MouseEvent::mouseDown, onStart);
        _node->addEventListener(MouseEvent::click, onClick);
    } else {
        _node->removeEventListener(MouseEvent::mouseDown, onStart);
        _node->removeEventListener(MouseEvent::click, onClick);
    }
}

void TarnelDisplayInputManager::giveUpPress() {
    // Without a start, onNativeClick drops the click that may still follow this press.
    _clickStart.reset();
    Described::giveUpPress();
}

void TarnelDisplayInputManager::onClickStart(MouseEvent& event) {
    _clickStart = {event.mouse().position, Clock::current().sinceStart()};
}

void TarnelDisplayInputManager::onNativeClick(MouseEvent& event) {
    // Taken out at once, so that one press yields at most one click, and a click without a
    // recorded press is ignored.
    const auto start = std::exchange(_clickStart, std::nullopt);
    if (!start)
        return;
    const Point end = event.mouse().position;
    const double distance = std::hypot(end.x - start->position.x, end.y - start->position.y);
    const double duration = Clock::current().sinceStart() - start->time;
    // A copy, because the listener may itself lead to _onClick being replaced, by disabling clicks
    // or disposing of this manager, while it is still running.
    const Listener listener = _onClick;
    // Both limits are inclusive: from (100, 100) to (112, 116) is hypot(12, 16) = 20 and still a
    // click, while (113, 116) gives about 20.6 and is not.
    if (distance <= MOUSE_CLICK_MAX_DISTANCE && duration <= MOUSE_CLICK_MAX_DURATION)
        listener(event);
}

void TarnelDisplayInputManager::startDrag() {
    // Off until endDrag puts it back, so that another press during the drag doesn't start a second
    // one.
    _node->removeEventListener(MouseEvent::mouseDown, bound<&TarnelDisplayInputManager::startDrag>(this));
    stage().addEventListener(MouseEvent::mouseMove, bound<&TarnelDisplayInputManager::moveDrag>(this));
    stage().addEventListener(MouseEvent::mouseOver, bound<&TarnelDisplayInputManager::endDragWithoutButton>(this));
    enabled<IDragHandler>()->onDragStart();
}

void TarnelDisplayInputManager::moveDrag(MouseEvent& event) {
    // A release may go unseen, for instance outside of the window. A move without the button then
    // shows that the drag is over.
    if (event.mouse().isButtonDown)
        enabled<IDragHandler>()->onDragMove();
    else
        endDrag();
}

void TarnelDisplayInputManager::endDragWithoutButton(MouseEvent& event) {
    if (!event.mouse().isButtonDown)
        endDrag();
}

void TarnelDisplayInputManager::endDrag() {
    // The listeners are put right before the handler is told, so that onDragEnd may disable the
    // drag or dispose of this manager. In the other order this line would bring back the press
    // listener, or use a null _node.
    _node->addEventListener(MouseEvent::mouseDown, bound<&TarnelDisplayInputManager::startDrag>(this));
    stopFollowing();
    enabled<IDragHandler>()->onDragEnd();
}

void TarnelDisplayInputManager::stopFollowing() {
    stage().removeEventListener(MouseEvent::mouseMove, bound<&TarnelDisplayInputManager::moveDrag>(this));
    stage().removeEventListener(MouseEvent::mouseOver, bound<&TarnelDisplayInputManager::endDragWithoutButton>(this));
}

std::shared_ptr<IDisplayInputManager>
TarnelDisplayInputManagerFactory::createDisplayInputManager(Object& handler, const IDisplayElement& element) {
    // The cast accepts text elements too, since they derive from this class.
    const auto* classic = dynamic_cast<const TarnelDisplayElement*>(&element);
    if (!classic || classic->isDisposed())
        throw Error("Only an element of the display list has input", 1034, "TypeError");
    return create<TarnelDisplayInputManager>(handler, classic->displayObject());
}

} // namespace sorbel
