#pragma once

#include "sorbel/display/element/IDisplayInputManager.h"

#include <vector>

namespace sorbel {

/// Knows which kinds of input the handler is to hear, and whether the element is pressed, whatever that comes from.
class DisplayInputManager : public Described<DisplayInputManager, Object, IDisplayInputManager> {
public:
    void giveUpPress() override;

protected:
    explicit DisplayInputManager(Object& handler) : _handler(handler) {}

    void enableInputHandler(const Class& contract) override;
    void disableInputHandler(const Class& contract) override;
    bool isInputHandlerEnabled(const Class& contract) const override;
    void disableAll();
    bool isAnyEnabled() const { return !_enabledContracts.empty(); }

    void startPress();
    bool isPressed() const { return _isPressed; }
    void endPress();

    virtual bool isSupported(const Class& contract) const = 0;
    virtual void onEnabled(const Class& contract) = 0;
    virtual void onDisabled(const Class& contract) = 0;

    /// The handler, if it is to hear that kind of input.
    template <class Contract>
    Contract* enabled() const {
        return isInputHandlerEnabled(classOf<Contract>()) ? dynamic_cast<Contract*>(&_handler) : nullptr;
    }

private:
    Object& _handler;
    std::vector<const Class*> _enabledContracts;
    bool _isPressed = false;
};

} // namespace sorbel
