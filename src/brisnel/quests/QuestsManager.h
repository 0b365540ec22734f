#pragma once

#include "brisnel/common/model/QuestsConditionsModel.h"
#include "brisnel/login/IGoogleGamesService.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"

namespace brisnel {

/// Moves the player's quests on by what the player has just done. That happens with every spin, so a quest that stays
/// where it is costs next to nothing.
class QuestsManager : public Described<QuestsManager, Object> {
public:
    QuestsManager();

    /// Whether a quest can ask for that.
    static bool knows(std::string_view condition);

    void evaluateQuestsForProgress();

private:
    bool holds(const RewardData& condition) const;
    std::int32_t progressOf(const Milestone& milestone) const;

    Shared<QuestsConditionsModel> _facts;
    Shared<IQuestsService> _service;
};

} // namespace brisnel
