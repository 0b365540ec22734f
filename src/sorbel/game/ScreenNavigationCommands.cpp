#include "sorbel/game/ScreenNavigationCommands.h"

#include "platform/context/CommandMap.h"
#include "sorbel/game/ScreenNavigationEvents.h"

namespace sorbel {

void InitScreenNavigationContextCommand::execute() {
    injector().mapValue(injector().make<ScreenNavigationContext>());
    commandMap().map<GoHomeCommand>(ScreenNavigationEvents::GO_HOME);
    commandMap().map<LeaveScreenCommand>(ScreenNavigationEvents::LEAVE_SCREEN);
    commandMap().map<SetHomeCommand>(ScreenNavigationEvents::SET_HOME);
}

LeaveScreenCommand::LeaveScreenCommand(const IDataEvent& event, std::shared_ptr<ScreenNavigationContext> navigation)
    : _origin(event.get(ScreenNavigationKeys::ORIGIN).text()),
      _direction(event.get(ScreenNavigationKeys::DIRECTION).text()), _navigation(std::move(navigation)) {}

void ScreenNavigationMediator::onRegister() {
    passOn(ScreenNavigationEvents::GO_HOME);
    passOn(ScreenNavigationEvents::LEAVE_SCREEN);
}

} // namespace sorbel
