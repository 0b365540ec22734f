#pragma once

#include "brisnel/collectibles/CollectiblesConfigModel.h"
#include "brisnel/collectibles/CollectiblesLuckyPacksDialogView.h"
#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/PlayersOwn.h"
#include "brisnel/common/TopHUDHold.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "sorbel/display/view/ViewMediator.h"

#include <deque>

namespace brisnel {

/// Opens the player's packs, one after the other. A pack is saved as soon as it is opened; what its cards give is seen
/// when they turn.
class CollectiblesLuckyPacksDialogMediator
    : public Described<CollectiblesLuckyPacksDialogMediator, ViewMediator<CollectiblesLuckyPacksDialogView>> {
public:
    void onRegister() override;
    void onRemove() override;

private:
    /// Draws the cards of the next pack. False when there is none that can be opened.
    bool pickAwards();
    std::vector<std::string> slotsWithPacks() const;
    CollectiblesLuckyPacksDialogView::Pack makePack(const std::string& slotId) const;

    void explainFirstPack();
    void onPacksFailed();
    void onIntroComplete();
    void onPackTapped();
    void onOpenAll();
    void openPack();
    void onCardRevealed();
    void rotate();
    void onPackReady();
    void credit(const proto::Award& award);

    /// The machines whose packs are the one to open and the next one; the latter is empty when there is none.
    std::string _activeSlot;
    std::string _onDeckSlot;
    CollectiblesConfigModel::Cards _cards;
    /// What the cards of the opened pack give that haven't turned yet.
    PlayersOwn<std::deque<proto::Award>> _owed;
    bool _isIntroTold = false;

    Shared<CollectiblesConfigModel> _rules;
    Shared<CollectiblesUIConfigModel> _look;
    Shared<PlayerStatsModel> _stats;
    Shared<BasePlayerModel> _wallet;
    Shared<SaveDeltaHelper> _changes;
    TopHUDHold _hudHold;
    DialogQueue::Hold _dialogHold;
};

} // namespace brisnel
