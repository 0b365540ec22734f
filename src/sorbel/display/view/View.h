#pragma once

#include "platform/core/Signal.h"
#include "platform/display/Geometry.h"
#include "sorbel/core/ComponentManager.h"
#include "sorbel/core/Contracts.h"
#include "sorbel/core/DataEvent.h"
#include "sorbel/display/IStageResizeHandler.h"
#include "sorbel/display/element/IDisplayElementContainer.h"
#include "sorbel/display/element/IDisplayInputManager.h"

namespace sorbel {

class PackHold;

/// What every screen, dialog and widget is made of: an element of the display tree with its behaviour, its events and
/// its child views.
///
/// A view is made with create<T>(…), which announces it. Whoever hears that builds what the view's class declares, now
/// or once its assets are loaded, and then initialises the view, or disposes of it when it can't be built. The element
/// exists from the initialisation on, and onInitialize() fills it. What was bound or set on the element before takes
/// effect then. What is triggered while nobody can hear it waits until the view is in the view tree. Once disposed of,
/// a view ignores every call.
class View : public Described<View, Object, ITickHandler, ITickable, IStageResizeHandler, IRollHandler, IDisposable> {
public:
    using Listener = IEventHandler::Listener;
    using MadeAround = IDisplayElement;

    /// Whether the element of a view that leaves its parent leaves the display tree, too.
    enum class ChildElement { remove, keep };
    static constexpr int onTop = -1;

    /// Without an element, a placeholder stands in until the view is given one.
    explicit View(std::shared_ptr<IDisplayElement> element = nullptr, std::string name = {});
    ~View() override;

    static void describe(Description<View>& view) { view.property<&View::element, &View::setElement>("element"); }

    static inline Signal<View&> signalViewConstructed;
    static inline Signal<View&> signalViewDisposed;

    /// Called once, by whoever answers the announcement.
    void initialize();
    bool isInitialized() const { return _state != State::constructed && _state != State::disposed; }
    /// True when everything that waited for the initialisation has run.
    bool isReady() const { return _state == State::ready; }
    /// Calls back now, or as soon as the view is initialised. Who can't go on without the view also says what to do
    /// when it ends before: it couldn't be made, or nobody wanted it any more. One of the two is called, once.
    void callWhenInitialized(Callback<void()> callback, Callback<void()> otherwise = nullptr);
    void removeCallWhenInitialized(const Callback<void()>& callback);
    /// Calls back only when the view ends without having been initialised. At once when it has ended.
    void callWhenFailed(Callback<void()> callback);

    /// Leaves the parent, and disposes of everything that the view owns.
    void dispose() override;
    bool isDisposed() const override { return _state == State::disposed; }

    /// The name is that of the element, unless the view has its own.
    const std::string& name() const { return _name; }
    void setName(std::string name);
    /// False for a name that the display list made up.
    bool isNamed() const { return !_name.empty() && _name.find("instance") == std::string::npos; }

    const std::shared_ptr<IDisplayElement>& element() const { return _element; }
    /// Takes the place of the placeholder, and takes over what was set on that.
    void setElement(std::shared_ptr<IDisplayElement> element);
    bool hasPlaceholder() const;
    /// None when the element can't hold others.
    std::shared_ptr<IDisplayElementContainer> elementAsContainer() const;
    /// The element's bounds in its own space.
    Rect bounds() const { return _element->getBounds(*_element); }
    /// Do nothing before the view is initialised.
    void show();
    void hide();

    /// Input for the view's element; none unless the view is interactive.
    IDisplayInputManager* inputManager() const { return _inputManager.get(); }
    ComponentManager& components() { return _components; }

    View* parentView() const { return _parentView; }
    /// From the bottom to the top.
    const std::vector<std::shared_ptr<View>>& childViews() const { return _childViews; }
    std::size_t numChildViews() const { return _childViews.size(); }
    /// Adds a child, which leaves its former parent. An element that lies in another container stays there.
    void addChildView(std::shared_ptr<View> child, int index = onTop);
    void removeChildView(View& child, ChildElement element = ChildElement::remove);
    void removeFromParentView(ChildElement element = ChildElement::remove);
    void removeAllChildViews();
    /// Where the child's element lies among those in this view's element; -1 when it lies elsewhere.
    int getChildDisplayObjectIndex(const View& child) const;

    /// The nearest view of that name, beginning with this one; none when there is none.
    std::shared_ptr<View> getChildViewByName(std::string_view name, Search search = Search::descendants);
    std::shared_ptr<View> findChildViewByDisplayElement(const IDisplayElement& element,
                                                        Search search = Search::descendants);
    std::shared_ptr<View> findChildViewByDisplayElementName(std::string_view name);
    /// All views below this one that are of the class T.
    template <class T>
    std::vector<std::shared_ptr<T>> getChildViewsByClass(Search search = Search::descendants);

    /// Calls back with every event of the type that is triggered here or, if it bubbles, below.
    void bindEvent(EventType type, Listener listener);
    void unbindEvent(EventType type, const Listener& listener);
    void unbindAllEvents();
    bool hasBoundEvent(EventType type) const;
    /// The view tree has taken the view in, and those who listen there are ready.
    void hearTriggers();
    /// Raises an event on the view's element. The data becomes the event's own, and names this view as `targetView`.
    void triggerEvent(EventType type, std::shared_ptr<Record> data = nullptr);
    /// Tells those above, the sounds among them, what happens to this kind of view: by default to its nodeName().
    void triggerNodeEvent(std::string_view eventName, std::string_view nodeClassification = {});
    const std::string& nodeName() const { return _nodeName; }
    void setNodeName(std::string name) { _nodeName = std::move(name); }
    void appendToNodeName(std::string_view part) { (_nodeName += ' ') += part; }

