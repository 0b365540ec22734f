/*
 * Keeps the list of enabled input kinds and the pressed flag, and passes presses on to the
 * handler. Subclasses decide what is supported and react when a kind is switched on or off.
 */
#include "sorbel/display/element/DisplayInputManager.h"

#include <algorithm>

namespace sorbel {

void DisplayInputManager::enableInputHandler(const Class& contract) {
    if (isDisposed() || !isSupported(contract) || !contract.isInstance(_handler) || isInputHandlerEnabled(contract))
        return;
    _enabledContracts.push_back(&contract);
    onEnabled(contract);
}

void DisplayInputManager::disableInputHandler(const Class& contract) {
    // Kinds are compared by address, and onDisabled() runs only for one that was enabled.
    if (std::erase(_enabledContracts, &contract) > 0)
        onDisabled(contract);
}

bool DisplayInputManager::isInputHandlerEnabled(const Class& contract) const {
    return std::ranges::find(_enabledContracts, &contract) != _enabledContracts.end();
}

void DisplayInputManager::startPress() {
    _isPressed = true;
    if (auto* handler = enabled<IPressHandler>())
        handler->onPressStart();
}

void DisplayInputManager::endPress() {
    auto* handler = enabled<IPressHandler>();
    // The flag falls before the handler hears of it, so a press ends once, even if the handler
    // calls back.
    if (std::exchange(_isPressed, false) && handler)
        handler->onPressEnd();
}

void DisplayInputManager::giveUpPress() {
    auto* handler = enabled<IPressHandler>();
    if (std::exchange(_isPressed, false) && handler)
        handler->onPressGivenUp();
}

void DisplayInputManager::disableAll() {
    // Each goes through disableInputHandler(), so that onDisabled() runs for it.
    while (isAnyEnabled())
        disableInputHandler(*_enabledContracts.back());
}

} // namespace sorbel
