#pragma once

#include "brisnel/common/TermOfServiceAcceptanceSetting.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Command.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

/// The one way into a machine, from wherever the player is. Does nothing when there is no such machine, while the
/// screen changes already; before the player has accepted the terms, those come first.
class LobbySlotSelectedCommand : public CommandOn<LobbySlotSelectedCommand, EnterMachine> {
public:
    void execute(const EnterMachine& request) override;

private:
    /// The machine's loading texts take turns.
    std::string nextMessage(SlotModel& slot) const;

    Shared<TermOfServiceAcceptanceSetting> _terms;
    Shared<PlayerStatsModel> _playerStats;
    Shared<TextLocalizer> _texts;
    Shared<ScreenNavigationContext> _navigation;
};

} // namespace brisnel
