/*
 * Pairs a dialog that holds one error line with the command that hears ErrorLogged and puts such a
 * dialog in front.
 */
#pragma once

#include "platform/context/Command.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/game/GameEvents.h"

namespace sorbel {

/// Shows an error line to whoever tests a development build.
class DevErrorDialogView : public Described<DevErrorDialogView, UIDialogView> {
public:
    explicit DevErrorDialogView(std::string message) : Described(nullptr, "error"), _message(std::move(message)) {}

protected:
    void onInitialize() override;

private:
    void addMessage();
    void addCloseButton();

    // Kept from the constructor until onInitialize, which is where the text element gets it.
    std::string _message;
};

class DevShowErrorDialogCommand : public CommandOn<DevShowErrorDialogCommand, ErrorLogged> {
public:
    void execute(const ErrorLogged& error) override;

private:
    Shared<MainViewManager> _views;
};

} // namespace sorbel
