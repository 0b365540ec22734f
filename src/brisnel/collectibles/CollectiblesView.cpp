/*
 * Draws the collections dialog from data that is handed in, and reports clicks as events.
 * Initialization gathers the numbered item places and tabs of the layout; the number of tabs found
 * is the page size, so the other methods depend on it having run. After that, show() fills in one
 * machine's set, updateSlotIcons() fills a page of tabs, and playAnimationsOnTradeComplete()
 * celebrates a trade. Views are reused between machines, so whatever the next one lacks has to be
 * cleared or hidden.
 */
#include "brisnel/collectibles/CollectiblesView.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "platform/core/Find.h"

namespace brisnel {
namespace {

/// All that a layout numbers from 0 on: "btnSlotGame0", "btnSlotGame1" and so on.
template <class T>
std::vector<std::shared_ptr<T>> findNumbered(View& view, const std::string& name) {
    // The number found so far is the next number to look for. The search ends at the first gap or
    // at a child of another type: with 0, 1 and 3 in a layout, it finds 0 and 1.
    std::vector<std::shared_ptr<T>> found;
    while (auto next = std::dynamic_pointer_cast<T>(view.getChildViewByName(name + std::to_string(found.size()))))
        found.push_back(std::move(next));
    return found;
}

/// What a set gives of a currency, as the player reads it.
std::string rewardOf(const proto::Awards& awards, std::string_view currency) {
    // A currency that the set doesn't award reads as "0".
    const proto::Award* const award = findIn(awards, currency, &proto::Award::name);
    return award ? amountText(*award) : "0";
}

std::shared_ptr<View> pictureOf(const std::string& pack, const std::string& symbol) {
    return create<MadeOfSymbol<View>>(pack, symbol, symbol);
}

/// Puts a picture into its place. Until its pack is loaded, there is a spinner.
void showPicture(AnchorView& place, std::shared_ptr<View> picture) {
    if (!picture->isInitialized())
        place.setView(pictureOf("collectibles", "_Components_ComponentLoadSpinner"));
    place.setView(std::move(picture));
}

// The idle state loops endlessly, so hiding the animation also has to stop it.
void setPlaying(IDisplayElementContainer& animation, bool isPlaying) {
    animation.setVisible(isPlaying);
    if (isPlaying)
        animation.playDisplayState("idle", {}, endless);
    else
        animation.stopCurrentDisplayState();
}

} // namespace

// ---- An item

CollectiblesItemView::CollectiblesItemView(const std::string& assetPack, proto::CollectiblesItemReq wanted,
                                           std::uint32_t count, std::uint32_t timesCollected)
    : Described(nullptr, *wanted.collectibleId), _wanted(std::move(wanted)), _count(count),
      _isKnown(count > 0 || timesCollected > 0),
      _picture(pictureOf(assetPack, "_Collectibles_" + *_wanted.collectibleId)) {}

// The item counts as complete once the player has at least the wanted number. An item with a count
// of 0 is faded to 0.3 if the set was never collected, but shown in full after a first trade. The
// counter isn't capped: 3 owned of 2 wanted passes on 3 and 2.
void CollectiblesItemView::onInitialize() {
    constexpr double unknownAlpha = 0.3;
    const bool isComplete = _count >= _wanted.count;
    for (const auto& sign : {_checkmark, _vfx}) {
        sign->setVisible(isComplete);
        if (isComplete)
            sign->playDisplayState("complete");
    }
    _anchorCollectible->element()->setAlpha(_isKnown ? 1 : unknownAlpha);
    showPicture(*_anchorCollectible, _picture);
    _countText->setTextWithParameters("collectible_counter",
                                      record({{"current_count", _count}, {"req_count", *_wanted.count}}));
}

// ---- The dialog

void CollectiblesView::describe(Description<CollectiblesView>& dialog) {
    using Self = CollectiblesView;
    // The slot's name and the prestige number have other names in the layout than in the code, so
    // theirs are spelled out. The latter sits inside the animated container, which lets it move
    // along with the increment.
    dialog.asset("element", {"collectibles", "PanelCollectibles"})
        .assets<&Self::_btnClose, &Self::_btnTrade, &Self::_btnComplete, &Self::_btnLuckyPacks, &Self::_btnNext,
                &Self::_btnPrevious>()
        .extras<&Self::_packCount>()
        .asset<&Self::_slotName>({.name = "txtCollectionSlotName"})
        .assets<&Self::_txtSubTitle, &Self::_txtRewardCoin, &Self::_txtRewardDiamond, &Self::_animReady,
                &Self::_animTrade, &Self::_animTxtPrestigeAmt>()
        .asset<&Self::_prestigeText>({.name = "txt", .parentContainer = "animTxtPrestigeAmt"})
        .assets<&Self::_componentBtnLuckyPacks, &Self::_anchorPrestigeBacker, &Self::_anchorRewardCoins,
                &Self::_anchorRewardDiamonds>();
}

void CollectiblesView::onInitialize() {
    _itemPlaces = findNumbered<AnchorView>(*this, "anchorCollectible");
    // Buttons join the radio group and the tab list in the same order, so one index fits both.
    for (const auto& button : findNumbered<UITabButton>(*this, "btnSlotGame")) {
        button->appendToNodeName("collectibles_slot");
        _tabGroup->addRadioButton(button);
        _tabs.push_back({button, std::dynamic_pointer_cast<AnchorView>(button->getChildViewByName("anchor"))});
    }
    _btnTrade->appendToNodeName("collectibles_trade");
    _btnComplete->appendToNodeName("collectibles_complete");
    _btnClose->setClickEvent(CLOSE_BUTTON_HIT);
    _btnTrade->setClickEvent(TRADE_BUTTON_HIT);
    _btnComplete->setClickEvent(COMPLETE_BUTTON_HIT);
    _btnLuckyPacks->setClickEvent(LUCKY_PACKS_BUTTON_HIT);
    // Has to follow the gathering of the tabs, since the page size is fixed into the event data
    // here. With 5 tabs, the two buttons send 5 and -5.
    _btnNext->setClickEvent(NAVIGATION_BUTTON_HIT, record({{"navigation", pageSize()}}));
    _btnPrevious->setClickEvent(NAVIGATION_BUTTON_HIT, record({{"navigation", -pageSize()}}));
}

// Close and trade stay off afterwards: the other methods here set the enabled state of the
// complete, lucky packs, paging and tab buttons, but not of these two.
void CollectiblesView::disableButtons() {
    for (const auto& button : getChildViewsByClass<UIButton>())
        button->setEnabled(false);
}

// ---- A collection

void CollectiblesView::show(const Collection& collection, const CollectiblesProgressModel& progress) {
    _slotName->setText(collection.slotId + "_title");
    _txtSubTitle->setText(collection.suiteId + "_title");
    _txtRewardCoin->setText(rewardOf(collection.set.award, CommonIdentifiers::AWARD_COINS));
    _txtRewardDiamond->setText(rewardOf(collection.set.award, CommonIdentifiers::AWARD_DIAMONDS));
    _prestigeText->setText(std::to_string(collection.timesCollected));
    // Without a backer the place is cleared, or the one of the machine shown before would remain.
    if (collection.prestigeBacker.empty())
        _anchorPrestigeBacker->clear();
    else
        _anchorPrestigeBacker->setAsset("collectibles", collection.prestigeBacker);
    showItems(collection, progress);
    showButtons(collection);
}

void CollectiblesView::showItems(const Collection& collection, const CollectiblesProgressModel& progress) {
    for (std::size_t index = 0; index < _itemPlaces.size(); ++index) {
        // With 8 places and a set of 5 items, places 5 to 7 are emptied of what an earlier set
        // left there.
        if (index >= collection.set.reqs.size()) {
            _itemPlaces[index]->clear();
            continue;
        }
        const proto::CollectiblesItemReq& wanted = collection.set.reqs[index];
        _itemPlaces[index]->setView(create<CollectiblesItemView>(collection.assetPack, wanted,
                                                                 progress.getCollectibleCount(wanted.collectibleId),
                                                                 collection.timesCollected));
    }
}

// At most one of trade and complete is visible. An empty set shows neither; it needs its own check
// because its price may be 0 as well. A price of 0 shows trade, and a price of 12 shows complete
// with 12 in its label, enabled only for an unlocked machine.
void CollectiblesView::showButtons(const Collection& collection) {
    const bool isEmpty = collection.set.reqs.empty();
    const bool isReady = !isEmpty && collection.price == 0;
    _btnTrade->element()->setVisible(isReady);
    setPlaying(*_animReady, isReady);
    _btnComplete->element()->setVisible(!isEmpty && !isReady);
    _btnComplete->setEnabled(collection.isUnlocked);
    _btnComplete->label()->textElement().setTextWithParameters("complete_collections",
                                                               record({{"diamond_cost", collection.price}}));
}

// Without packs, the count's sign is hidden, the button is disabled and its animation idles.
void CollectiblesView::setNumLuckyPacks(std::uint32_t count) {
    _btnLuckyPacks->setLabelText(std::to_string(count));
    _packCount->setVisible(count > 0);
    _btnLuckyPacks->setEnabled(count > 0);
    _componentBtnLuckyPacks->playDisplayState(count > 0 ? "anim" : "idle", {}, endless);
}

// ---- The tabs

void CollectiblesView::updateSlotIcons(const std::vector<proto::CollectiblesSlotUIConfig>& slots,
                                       const PlayerStatsModel& stats, int pageStart, int selected) {
    constexpr double lockedAlpha = 0.35;
    // The selection is a rank among all machines, and the remainder turns it into a tab: rank 7
    // with 5 tabs is tab 2. This fits pages that start at a multiple of the page size and contain
    // the selected machine.
    _tabGroup->setSelectedButton(selected < 0 ? UIRadioGridManager::none : selected % pageSize());
    _btnPrevious->setEnabled(pageStart > 0);
    // With 12 machines and 5 tabs, a page from 5 on can go further, as 10 < 12; one from 10 on
    // can't.
    _btnNext->setEnabled(pageStart + pageSize() < static_cast<int>(slots.size()));
    for (std::size_t index = 0; index < _tabs.size(); ++index) {
        const auto& [button, place] = _tabs[index];
        const std::size_t rank = pageStart + index;
        button->element()->setVisible(rank < slots.size());
        // Surplus tabs on the last page are already hidden, and must be skipped before the list is
        // read at their rank.
        if (rank >= slots.size())
            continue;
        const proto::CollectiblesSlotUIConfig& art = slots[rank];
        const auto slot = stats.getSlot(art.slotId);
        showPicture(*place, pictureOf(*art.assetPack, *art.slotIcon));
        // A machine that the player's stats don't have counts as locked.
        const bool isUnlocked = slot && slot->isUnlocked();
        button->setEnabled(isUnlocked);
        place->element()->setAlpha(isUnlocked ? 1 : lockedAlpha);
        // Set anew each time, because the same button stands for another machine after paging.
        button->setClickEvent(SLOT_BUTTON_HIT, record({{"buttonID", *art.slotId}}));
    }
}

// ---- A set is traded in

void CollectiblesView::playAnimationsOnTradeComplete(const proto::Awards& awards) {
    // The next set's button lies where the finger has just been.
    _btnComplete->setEnabled(false);
    // The complete button comes back when this animation ends.
    _animTrade->playDisplayState("anim", bound(this, [this] { _btnComplete->setEnabled(true); }));
    _animTxtPrestigeAmt->playDisplayState("increment");
    // Cleared first, so that a set without coins or diamonds doesn't keep the reward of an earlier
    // trade.
    _anchorRewardCoins->clear();
    _anchorRewardDiamonds->clear();
    for (const proto::Award& award : awards)
        if (award.name == CommonIdentifiers::AWARD_COINS)
            floatReward(*_anchorRewardCoins, "_Components_ComponentRewardCoinsAnim", amountText(award));
        else if (award.name == CommonIdentifiers::AWARD_DIAMONDS)
            floatReward(*_anchorRewardDiamonds, "_Components_ComponentRewardDiamondsAnim", amountText(award));
}

void CollectiblesView::floatReward(AnchorView& place, const char* symbol, const std::string& amount) {
    const auto reward = pictureOf("collectibles", symbol);
    // The text and the animation belong to the picture's element, so they wait until it is
    // initialized. The callback takes a raw pointer, so it doesn't own the very view it is
    // registered with.
    reward->callWhenInitialized(bound(reward.get(), [reward = reward.get(), amount] {
        reward->element()->getTextChildElementByName("rewardAmt")->setText(amount);
        reward->elementAsContainer()->playDisplayState("anim");
    }));
    place.setView(reward);
}

} // namespace brisnel
