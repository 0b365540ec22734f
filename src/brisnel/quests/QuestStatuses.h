#pragma once

#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/context/Injector.h"
#include "sorbel/googlegames/Quest.h"

namespace brisnel {

/// What the player's save knows of quests: those that were rewarded, and the failed ones that the player was told of.
class QuestStatuses {
public:
    bool know(const Quest& quest) const;

    /// Pays what the quest brings, as far as it goes into the wallet, and marks it as claimed.
    void saveReward(const Quest& quest, proto::Awards awards);
    void saveFailure(const Quest& quest) { save(quest, "failed"); }

private:
    void save(const Quest& quest, const char* status);

    Shared<PlayerStatsModel> _stats;
    Shared<SaveDeltaHelper> _changes;
};

} // namespace brisnel
