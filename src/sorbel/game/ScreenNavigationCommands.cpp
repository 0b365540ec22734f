#include "sorbel/game/ScreenNavigationCommands.h"

#include "sorbel/game/ScreenNavigationEvents.h"

namespace sorbel {

void InitScreenNavigationContextCommand::execute() {
    injector().mapValue(injector().make<ScreenNavigationContext>());
    hearViews({ScreenNavigationEvents::GO_HOME, ScreenNavigationEvents::LEAVE_SCREEN});
    on<GoHomeCommand>(ScreenNavigationEvents::GO_HOME);
    on<LeaveScreenCommand>(ScreenNavigationEvents::LEAVE_SCREEN);
    on<SetHomeCommand>(ScreenNavigationEvents::SET_HOME);
}

LeaveScreenCommand::LeaveScreenCommand(const IDataEvent& event, std::shared_ptr<ScreenNavigationContext> navigation)
    : _origin(event.get(ScreenNavigationKeys::ORIGIN).text()),
      _direction(event.get(ScreenNavigationKeys::DIRECTION).text()), _navigation(std::move(navigation)) {}

} // namespace sorbel
