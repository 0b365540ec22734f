/*
 * Shares the navigation context before it maps the commands, since each of them works on that one.
 */
#include "sorbel/game/ScreenNavigationCommands.h"

namespace sorbel {

void InitScreenNavigationContextCommand::execute() {
    injector().mapValue(injector().make<ScreenNavigationContext>());
    hearViews<GoHome, LeaveScreen>();
    on<GoHomeCommand, GoHome>();
    on<LeaveScreenCommand>();
    on<SetHomeCommand>();
}

} // namespace sorbel
