#pragma once

#include "platform/display/TouchEvent.h"
#include "sorbel/display/element/DisplayInputManager.h"

namespace sorbel {

/// Makes presses and clicks of the touches on a node and below it.
class VitrelDisplayInputManager : public Described<VitrelDisplayInputManager, DisplayInputManager> {
public:
    /// How far outside of the node a touch may go, in units of the stage, and still be a click.
    static constexpr double MAX_DRAG_DIST = 50;

    VitrelDisplayInputManager(Object& handler, std::shared_ptr<Node> node)
        : Described(handler), _node(std::move(node)) {}

    bool isTouchable() const override { return _node && _node->isTouchable(); }
    void setTouchable(bool isTouchable) override;
    void setUseHandCursor(bool isUsed) override;

    void dispose() override;
    bool isDisposed() const override { return !_node; }

protected:
    bool isSupported(const Class& contract) const override;
    void onEnabled(const Class&) override { listenWhileNeeded(); }
    void onDisabled(const Class&) override { listenWhileNeeded(); }

private:
    void listenWhileNeeded();
    void onTouch(TouchEvent& event);
    bool isFarFrom(Point position) const;

    std::shared_ptr<Node> _node;
    bool _isListening = false;
};

class VitrelDisplayInputManagerFactory
    : public Described<VitrelDisplayInputManagerFactory, Object, IDisplayInputManagerFactory> {
public:
    std::shared_ptr<IDisplayInputManager> createDisplayInputManager(Object& handler,
                                                                    const IDisplayElement& element) override;
};

} // namespace sorbel
