/*
 * Carries a view from its placeholder to a filled element and on to its end. View tree and element
 * tree are kept apart: children may come before the elements exist, and attachElementOf() joins
 * the two once both do. Bindings, triggers and callbacks that come too early are stored, and
 * initialize() takes them up. Listeners and callbacks may add, remove or dispose of views in the
 * midst of a step, so the order of steps and the checks of _state and _isDisposing matter.
 */
#include "sorbel/display/view/View.h"

#include "platform/core/Log.h"
#include "platform/runtime/Loop.h"
#include "sorbel/assets/PackHold.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/element/DisplayElementProxy.h"
#include "sorbel/display/element/IDisplayElementFactory.h"
#include "sorbel/display/layout/DisplayElementContainerDescription.h"
#include "sorbel/display/view/ViewEvents.h"

#include <algorithm>

namespace sorbel {

namespace {

/// The place for something that is to come at an index of a list, or at its end.
int placeAt(int index, std::size_t size) {
    // With three in the list, -1 and 7 both give 3, and 1 gives 1.
    const int end = static_cast<int>(size);
    return index < 0 ? end : std::min(index, end);
}

} // namespace

View::View(std::shared_ptr<IDisplayElement> element, std::string name)
    : _element(element ? std::move(element) : create<DisplayElementProxy>()), _name(std::move(name)) {}

View::~View() {
    // Others may own a child and keep it longer than this view; its plain pointer to the parent
    // would then lead nowhere.
    for (const auto& child : _childViews)
        child->_parentView = nullptr;
}

void View::initialize() {
    // Whoever is told of it may be the last owner, and let go.
    const Dispatch dispatch;
    if (!assignElement())
        return;
    // From the last to the first, each at the bottom, so that the elements end up in the order of
    // the views and below what the element already holds: of A, B and C, C goes in first, then B
    // under it, then A.
    for (std::size_t index = _childViews.size(); index-- > 0;)
        attachElementOf(*_childViews[index], 0);
    objectClass().setUp(*this);
    onInitialize();
    // onInitialize() may have disposed of the view; going on would set a disposed view back to
    // initialised.
    if (_isDisposing)
        return;
    _state = State::initialized;
    makeQueuedBindings();
    if (_parentView) {
        _parentView->attachElementOf(*this, _parentView->indexOf(*this));
        // When the view was added, onAddedToView() left this event out, since the view wasn't
        // filled yet.
        dispatchEvent(ViewEvents::ADDED);
    }
    dispatchEvent(ViewEvents::INITIALIZED, nullptr, false);
    tellThoseWhoWait();
    // A hearTriggers() that came during the steps above found the view not yet ready and only set
    // _isHeard, so its triggers go out here. One that comes later fires them itself.
    if (_isHeard)
        fireQueuedTriggers();
    // Anyone told above may have disposed of the view, and that state has to stand.
    if (_state == State::initialized)
        _state = State::ready;
}

bool View::assignElement() {
    if (_isDisposing)
        return false;
    if (isInitialized()) {
        logWarn("Attempting to re-assign the element on {}", _element->name());
        return false;
    }
    if (_makesContainer && hasPlaceholder())
        setElement(DisplayGlobalContext::elementFactory().createDisplayElementContainer());
    // The name goes to whichever side lacks one. When both have their own, neither is changed
    // here.
    if (_name.empty())
        _name = _element->name();
    else if (_element->name().empty())
        _element->setName(_name);
    if (_isInteractive)
        makeInputManager();
    // From here on isInitialized() is true but isFilled() isn't: what onInitialize() binds goes
    // straight to the element, while what it triggers is queued.
    _state = State::filling;
    return true;
}

void View::makeInputManager() {
    _inputManager = DisplayGlobalContext::inputManagerFactory().createDisplayInputManager(*this, *_element);
}

void View::callWhenInitialized(Callback<void()> callback, Callback<void()> otherwise) {
    Waiting waiting{std::move(callback), std::move(otherwise)};
    // The same pair waits only once, which onStageResize() needs, as it may ask many times before
    // the initialisation. A pair that comes while an uninitialised view is being disposed of still
    // queues, and dispose() answers it at its end.
    if (isInitialized())
        waiting.whenInitialized();
    else if (isDisposed())
        waiting.otherwise();
    else if (std::find(_waiting.begin(), _waiting.end(), waiting) == _waiting.end())
        _waiting.push_back(std::move(waiting));
}

void View::removeCallWhenInitialized(const Callback<void()>& callback) {
    std::erase_if(_waiting, [&](const Waiting& waiting) { return waiting.whenInitialized == callback; });
}

void View::callWhenFailed(Callback<void()> callback) {
    callWhenInitialized(nullptr, std::move(callback));
}

/// One by one, since one may end the view: then the others are told of that.
void View::tellThoseWhoWait() {
    while (!_waiting.empty()) {
        // Taken off the list before the call: if the callback disposes of the view, dispose() runs
        // this loop again from within, tells the rest and doesn't meet this one twice. The state
        // is asked anew for each.
        const Waiting next = std::move(_waiting.front());
        _waiting.erase(_waiting.begin());
        Loop::current().guard([&] { (isDisposed() ? next.otherwise : next.whenInitialized)(); });
    }
}

void View::dispose() {
    if (std::exchange(_isDisposing, true))
        return;
    // The parent may be the last owner.
    const Dispatch dispatch;
    if (_inputManager)
        _inputManager->giveUpPress();
    // Comes before the bindings go, so that the view's own listeners still hear REMOVED.
    removeFromParentView();
    unbindAllEvents();
    _queuedTriggers.clear();
    disposeOfChildren();
    if (_inputManager)
        _inputManager->dispose();
    _components.dispose();
    detachElement();
    _element->dispose();
    _tooltip = nullptr;
    _tickHandlers.clear();
    _assetPacks.clear();
    // Set this late because the REMOVED event and unbindAllEvents() work only while the view still
    // counts as initialised; set before the calls below, so that those who wait get their
    // `otherwise`.
    _state = State::disposed;
    signalViewDisposed.dispatch(*this);
    tellThoseWhoWait();
}

void View::disposeOfChildren() {
    while (!_childViews.empty()) {
        View& last = *_childViews.back();
        // A child normally leaves the list in its own dispose(), and the removal after it does
        // nothing. If that throws, or had already begun further up, the removal still shortens the
        // list, and the loop ends.
        Loop::current().guard([&] { last.dispose(); });
        removeChildView(last);
    }
}

// Element

void View::setName(std::string name) {
    _name = std::move(name);
    _element->setName(_name);
}

void View::setElement(std::shared_ptr<IDisplayElement> element) {
    if (const auto* placeholder = dynamic_cast<const DisplayElementProxy*>(_element.get()))
        placeholder->copyPropertiesToElement(*element);
    _element = std::move(element);
}

bool View::hasPlaceholder() const {
    return dynamic_cast<const DisplayElementProxy*>(_element.get());
}

std::shared_ptr<const Record> View::layoutParams() const {
    const auto placed = hasPlaceholder() ? nullptr : _element->instanceDescription();
    const InstanceParamsGroup* group = placed ? placed->paramsGroup(ViewComponentMutexes::CLASS) : nullptr;
    return group ? group->params : nullptr;
}

std::shared_ptr<IDisplayElementContainer> View::elementAsContainer() const {
    return std::dynamic_pointer_cast<IDisplayElementContainer>(_element);
}

void View::show() {
    if (isInitialized())
        _element->setVisible(true);
}

void View::hide() {
    if (isInitialized())
        _element->setVisible(false);
}

// Children

void View::addChildView(std::shared_ptr<View> child, int index) {
    if (_isDisposing || child->_isDisposing)
        return;
    View& added = *child;
    // Done before the place is worked out, since the former parent may be this view: moving A to
    // the end of A, B, C first leaves two, so A goes to 2, not 3.
    if (added._parentView)
        added._parentView->removeChildView(added, ChildElement::keep);
    const int place = placeAt(index, _childViews.size());
    // Children below _childrenToTick still wait for their tick, and the insertion moves them up.
    // With 0 to 2 waiting, one put in at 1 makes it four, or the former 2 would miss its turn.
    if (static_cast<std::size_t>(place) < _childrenToTick)
        ++_childrenToTick;
    _childViews.insert(_childViews.begin() + place, std::move(child));
    // The index itself goes on, not the place: the container may hold elements that belong to no
    // child view, and -1 still means above them all.
    attachElementOf(added, index);
    added._parentView = this;
    added.onAddedToView(*this);
}

/// An element that has a place already keeps it. One of a view that isn't initialised comes when it is.
void View::attachElementOf(View& child, int index) {
    if (!child.isInitialized() || child.hasPlaceholder() || hasPlaceholder() || child._element->parent())
        return;
    if (const auto container = elementAsContainer())
        container->addChildAt(*child._element, placeAt(index, container->numChildren()));
}

int View::indexOf(const View& child) const {
    const auto place = std::find_if(_childViews.begin(), _childViews.end(),
                                    [&](const auto& candidate) { return candidate.get() == &child; });
    return static_cast<int>(place - _childViews.begin());
}

void View::removeChildView(View& child, ChildElement element) {
    if (child._parentView != this)
        return;
    const int place = indexOf(child);
    // Keeps the child alive to the end of the method, since the list may have been its last owner.
    const std::shared_ptr<View> removed = std::move(_childViews[place]);
    _childViews.erase(_childViews.begin() + place);
    if (static_cast<std::size_t>(place) < _childrenToTick)
        --_childrenToTick;
    child._parentView = nullptr;
    // Called while the element still lies in its container, so that REMOVED can bubble to those
    // above.
    child.onRemovedFromView(*this);
    const auto container = elementAsContainer();
    if (element == ChildElement::remove && !hasPlaceholder() && container && container->contains(*child._element))
        child.detachElement();
}

void View::detachElement() {
    if (hasPlaceholder())
        return;
    if (const auto container = _element->parent())
        container->removeChild(*_element);
}

void View::removeFromParentView(ChildElement element) {
    if (_parentView)
        _parentView->removeChildView(*this, element);
}

void View::removeAllChildViews() {
    while (!_childViews.empty())
        removeChildView(*_childViews.front());
}

int View::getChildDisplayObjectIndex(const View& child) const {
    const auto container = hasPlaceholder() ? nullptr : elementAsContainer();
    return container ? container->getChildIndex(*child._element) : -1;
}

void View::onAddedToView(View&) {
    // The viewport is set before ADDED goes out, so listeners can already lay out by it.
    Loop::current().guard([this] { onStageResize(); });
    if (isFilled())
        dispatchEvent(ViewEvents::ADDED);
}

void View::onRemovedFromView(View&) {
    // Whoever hasn't heard of its coming needn't hear of its going.
    if (isFilled())
        dispatchEvent(ViewEvents::REMOVED);
}

template <class Condition>
std::shared_ptr<View> View::find(Search search, Condition condition) {
    // The queue grows while it is walked, level by level: this view, its children A and B, then
    // those of A. So a near match wins over a deeper one.
    std::vector<std::shared_ptr<View>> queue{sharedFrom(this)};
    for (std::size_t index = 0; index < queue.size(); ++index) {
        const std::shared_ptr<View> view = queue[index];
        if (condition(*view))
            return view;
        if (view.get() == this || search == Search::descendants)
            queue.insert(queue.end(), view->_childViews.begin(), view->_childViews.end());
    }
    return nullptr;
}

std::shared_ptr<View> View::getChildViewByName(std::string_view name, Search search) {
    return find(search, [&](const View& view) { return view._name == name; });
}

std::shared_ptr<View> View::findChildViewByDisplayElement(const IDisplayElement& element, Search search) {
    return find(search, [&](const View& view) { return view._element->equals(element); });
}

std::shared_ptr<View> View::findChildViewByDisplayElementName(std::string_view name) {
    return find(Search::descendants, [&](const View& view) { return view._element->name() == name; });
}

// Events

void View::bindEvent(EventType type, Listener listener) {
    Binding binding{type, std::move(listener)};
    if (_isDisposing || std::find(_bindings.begin(), _bindings.end(), binding) != _bindings.end())
        return;
    if (isInitialized())
        _element->addEventListener(type, binding.listener);
    // Kept even when the element has the listener already: hasBoundEvent() and the unbinding go by
    // this list.
    _bindings.push_back(std::move(binding));
}

void View::makeQueuedBindings() {
    // The element holds those that onInitialize() has made, and doesn't take them twice.
    for (const Binding& binding : _bindings)
        _element->addEventListener(binding.type, binding.listener);
}

void View::unbindEvent(EventType type, const Listener& listener) {
    if (std::erase(_bindings, Binding{type, listener}) > 0 && isInitialized())
        _element->removeEventListener(type, listener);
}

void View::unbindAllEvents() {
    for (const Binding& binding : std::exchange(_bindings, {}))
        if (isInitialized())
            _element->removeEventListener(binding.type, binding.listener);
}

bool View::hasBoundEvent(EventType type) const {
    return std::any_of(_bindings.begin(), _bindings.end(),
                       [&](const Binding& binding) { return binding.type == type; });
}

/// Whoever adds the view may still be on the way to do so. Events get as far as the views are initialised.
bool View::isHeard(EventType type) const {
    // Each view on the way up to the one that hears must be initialised. With a button in a panel
    // that still loads, the button's trigger waits, even if the root has a listener.
    return isInitialized() && (_isHeard || hasBoundEvent(type) || (_parentView && _parentView->isHeard(type)));
}

void View::triggerEvent(EventType type, std::shared_ptr<Record> data) {
    if (isFilled() && isHeard(type))
        dispatchEvent(type, std::move(data));
    else if (!isDisposed())
        _queuedTriggers.push_back({type, std::move(data)});
}

void View::hearTriggers() {
    _isHeard = true;
    if (_state == State::ready && !_queuedTriggers.empty())
        fireQueuedTriggers();
}

void View::fireQueuedTriggers() {
    // The list is swapped out first, because triggerEvent() may queue a trigger again; each gets
    // one try here.
    for (Trigger& trigger : std::exchange(_queuedTriggers, {}))
        triggerEvent(trigger.type, std::move(trigger.data));
}

void View::dispatchEvent(EventType type, std::shared_ptr<Record> data, bool bubbles) {
    if (!data)
        data = record();
    data->set("targetView", shared_from_this());
    _element->dispatchEventWith(type, std::move(data), bubbles);
}

void View::triggerNodeEvent(std::string_view eventName, std::string_view nodeClassification) {
    triggerEvent(ViewEvents::NODE,
                 record({{"nodeClassification", nodeClassification.empty() ? _nodeName : nodeClassification},
                         {"eventName", eventName}}));
}

void View::onRollOver() {
    triggerNodeEvent("rollover");
    if (_tooltip)
        triggerEvent(UIViewEvents::TOOLTIP_SHOW, _tooltip);
}

void View::onRollOut() {
    triggerNodeEvent("rollout");
    if (_tooltip)
        triggerEvent(UIViewEvents::TOOLTIP_HIDE, _tooltip);
}

void View::setupTooltip(std::string message, std::shared_ptr<Record> params) {
    _tooltip = record({{"message", std::move(message)}, {"params", std::move(params)}, {"target", _element}});
    if (!_inputManager)
        makeInputManager();
    _inputManager->enableInputHandler<IRollHandler>();
}

// Frames and sizes

void View::onTick(std::uint32_t deltaMs) {
    if (!_isTickable)
        return;
    if (!_childViews.empty() && _shouldTickChildren)
        tickChildren(deltaMs);
    if (_element->isTickable())
        _element->onTick(deltaMs);
    // They may add others, or end the view.
    for (std::size_t index = 0; index < _tickHandlers.size(); ++index)
        std::shared_ptr(_tickHandlers[index])->onTick(deltaMs);
}

void View::tickChildren(std::uint32_t deltaMs) {
    // Children may come and go meanwhile: those that do keep the count right.
    _childrenToTick = _childViews.size();
    const auto tickThose = [this, deltaMs] {
        while (_childrenToTick > 0) {
            // The count goes down before the tick, so a child that throws isn't tried again. Of
            // three, if 1 throws, the next round starts with 0.
            View& child = *_childViews[--_childrenToTick];
            if (child.isInitialized())
                child.onTick(deltaMs);
        }
    };
    // Behind one that fails, the others go on.
    while (_childrenToTick > 0)
        Loop::current().guard(tickThose);
}

void View::onStageResize() {
    // The element may still change its position until then, so the viewport is worked out again
    // after the initialisation.
    if (_state == State::constructed)
        callWhenInitialized(bound<&View::onStageResize>(this));
    const Rect former = std::exchange(_viewport, findViewport());
    // What one of them throws doesn't keep the others from their size.
    Loop& loop = Loop::current();
    for (const auto& component : _components.components())
        if (auto* handler = dynamic_cast<IStageResizeHandler*>(component.get()))
            loop.guard([handler] { handler->onStageResize(); });
    // Compared only after the components have run, since they may change the viewport with
    // setViewport().
    if (_viewport == former && !_passesEveryResize)
        return;
    for (std::size_t index = 0; index < _childViews.size(); ++index)
        loop.guard([this, index] { _childViews[index]->onStageResize(); });
}

Rect View::findViewport() {
    if (!_parentView)
        return _viewport;
    // Moves the parent's viewport into this element's space: one at 0, 0 becomes -30, -20 for an
    // element at 30, 20. The size stays as it is.
    Rect viewport = _parentView->_viewport;
    viewport.x -= _element->x();
    viewport.y -= _element->y();
    return viewport;
}

} // namespace sorbel
