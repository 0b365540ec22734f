#pragma once

#include "brisnel/common/events/BonusGameEvents.h"
#include "brisnel/common/events/GambleEvents.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/context/Command.h"
#include "sorbel/display/view/MainViewManager.h"

namespace brisnel {

/// Opens the gamble for what a machine's last spin has won.
class LoadGambleModeCommand : public CommandOn<LoadGambleModeCommand, BeginGamble> {
public:
    void execute(const BeginGamble& gamble) override;

private:
    void open(const BeginGamble& gamble, std::shared_ptr<const proto::GambleConfig> config) const;

    Shared<BasePlayerModel> _wallet;
    Shared<MainViewManager> _views;
};

/// Saves a round. The wallet gets and pays all rounds together, when the gamble ends.
class SendGambleChangeCommand : public CommandOn<SendGambleChangeCommand, GambleRound> {
public:
    void execute(const GambleRound& event) override;

private:
    Shared<PlayerStatsModel> _stats;
    Shared<SaveDeltaHelper> _changes;
};

} // namespace brisnel
