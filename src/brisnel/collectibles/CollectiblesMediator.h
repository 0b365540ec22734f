#pragma once

#include "brisnel/collectibles/CollectiblesConfigModel.h"
#include "brisnel/collectibles/CollectiblesUIConfigModel.h"
#include "brisnel/collectibles/CollectiblesView.h"
#include "brisnel/common/TopHUDHold.h"
#include "brisnel/common/model/QuestsConditionsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

/// Has the player look through the collections, complete them and trade them in.
class CollectiblesMediator : public Described<CollectiblesMediator, ViewMediator<CollectiblesView>> {
public:
    void onRegister() override;
    void onRemove() override;

private:
    /// Begins with the machine that the player is in, or has come to last.
    void chooseFirstSlot();
    std::string findSlotOf(const SuiteProgressModel* suite) const;
    /// Its place among all tabs; below 0 when it has none.
    int rankOfSlot() const;

    void refresh();
    void showSlot(const std::string& slotId);
    Collection collection() const;

    void onSlotChosen(const IDataEvent& event);
    void onPageChanged(const IDataEvent& event);
    void onComplete();
    bool canComplete(const Collection& current);
    void complete();
    void onTrade();
    void openLuckyPacks();

    std::string _slotId;
    int _pageStart = 0;
    /// The lucky packs are coming, and lead back here.
    bool _isGoingOn = false;

    Shared<CollectiblesConfigModel> _rules;
    Shared<CollectiblesUIConfigModel> _look;
    Shared<PlayerStatsModel> _stats;
    Shared<QuestsConditionsModel> _questFacts;
    Shared<BasePlayerModel> _wallet;
    Shared<SaveDeltaHelper> _changes;
    Shared<ScreenNavigationContext> _screens;
    TopHUDHold _hudHold;
};

} // namespace brisnel
