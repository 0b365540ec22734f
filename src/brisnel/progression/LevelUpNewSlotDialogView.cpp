/*
 * Announces machines that a range of levels has unlocked, with one queued dialog per machine.
 * ShowNewMachines reaches the command at the end, which picks the machines and decides whether
 * they can be played at once. The mediator then marks a machine as seen when its dialog first
 * comes to the front, and handles sharing, closing and going there.
 */
#include "brisnel/progression/LevelUpNewSlotDialogView.h"

#include "brisnel/common/events/AchievementEvents.h"
#include "brisnel/common/events/DirectionConstants.h"
#include "brisnel/common/events/InterstitialEvents.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "sorbel/display/view/ViewEvents.h"

namespace brisnel {

// The icon is made from the member, since the parameter has been moved from by then. That needs
// _slotId to be declared before _icon.
LevelUpNewSlotDialogView::LevelUpNewSlotDialogView(const std::string& suiteId, std::string slotId,
                                                   PlayButton playButton)
    : _slotId(std::move(slotId)), _playButtonState(playButton), _icon(create<SlotMachineEntryView>(suiteId, _slotId)) {}

void LevelUpNewSlotDialogView::onInitialize() {
    const auto machine = record({{"slotId", _slotId}});
    _anchorGameIcon->setView(_icon);
    _btnContinue->setClickEvent(CLOSE);
    _btnPlay->setClickEvent(PLAY, machine);
    _btnPlay->element()->setVisible(_playButtonState == PlayButton::shown);
    _btnShare->setClickEvent(SHARE, machine);
}

void LevelUpNewSlotMediator::onRegister() {
    _share = create<FacebookShare>(view().shareButton());
    view().bindEvent(LevelUpNewSlotDialogView::CLOSE, bound<&LevelUpNewSlotDialogView::close>(&view()));
    view().bindEvent(LevelUpNewSlotDialogView::PLAY, bound<&LevelUpNewSlotMediator::onPlay>(this));
    view().bindEvent(LevelUpNewSlotDialogView::SHARE,
                     bound(this, [this] { _share->post(PostNewMachine{view().slotId()}); }));
    view().bindEvent(UIViewEvents::DIALOG_OPENED_IN_FRONT, bound<&LevelUpNewSlotMediator::onOpenedInFront>(this));
}

void LevelUpNewSlotMediator::onOpenedInFront() {
    // A dialog can come to the front more than once, but the achievement and the note to
    // UntoldLevels are due the first time only.
    if (std::exchange(_wasSeen, true))
        return;
    _untold->onMachineSeen(_catalogue->getSlotConfigById(view().slotId())->unlockLevel);
    bus().tell(TriggerAchievement{view().slotId() + "_unlock"});
}

void LevelUpNewSlotMediator::onPlay() {
    // On the way there, no advertisement comes in between.
    bus().tell(SetNextInterstitial());
    // It leaves before the player's eyes, as long as nothing lies over it.
    view().close();
    // Told after close(), so that the dialog is already on its way out when the machine is
    // entered.
    bus().tell(EnterMachine{view().slotId(), DirectionConstants::FROM_DIALOG_TO_BASE_MODE});
    bus().tell(PlayNewMachine{});
}

void LevelUpCheckNewSlotCommand::execute(const ShowNewMachines& levelUp) {
    using PlayButton = LevelUpNewSlotDialogView::PlayButton;
    // The bonus game may be over by now: the dialog of the level waits for its end.
    const std::shared_ptr<SlotModel> machine = _stats->getSlot(_stats->currentSlot);
    // The flag from the time of the spin isn't enough: the current machine must still have a bonus
    // state. If there is no current machine, the play button is shown.
    const bool isBonusPending = levelUp.isBonusPending && machine && machine->bonusModeState;
    // No early exit, as a jump over several levels can unlock machines in more than one suite.
    for (const proto::SuiteConfig& suite : _catalogue->config()->suites)
        for (const proto::SlotConfig& slot : suite.slots)
            if (levelUp.contain(slot.unlockLevel))
                _dialogs->show(DialogQueue::Place::newSlot,
                               create<LevelUpNewSlotDialogView>(
                                   suite.id, slot.id, isBonusPending ? PlayButton::hidden : PlayButton::shown));
}

} // namespace brisnel
