/*
 * Registers what playing a machine needs: the mediator of its view, the commands for spins, pay
 * table and rides, a layout word, and the action classes. Nothing is played here. SpinPresentation
 * makes its actions by the name in a machine's configuration, and one whose name it can't find in
 * the class map is logged and left out.
 */
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/Features.h"
#include "brisnel/slots/action/AvatarActions.h"
#include "brisnel/slots/action/EffectActions.h"
#include "brisnel/slots/action/FlowActions.h"
#include "brisnel/slots/action/PatternActions.h"
#include "brisnel/slots/action/PopUpActions.h"
#include "brisnel/slots/paytable/PayTableView.h"
#include "brisnel/slots/ride/RideCommands.h"
#include "brisnel/slots/spin/BasicSlotModeMediator.h"
#include "brisnel/slots/spin/SpinCommands.h"

namespace brisnel {

void SpinSetupCommand::execute() {
    mediate<BasicSlotModeView, BasicSlotModeMediator>();
    on<SendSpinChangeCommand>();
    // CancelAutoSpinCommand is a plain Command whose base names no event, unlike
    // SendSpinChangeCommand, so the event is given here.
    on<CancelAutoSpinCommand, CancelAutoSpin>();
    on<PayTableShowViewCommand>();
    addLayoutWord<PayTablePaysItemView>(std::string(CommonIdentifiers::COMPONENT_PAYTABLE_ITEM));

    on<ContinueRideCommand>();
    on<BeginRideCommand, RideAssigned>();
    on<RequestRideConfigCommand>();
    on<TriggerRideCommand>();

    // What the configurations of machines can have a spin do.
    nameClasses<PatternHideAction, PatternShowAction, ShowMultiplierAction, WinCyclerPauseAction, PlayAnimationAction,
                PlayAvatarAction, TriggerBetControlsNotificationAction, UpdateXPBalanceAction, ShowWinCyclerPopUpAction,
                BonusModeTransitionAction, PlaySoundAction, PlayBasicSlotMrQAvatarAction, RestartPatternAction,
                CancelAutospinAction, PostSpinSequenceAction, FreeSpinAwardAction, ShowFreeSpinsRetriggerAction,
                ShowCelebrationPopUpAction>();
}

} // namespace brisnel