    void onRollOver() override;
    void onRollOut() override;
    void setupTooltip(std::string message, std::shared_ptr<Record> params = nullptr);
    void clearTooltip() { _tooltip = nullptr; }

    /// A view that isn't tickable keeps the frame tick from all below it, too, and so does one that still waits for its
    /// initialisation.
    bool isTickable() const override { return _isTickable; }
    void setTickable(bool isTickable) override { _isTickable = isTickable; }
    void setShouldTickChildren(bool shouldTick) { _shouldTickChildren = shouldTick; }
    void onTick(std::uint32_t deltaMs) override;
    /// Has something of the view's play along: each tick goes on to it, after the children and the element. A member
    /// that the view declares as a container, a flipbook or particles plays by itself.
    void addTickHandler(std::shared_ptr<ITickHandler> handler) { _tickHandlers.push_back(std::move(handler)); }
    /// The same for what outlives the view, or is a part of it.
    void addTickHandler(ITickHandler& handler) { addTickHandler({std::shared_ptr<void>(), &handler}); }

    /// The part of the screen that is seen, in the element's space.
    const Rect& viewport() const { return _viewport; }
    /// For components that lay the view out, while they hear of a resize.
    void setViewport(const Rect& viewport) { _viewport = viewport; }
    void onStageResize() override;

    /// Keeps a pack loaded for as long as the view lives.
    void holdAssetPack(std::shared_ptr<PackHold> pack) { _assetPacks.push_back(std::move(pack)); }

protected:
    void onCreated() override { signalViewConstructed.dispatch(*this); }

    /// To be called in the constructor: the view takes input for its element.
    void setInteractive() { _isInteractive = true; }
    /// To be called in the constructor: without an element, the view makes an empty container its own.
    void makeContainer() { _makesContainer = true; }
    /// To be called in the constructor: the children hear of every resize, not only when the viewport has changed.
    void passEveryResize() { _passesEveryResize = true; }
    /// What the layout sets for the view, there in the constructor of one that is made around an element. None when the
    /// layout has no settings for it.
    std::shared_ptr<const Record> layoutParams() const;
    /// Fills the view. Its element and declared members exist, and its bases are set up. So this is for the last class
    /// alone: one that others derive from describes a function of its own instead, with setUp().
    virtual void onInitialize() {}
    virtual void onAddedToView(View& parent);
    virtual void onRemovedFromView(View& parent);
    /// Answers what is seen of the screen now.
    virtual Rect findViewport();

private:
    enum class State { constructed, filling, initialized, ready, disposed };

    struct Binding {
        EventType type;
        Listener listener;
        bool operator==(const Binding&) const = default;
    };
    /// One who waits for the initialisation.
    struct Waiting {
        Callback<void()> whenInitialized;
        Callback<void()> otherwise;
        bool operator==(const Waiting&) const = default;
    };
    struct Trigger {
        EventType type;
        std::shared_ptr<Record> data;
    };

    /// Initialised, and filled by onInitialize().
    bool isFilled() const { return _state == State::initialized || _state == State::ready; }
    bool assignElement();
    void tellThoseWhoWait();
    void makeInputManager();
    void makeQueuedBindings();
    bool isHeard(EventType type) const;
    void fireQueuedTriggers();
    void dispatchEvent(EventType type, std::shared_ptr<Record> data = nullptr, bool bubbles = true);
    void attachElementOf(View& child, int index);
    int indexOf(const View& child) const;
    void detachElement();
    void disposeOfChildren();
    void tickChildren(std::uint32_t deltaMs);
    template <class Condition>
    std::shared_ptr<View> find(Search search, Condition condition);

    // What every frame reads comes first, and lies together.
    bool _isTickable = true;
    bool _shouldTickChildren = true;
    bool _isInteractive = false;
    bool _makesContainer = false;
    bool _passesEveryResize = false;
    bool _isDisposing = false;
    bool _isHeard = false;
    State _state = State::constructed;
    std::shared_ptr<IDisplayElement> _element;
    std::vector<std::shared_ptr<View>> _childViews;
    /// While the children are ticked, from the last to the first: how many are still to come.
    std::size_t _childrenToTick = 0;
    std::vector<std::shared_ptr<ITickHandler>> _tickHandlers;

    Rect _viewport;
    View* _parentView = nullptr;
    std::string _name;
    std::string _nodeName = "view";
    std::shared_ptr<IDisplayInputManager> _inputManager;
    ComponentManager _components;
    std::vector<Binding> _bindings;
    std::vector<Trigger> _queuedTriggers;
    std::vector<Waiting> _waiting;
    std::shared_ptr<Record> _tooltip;
    std::vector<std::shared_ptr<PackHold>> _assetPacks;
};

template <class T>
std::vector<std::shared_ptr<T>> View::getChildViewsByClass(Search search) {
    std::vector<std::shared_ptr<T>> found;
    std::vector<std::shared_ptr<View>> queue = _childViews;
    for (std::size_t index = 0; index < queue.size(); ++index) {
        const std::shared_ptr<View> view = queue[index];
        if (auto match = std::dynamic_pointer_cast<T>(view))
            found.push_back(std::move(match));
        if (search == Search::descendants)
            queue.insert(queue.end(), view->_childViews.begin(), view->_childViews.end());
    }
    return found;
}

} // namespace sorbel
