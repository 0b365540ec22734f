#pragma once

#include "brisnel/common/model/PlayerStatsModel.h"
#include "sorbel/display/view/MadeOfSymbol.h"
#include "sorbel/display/view/TextView.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/display/widget/UIRadioGridManager.h"

namespace brisnel {

/// A machine's set as far as the player has it.
struct Collection {
    std::string slotId;
    std::string suiteId;
    /// Where the pictures of its items are.
    std::string assetPack;
    /// Behind the number of sets that were traded in; empty for none.
    std::string prestigeBacker;
    std::uint32_t timesCollected = 0;
    proto::CollectiblesSetConfig set;
    /// In diamonds, for the items that are missing; 0 when none is.
    double price = 0;
    bool isUnlocked = false;
};

/// An item of a set: its picture, and how many of it the player has.
class CollectiblesItemView : public Described<CollectiblesItemView, View> {
public:
    CollectiblesItemView(const std::string& assetPack, proto::CollectiblesItemReq wanted, std::uint32_t count,
                         std::uint32_t timesCollected);

    static void describe(Description<CollectiblesItemView>& item) {
        item.asset("element", {"collectibles", "_Components_ComponentCollectibleWidgetEnabled"})
            .asset<&CollectiblesItemView::_countText>({.name = "txt", .parentContainer = "txtCollectibleAmt"})
            .assets<&CollectiblesItemView::_anchorCollectible, &CollectiblesItemView::_checkmark,
                    &CollectiblesItemView::_vfx>();
    }

protected:
    void onInitialize() override;

private:
    proto::CollectiblesItemReq _wanted;
    std::uint32_t _count;
    /// Whoever has had the set once knows what is missing.
    bool _isKnown;
    std::shared_ptr<View> _picture;
    std::shared_ptr<ITextDisplayElement> _countText;
    std::shared_ptr<AnchorView> _anchorCollectible;
    std::shared_ptr<IDisplayElementContainer> _checkmark;
    std::shared_ptr<IDisplayElementContainer> _vfx;
};

/// The collection of one machine, with tabs for those of the others.
class CollectiblesView : public Described<CollectiblesView, UIDialogView> {
public:
    static inline const EventType CLOSE_BUTTON_HIT = "CollectiblesView_closeButtonHit";
    /// The data has the machine as `buttonID`.
    static inline const EventType SLOT_BUTTON_HIT = "CollectiblesView_slotButtonHit";
    /// The data has the number of machines to go on by as `navigation`.
    static inline const EventType NAVIGATION_BUTTON_HIT = "CollectiblesView_navigationButtonHit";
    static inline const EventType COMPLETE_BUTTON_HIT = "CollectiblesView_completeButtonHit";
    static inline const EventType TRADE_BUTTON_HIT = "CollectiblesView_tradeButtonHit";
    static inline const EventType LUCKY_PACKS_BUTTON_HIT = "CollectiblesView_luckyPacksButtonHit";

    CollectiblesView() : Described(nullptr, "collectiblesDialog") {}

    static void describe(Description<CollectiblesView>& dialog);

    /// How many machines have a tab at the same time.
    int pageSize() const { return static_cast<int>(_tabs.size()); }

    void show(const Collection& collection, const CollectiblesProgressModel& progress);
    /// Shows the tabs of the machines from that one on, and selects one of the machines; below 0, none.
    void updateSlotIcons(const std::vector<proto::CollectiblesSlotUIConfig>& slots, const PlayerStatsModel& stats,
                         int pageStart, int selected);
    void setNumLuckyPacks(std::uint32_t count);
    void playAnimationsOnTradeComplete(const proto::Awards& awards);
    /// Where the coins of a set come from.
    const std::shared_ptr<IDisplayElement>& coinReward() const { return _anchorRewardCoins->element(); }
    void disableButtons();

protected:
    void onInitialize() override;

private:
    struct Tab {
        std::shared_ptr<UITabButton> button;
        std::shared_ptr<AnchorView> place;
    };

    void showItems(const Collection& collection, const CollectiblesProgressModel& progress);
    void showButtons(const Collection& collection);
    void floatReward(AnchorView& place, const char* symbol, const std::string& amount);

    std::vector<Tab> _tabs;
    std::shared_ptr<UIRadioGridManager> _tabGroup = create<UIRadioGridManager>();
    std::vector<std::shared_ptr<AnchorView>> _itemPlaces;
    std::shared_ptr<UIButton> _btnClose;
    std::shared_ptr<UIButton> _btnTrade;
    std::shared_ptr<UIButton> _btnComplete;
    std::shared_ptr<UIButton> _btnLuckyPacks;
    std::shared_ptr<IDisplayElement> _packCount;
    std::shared_ptr<UIButton> _btnNext;
    std::shared_ptr<UIButton> _btnPrevious;
    std::shared_ptr<TextView> _slotName;
    std::shared_ptr<TextView> _txtSubTitle;
    std::shared_ptr<TextView> _txtRewardCoin;
    std::shared_ptr<TextView> _txtRewardDiamond;
    std::shared_ptr<IDisplayElementContainer> _animReady;
    std::shared_ptr<IDisplayElementContainer> _animTrade;
    std::shared_ptr<IDisplayElementContainer> _animTxtPrestigeAmt;
    std::shared_ptr<ITextDisplayElement> _prestigeText;
    std::shared_ptr<IDisplayElementContainer> _componentBtnLuckyPacks;
    std::shared_ptr<AnchorView> _anchorPrestigeBacker;
    std::shared_ptr<AnchorView> _anchorRewardCoins;
    std::shared_ptr<AnchorView> _anchorRewardDiamonds;
};

} // namespace brisnel
