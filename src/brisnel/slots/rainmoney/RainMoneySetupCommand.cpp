/*
 * Wires up the raining money when executed: the command that leads into it, the view with its
 * loader and mediator, and the word for a cloud in layouts.
 */
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/Features.h"
#include "brisnel/slots/rainmoney/RainMoneyTransition.h"
#include "brisnel/slots/rainmoney/RainingMoneyBonusMediator.h"

namespace brisnel {

void RainMoneySetupCommand::execute() {
    on<RainMoneyTransitionCommand>();
    nameClasses<RainingMoneyBonusView, RainMoneyModeLoader>();
    mediate<RainingMoneyBonusView, RainingMoneyBonusMediator>();
    addLayoutWord<RainingMoneyCloudView>(std::string(CommonIdentifiers::RAINING_MONEY_CLOUD));
}

} // namespace brisnel
