/*
 * Lets OpenDailyBonus open the dialog of the wheel, and gives that dialog its mediator.
 */
#include "brisnel/common/Features.h"
#include "brisnel/common/events/DailyBonusEvents.h"
#include "brisnel/dailybonus/DailyBonusView.h"

namespace brisnel {

void DailyBonusSetupCommand::execute() {
    hearViews<OpenDailyBonus>();
    openOn<DailyBonusView, OpenDailyBonus>();
    mediate<DailyBonusView, DailyBonusMediator>();
}

} // namespace brisnel
