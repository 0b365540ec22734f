#pragma once

#include "brisnel/collectibles/CollectiblesPictureView.h"
#include "brisnel/common/model/PlayerStatsModel.h"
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
class CollectiblesItemView : public platform::Described<CollectiblesItemView, sorbel::View> {
public:
    CollectiblesItemView(const std::string& assetPack, proto::CollectiblesItemReq wanted, std::uint32_t count,
                         std::uint32_t timesCollected);

    static void describe(platform::Description<CollectiblesItemView>& item) {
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
    std::shared_ptr<CollectiblesPictureView> _picture;
    std::shared_ptr<sorbel::ITextDisplayElement> _countText;
    std::shared_ptr<sorbel::AnchorView> _anchorCollectible;
    std::shared_ptr<sorbel::IDisplayElementContainer> _checkmark;
    std::shared_ptr<sorbel::IDisplayElementContainer> _vfx;
};

/// The collection of one machine, with tabs for those of the others.
class CollectiblesView : public platform::Described<CollectiblesView, sorbel::UIDialogView> {
public:
    static inline const platform::EventType CLOSE_BUTTON_HIT = "CollectiblesView_closeButtonHit";
    /// The data has the machine as `buttonID`.
    static inline const platform::EventType SLOT_BUTTON_HIT = "CollectiblesView_slotButtonHit";
    /// The data has the number of machines to go on by as `navigation`.
    static inline const platform::EventType NAVIGATION_BUTTON_HIT = "CollectiblesView_navigationButtonHit";
    static inline const platform::EventType COMPLETE_BUTTON_HIT = "CollectiblesView_completeButtonHit";
    static inline const platform::EventType TRADE_BUTTON_HIT = "CollectiblesView_tradeButtonHit";
    static inline const platform::EventType LUCKY_PACKS_BUTTON_HIT = "CollectiblesView_luckyPacksButtonHit";

    CollectiblesView() : Described(nullptr, "collectiblesDialog") {}

    static void describe(platform::Description<CollectiblesView>& dialog);

    /// How many machines have a tab at the same time.
    int pageSize() const { return static_cast<int>(_tabs.size()); }

    void show(const Collection& collection, const CollectiblesProgressModel& progress);
    /// Shows the tabs of the machines from that one on, and selects one of the machines; below 0, none.
    void updateSlotIcons(const std::vector<proto::CollectiblesSlotUIConfig>& slots, const PlayerStatsModel& stats,
                         int pageStart, int selected);
    void setNumLuckyPacks(std::uint32_t count);
    void playAnimationsOnTradeComplete(const proto::Awards& awards);
    void disableButtons();

protected:
    void onInitialize() override;

private:
    struct Tab {
        std::shared_ptr<sorbel::UITabButton> button;
        std::shared_ptr<sorbel::AnchorView> place;
    };

    void showItems(const Collection& collection, const CollectiblesProgressModel& progress);
    void showButtons(const Collection& collection);
    void floatReward(sorbel::AnchorView& place, const char* symbol, const std::string& amount);

    std::vector<Tab> _tabs;
    std::shared_ptr<sorbel::UIRadioGridManager> _tabGroup = platform::create<sorbel::UIRadioGridManager>();
    std::vector<std::shared_ptr<sorbel::AnchorView>> _itemPlaces;
    std::shared_ptr<sorbel::UIButton> _btnClose;
    std::shared_ptr<sorbel::UIButton> _btnTrade;
    std::shared_ptr<sorbel::UIButton> _btnComplete;
    std::shared_ptr<sorbel::UIButton> _btnLuckyPacks;
    std::shared_ptr<sorbel::IDisplayElement> _packCount;
    std::shared_ptr<sorbel::UIButton> _btnNext;
    std::shared_ptr<sorbel::UIButton> _btnPrevious;
    std::shared_ptr<sorbel::TextView> _slotName;
    std::shared_ptr<sorbel::TextView> _txtSubTitle;
    std::shared_ptr<sorbel::TextView> _txtRewardCoin;
    std::shared_ptr<sorbel::TextView> _txtRewardDiamond;
    std::shared_ptr<sorbel::IDisplayElementContainer> _animReady;
    std::shared_ptr<sorbel::IDisplayElementContainer> _animTrade;
    std::shared_ptr<sorbel::IDisplayElementContainer> _animTxtPrestigeAmt;
    std::shared_ptr<sorbel::ITextDisplayElement> _prestigeText;
    std::shared_ptr<sorbel::IDisplayElementContainer> _componentBtnLuckyPacks;
    std::shared_ptr<sorbel::AnchorView> _anchorPrestigeBacker;
    std::shared_ptr<sorbel::AnchorView> _anchorRewardCoins;
    std::shared_ptr<sorbel::AnchorView> _anchorRewardDiamonds;
};

} // namespace brisnel
