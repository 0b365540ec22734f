/*
 * Decides when quest dialogs open: at once for an accepted quest or a reward that the player
 * claims, and through the dialog queue for pending rewards and failures. The queued ones come from
 * the lists in QuestsConditionsModel, at most one for each call.
 */
#include "brisnel/quests/QuestDialogs.h"

#include "brisnel/common/events/LobbyEvents.h"
#include "sorbel/core/ServerTime.h"

namespace brisnel {
namespace {

std::shared_ptr<QuestDialogView> makeRewardDialog(std::shared_ptr<const Quest> quest) {
    // The milestone must be there. It is read before the call below, since the quest is moved away
    // in that.
    const bool isStory = quest->currentMilestone->isNarrativeQuest();
    return create<QuestDialogView>(isStory ? questStoryTold : questCompleted, std::move(quest));
}

} // namespace

QuestDialogs::QuestDialogs() {
    const Shared<Bus> bus;
    bus->on(bound<&QuestDialogs::showAccepted>(this));
    bus->on(bound<&QuestDialogs::showReward>(this));
    bus->on<ShowFailedQuests, LobbyEntered>(bound<&QuestDialogs::showNextFailure>(this));
}

/// The answer to a touch.
void QuestDialogs::showAccepted(const ShowQuestAccepted& event) {
    _views->dialogManager().openDialogInFront(create<QuestDialogView>(questAccepted, event.quest));
}

/// A player who claims a reward gets to it at once. Without that, the next one is offered after each spin.
void QuestDialogs::showReward(const ApplyQuestReward& event) {
    const auto offered = _offered.lock();
    const bool isOffered = offered && !offered->isClosed();
    if (event.quest && event.quest->currentMilestone) {
        // Otherwise the offer would stay open besides the new dialog, perhaps for the same quest.
        if (isOffered)
            offered->dispose();
        _views->dialogManager().openDialogInFront(makeRewardDialog(event.quest));
    } else if (!event.quest && !isOffered && !_quests->questsWithPendingRewards.empty()) {
        // The quest stays in the list until GiveQuestRewardCommand takes it out, so _offered is
        // what keeps the next spin from queueing it again.
        const auto dialog = makeRewardDialog(_quests->questsWithPendingRewards.front());
        _offered = dialog;
        _dialogs->show(DialogQueue::Place::questReward, dialog);
    }
}

void QuestDialogs::showNextFailure() {
    constexpr double ONE_WEEK = 604'800'000;
    if (_quests->pendingFailedQuests.empty())
        return;
    const auto quest = _quests->pendingFailedQuests.front();
    // Taken out whether or not it is then shown, so this list doesn't bring it up twice.
    _quests->pendingFailedQuests.erase(_quests->pendingFailedQuests.begin());
    // After a week nobody cares any more.
    if (ServerTime::instance().time() >= quest->endTimestamp + ONE_WEEK)
        return;
    _statuses.saveFailure(*quest);
    _dialogs->show(DialogQueue::Place::questReward, create<QuestDialogView>(questFailed, quest));
}

} // namespace brisnel
