#pragma once

#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/slots/machine/MachineModeView.h"

namespace brisnel {

/// The bets of a machine. The player's level, which stands beside them, says which there are.
class MachineBets : public Described<MachineBets, Object> {
public:
    explicit MachineBets(MachineModeView& view) : _view(view) {}

    /// Takes the nearest one that the player may choose.
    void setLevel(std::int64_t level);
    void change(int steps) { setLevel(std::int64_t(_evaluator->betLevel()) + steps); }
    void takeHighest() { setLevel(_highestLevel); }
    /// Writes the bet anew: the last spin may have left a multiplier behind it.
    void show();
    /// Goes down to a bet that the player can pay, if there is one.
    void takePayable();
    MachineModeView::BetSteps steps() const;
    /// Who can't go higher hears from which level on there is another bet.
    void tellNextLevel() const;

protected:
    void onCreated() override;

private:
    void onLevelUpdated();
    void showXp();
    void findHighestLevel();

    MachineModeView& _view;
    std::uint32_t _highestLevel = 0;
    Shared<MachineModeEvaluator> _evaluator;
    Shared<BasePlayerModel> _wallet;
    Shared<PlayerStatsModel> _stats;
    Shared<BrisnelConfigModel> _catalogue;
};

} // namespace brisnel
