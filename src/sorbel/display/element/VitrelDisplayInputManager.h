#pragma once

#include "platform/display/TouchEvent.h"
#include "sorbel/display/element/IDisplayInputManager.h"

namespace sorbel {

/// Makes presses and clicks of the touches on a node and below it. It lets touches reach the node as soon as it is
/// made.
class VitrelDisplayInputManager : public platform::Described<VitrelDisplayInputManager, platform::Object>,
                                  public IDisplayInputManager {
public:
    /// How far outside of the node a touch may go, in units of the stage, and still be a click.
    static constexpr double MAX_DRAG_DIST = 50;

    VitrelDisplayInputManager(platform::Object& handler, std::shared_ptr<platform::Node> node);

    bool isTouchable() const override { return _node && _node->isTouchable(); }
    void setTouchable(bool isTouchable) override;

    void dispose() override;
    bool isDisposed() const override { return !_node; }

protected:
    void enableInputHandler(const platform::Class& contract) override;
    void disableInputHandler(const platform::Class& contract) override;
    bool isInputHandlerEnabled(const platform::Class& contract) const override;

private:
    /// The handler, if it is to hear that kind of input.
    template <class Contract>
    Contract* enabled() const {
        return isInputHandlerEnabled(platform::classOf<Contract>()) ? dynamic_cast<Contract*>(_handler) : nullptr;
    }

    void applyTouchable(bool isTouchable);
    void listenWhileNeeded();
    void onTouch(platform::TouchEvent& event);
    bool isFarFrom(platform::Point position) const;
    void endPress();

    platform::Object* _handler;
    std::shared_ptr<platform::Node> _node;
    std::vector<const platform::Class*> _enabledContracts;
    bool _isListening = false;
    bool _isPressing = false;
    /// What the owner last asked for. It holds once nothing needs touches any more.
    bool _forceTouchable = false;
};

class VitrelDisplayInputManagerFactory
    : public platform::Described<VitrelDisplayInputManagerFactory, platform::Object, IDisplayInputManagerFactory> {
public:
    std::shared_ptr<IDisplayInputManager> createDisplayInputManager(platform::Object& handler,
                                                                    const IDisplayElement& element) override;
};

} // namespace sorbel
