#pragma once

#include "brisnel/common/TopHUDHold.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/slots/gamble/GambleView.h"
#include "sorbel/display/view/ViewMediator.h"

namespace brisnel {

/// Plays a gamble, round by round, until the player collects or loses. Each round is saved at once; the wallet follows
/// when the gamble ends, whoever ends it.
class GambleMediator : public Described<GambleMediator, ViewMediator<GambleView>> {
public:
    void onRegister() override;
    void onRemove() override;

private:
    void prepareRound();
    void onChestPress(const IDataEvent& event);
    void end();
    void close();
    void adjustBalance();

    Shared<BasePlayerModel> _wallet;
    TopHUDHold _hudHold;
    std::shared_ptr<Timer> _timer;
    bool _isBalanceAdjusted = false;
};

} // namespace brisnel
