#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/events/QuestEvents.h"
#include "brisnel/common/model/QuestsConditionsModel.h"
#include "brisnel/quests/QuestDialogView.h"
#include "brisnel/quests/QuestStatuses.h"

namespace brisnel {

/// Tells the player what becomes of the quests, one at a time.
class QuestDialogs : public platform::Described<QuestDialogs, platform::Object> {
public:
    QuestDialogs();

private:
    void showAccepted(const ShowQuestAccepted& event);
    void showReward(const ApplyQuestReward& event);
    void showNextFailure();
    std::shared_ptr<QuestDialogView> show(const QuestDialogKind& kind, std::shared_ptr<const sorbel::Quest> quest);

    /// The last reward that was shown, until the dialog is closed.
    std::weak_ptr<QuestDialogView> _reward;
    QuestStatuses _statuses;
    platform::Shared<QuestsConditionsModel> _quests;
    platform::Shared<DialogQueue> _dialogs;
};

} // namespace brisnel
