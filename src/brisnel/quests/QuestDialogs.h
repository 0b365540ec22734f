#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/events/QuestEvents.h"
#include "brisnel/common/model/QuestsConditionsModel.h"
#include "brisnel/quests/QuestDialogView.h"
#include "brisnel/quests/QuestStatuses.h"

namespace brisnel {

/// Tells the player what becomes of the quests, one at a time.
class QuestDialogs : public Described<QuestDialogs, Object> {
public:
    QuestDialogs();

private:
    void showAccepted(const ShowQuestAccepted& event);
    void showReward(const ApplyQuestReward& event);
    void showNextFailure();

    /// The last reward that the player didn't ask for.
    std::weak_ptr<QuestDialogView> _offered;
    QuestStatuses _statuses;
    Shared<QuestsConditionsModel> _quests;
    Shared<DialogQueue> _dialogs;
    Shared<MainViewManager> _views;
};

} // namespace brisnel
