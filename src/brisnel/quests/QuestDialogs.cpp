#include "brisnel/quests/QuestDialogs.h"

#include "brisnel/common/events/LobbyEvents.h"
#include "sorbel/core/ServerTime.h"

using platform::bound;
namespace brisnel {

QuestDialogs::QuestDialogs() {
    const platform::Shared<platform::Bus> bus;
    bus->on(bound<&QuestDialogs::showAccepted>(this));
    bus->on(bound<&QuestDialogs::showReward>(this));
    for (const char* type : {ShowFailedQuests::TYPE, LobbyEntered::TYPE})
        bus->addEventListener(type, bound<&QuestDialogs::showNextFailure>(this));
}

void QuestDialogs::showAccepted(const ShowQuestAccepted& event) {
    show(questAccepted, event.quest);
}

/// A reward is offered again after each spin, until it is claimed.
void QuestDialogs::showReward(const ApplyQuestReward& event) {
    const auto shown = _reward.lock();
    const bool isWaiting = !_quests->questsWithPendingRewards.empty();
    const auto quest = event.quest || !isWaiting ? event.quest : _quests->questsWithPendingRewards.front();
    if (!quest || !quest->currentMilestone || (shown && !shown->isDisposed()))
        return;
    _reward = show(quest->currentMilestone->isNarrativeQuest() ? questStoryTold : questCompleted, quest);
}

void QuestDialogs::showNextFailure() {
    constexpr double ONE_WEEK = 604'800'000;
    if (_quests->pendingFailedQuests.empty())
        return;
    const auto quest = _quests->pendingFailedQuests.front();
    _quests->pendingFailedQuests.erase(_quests->pendingFailedQuests.begin());
    // After a week nobody cares any more.
    if (sorbel::ServerTime::instance().time() >= quest->endTimestamp + ONE_WEEK)
        return;
    _statuses.saveFailure(*quest);
    show(questFailed, quest);
}

std::shared_ptr<QuestDialogView> QuestDialogs::show(const QuestDialogKind& kind,
                                                    std::shared_ptr<const sorbel::Quest> quest) {
    const auto dialog = platform::create<QuestDialogView>(kind, std::move(quest));
    _dialogs->show(DialogQueue::Place::questReward, dialog);
    return dialog;
}

} // namespace brisnel
