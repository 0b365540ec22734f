#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/TopHUDHold.h"
#include "brisnel/common/events/BonusUpsellEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/slots/rainmoney/RainingMoneyBonusView.h"
#include "sorbel/display/view/ViewMediator.h"

namespace brisnel {

/// Plays the raining money: in each round the player picks one cloud. An award leads on to the next round, and a whammy
/// to the offer to play the same one again. What was won is paid in the end.
class RainingMoneyBonusMediator : public Described<RainingMoneyBonusMediator, ViewMediator<RainingMoneyBonusView>> {
public:
    void onRegister() override;
    void onRemove() override;

private:
    using Picks = std::vector<std::optional<PickerAward>>;

    void onCloudClicked(const IDataEvent& event);
    void favourFirstTimer(std::size_t pick);
    Picks whatCloudsHave() const;

    void onPickAnimationComplete();
    void offerRetry();
    void retry();
    void finish() { view().showPickerComplete(); }
    void showResults();

    /// The player's flag for having been in the last round; what it is called.
    std::string endFlag() const { return view().name() + "_end"; }
    bool isLastRound() const { return _game->pickerLevel + 1 == _game->pickers.size(); }

    Shared<PickerModel> _game;
    Shared<PlayerStatsModel> _stats;
    TopHUDHold _hudHold;
    DialogQueue::Hold _dialogHold;
    Shared<BrisnelConfigModel> _catalogue;
    Shared<FirstTimeConfigModel> _firstTimes;
};

} // namespace brisnel
