#pragma once

#include "platform/display/MouseInput.h"
#include "sorbel/display/element/DisplayInputManager.h"

#include <optional>

namespace sorbel {

/// Delivers what the mouse does to a node of the classic display list.
class TarnelDisplayInputManager : public Described<TarnelDisplayInputManager, DisplayInputManager> {
public:
    /// How far the mouse may have moved on the stage, and how long the button may have been down, for a click.
    static constexpr double MOUSE_CLICK_MAX_DISTANCE = 20;
    static constexpr double MOUSE_CLICK_MAX_DURATION = 1000;

    TarnelDisplayInputManager(Object& handler, std::shared_ptr<Node> node)
        : Described(handler), _node(std::move(node)) {}

    /// Whether the mouse reaches the node itself; what is below it is another matter.
    bool isTouchable() const override { return _node && _node->isMouseEnabled(); }
    void setTouchable(bool isTouchable) override;
    /// Whether the mouse reaches what is below the node.
    bool hasMouseChildren() const;
    void setMouseChildren(bool hasMouseChildren);

    /// Keeps presses and clicks from all that is above the node. The handler hears no click any more, until it is
    /// enabled anew.
    void blockClickThrough();

    /// Whether the mouse shows that the node is a button.
    bool useHandCursor() const;
    void setUseHandCursor(bool isUsed) override;

    void giveUpPress() override;
    void dispose() override;
    bool isDisposed() const override { return !_node; }

protected:
    bool isSupported(const Class& contract) const override;
    void onEnabled(const Class& contract) override;
    void onDisabled(const Class& contract) override;

private:
    using Listener = Callback<void(Event&)>;
    struct Listening {
        EventType type;
        Listener listener;
    };

    /// What the node is listened to for, so that the handler hears that kind of input.
    std::vector<Listening> listeningFor(const Class& contract);
    /// Calls a method of the handler, with the event if it takes one.
    template <auto Method>
    void tell(MouseEvent& event);

    /// There is one listener for clicks at a time.
    void setClickListener(Listener listener);
    void onClickStart(MouseEvent& event);
    void onNativeClick(MouseEvent& event);
    void stopPropagation(MouseEvent& event) { event.stopPropagation(); }

    void startDrag();
    void moveDrag(MouseEvent& event);
    void endDragWithoutButton(MouseEvent& event);
    void endDrag();
    void stopFollowing();

    struct ClickStart {
        Point position;
        double time;
    };

    std::shared_ptr<Node> _node;
    Listener _onClick;
    std::optional<ClickStart> _clickStart;
};

class TarnelDisplayInputManagerFactory
    : public Described<TarnelDisplayInputManagerFactory, Object, IDisplayInputManagerFactory> {
public:
    std::shared_ptr<IDisplayInputManager> createDisplayInputManager(Object& handler,
                                                                    const IDisplayElement& element) override;
};

} // namespace sorbel
