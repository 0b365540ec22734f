/*
 * Leads a gamble from round to round. prepareRound loads the chests, a press on one draws the
 * result through the model, and the view's events then ask for the next round or the end. The
 * wallet stays untouched between rounds: the model sums up the changes, and adjustBalance books
 * them once, from end or, if the dialog is removed before that, from onRemove.
 */
#include "brisnel/slots/gamble/GambleMediator.h"

#include "brisnel/common/events/AchievementEvents.h"
#include "brisnel/common/events/GambleEvents.h"
#include "brisnel/common/events/TournamentEvents.h"
#include "sorbel/game/audio/GameAudioViewEvents.h"

namespace brisnel {

void GambleMediator::onRegister() {
    bus().tell(SuppressTournamentUpdates{true});
    view().bindEvent(GambleView::CHEST_BUTTON_PRESS, bound<&GambleMediator::onChestPress>(this));
    view().bindEvent(GambleView::GO_TO_NEXT_ROUND, bound<&GambleMediator::prepareRound>(this));
    view().bindEvent(GambleView::GO_BACK, bound<&GambleMediator::end>(this));
    prepareRound();
}

void GambleMediator::prepareRound() {
    constexpr double seenMs = 1500;
    if (view().model().hasNextRound()) {
        GameAudioViewEvents::triggerPlayMusic(view(), "Gamble_loop");
        view().loadChests();
    } else {
        // After the last round the result stays in view for 1.5 seconds before the gamble ends by
        // itself.
        _timer = after(seenMs, bound<&GambleMediator::end>(this));
    }
}

void GambleMediator::onChestPress(const IDataEvent& event) {
    GambleModel& model = view().model();
    GameAudioViewEvents::triggerStopMusic(view());
    // The chests go off before the draw, so that a second press can't use up another round.
    view().enableChests(false);
    proto::GambleResult result =
        model.evaluateResult(static_cast<GambleModel::GambleType>(event.get("pickType").integer()));
    view().updateCurrentBalance();
    if (model.visualCoinsWin() > 0) {
        view().showWinningChest(event.get("name").text());
        bus().tell(TriggerAchievementCategory{"gambleWin"});
    } else {
        view().showLosingChest(event.get("name").text());
    }
    bus().tell(GambleRound{std::move(result), model.visualCoinsWin()});
}

void GambleMediator::end() {
    const GambleModel& model = view().model();
    view().enableChests(false);
    adjustBalance();
    bus().tell(GambleDone{.slotId = view().machineId(), .balanceChange = model.accumulatedCoinsBalance()});
    // The amount floats up only if a round was played and something is left; a player who leaves
    // before the first round just returns.
    if (model.visualCoinsWin() > 0 && model.currentRound() > 0)
        view().playFloatingText(model.visualCoinsWin(), bound<&GambleMediator::close>(this));
    else
        close();
}

void GambleMediator::close() {
    // The machine plays on.
    GameAudioViewEvents::triggerPlayMusic(view(), "Music_machine_loop");
    view().close();
}

void GambleMediator::adjustBalance() {
    _isBalanceAdjusted = true;
    // Only the change is added, as the win itself isn't part of it: a win of 100 raised to 200
    // adds 100, and if then lost, takes 100 away.
    _wallet->setCoins(_wallet->coins() + view().model().accumulatedCoinsBalance());
}

void GambleMediator::onRemove() {
    // A timer left running would call end on a mediator that has been removed.
    if (_timer)
        _timer->stop();
    if (_isBalanceAdjusted)
        return;
    // Another screen has taken the place of the machine.
    adjustBalance();
    bus().tell(SuppressTournamentUpdates{false});
}

} // namespace brisnel
