#pragma once

#include "platform/context/Command.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/game/GameLogTarget.h"

namespace sorbel {

/// Shows an error line to whoever tests a development build.
class DevErrorDialogView : public platform::Described<DevErrorDialogView, UIDialogView> {
public:
    explicit DevErrorDialogView(std::string message) : Described(nullptr, "error"), _message(std::move(message)) {}

protected:
    void onInitialize() override;

private:
    void addMessage();
    void addCloseButton();

    std::string _message;
};

class DevShowErrorDialogCommand : public platform::Described<DevShowErrorDialogCommand, platform::Command> {
public:
    DevShowErrorDialogCommand(const GameLogEvent& event, std::shared_ptr<MainViewManager> mainViewManager)
        : _message(event.message()), _mainViewManager(std::move(mainViewManager)) {}
    void execute() override;

private:
    std::string _message;
    std::shared_ptr<MainViewManager> _mainViewManager;
};

} // namespace sorbel
