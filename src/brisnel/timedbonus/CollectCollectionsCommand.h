#pragma once

#include "brisnel/common/events/TimedBonusEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "brisnel/timedbonus/CollectionsModel.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Pays the timed bonus, or has the player pay for it, and saves in the same step from when on the next one counts.
class CollectCollectionsCommand : public platform::Described<CollectCollectionsCommand, platform::Command> {
public:
    explicit CollectCollectionsCommand(const sorbel::EventOf<CollectTimedBonus>& event)
        : _isHurried(event->isHurried) {}

    void execute() override;

private:
    proto::Award award() const;

    bool _isHurried;
    platform::Shared<PlayerStatsModel> _stats;
    platform::Shared<CollectionsModel> _bonus;
    platform::Shared<SaveDeltaHelper> _changes;
};

} // namespace brisnel
