#pragma once

#include "sorbel/display/element/IDisplayInputManager.h"

#include <vector>

namespace sorbel {

/// Knows which kinds of input the handler is to hear, whatever they come from.
class DisplayInputManager : public platform::Described<DisplayInputManager, platform::Object, IDisplayInputManager> {
protected:
    explicit DisplayInputManager(platform::Object& handler) : _handler(handler) {}

    void enableInputHandler(const platform::Class& contract) override;
    void disableInputHandler(const platform::Class& contract) override;
    bool isInputHandlerEnabled(const platform::Class& contract) const override;
    void disableAll();
    bool isAnyEnabled() const { return !_enabledContracts.empty(); }

    virtual bool isSupported(const platform::Class& contract) const = 0;
    virtual void onEnabled(const platform::Class& contract) = 0;
    virtual void onDisabled(const platform::Class& contract) = 0;

    /// The handler, if it is to hear that kind of input.
    template <class Contract>
    Contract* enabled() const {
        return isInputHandlerEnabled(platform::classOf<Contract>()) ? dynamic_cast<Contract*>(&_handler) : nullptr;
    }

private:
    platform::Object& _handler;
    std::vector<const platform::Class*> _enabledContracts;
};

} // namespace sorbel
