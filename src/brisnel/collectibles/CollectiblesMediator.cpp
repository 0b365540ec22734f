/*
 * Shows one machine's collection at a time and carries out what the player does with it: choosing
 * a machine, buying the missing cards, trading in a full set or going on to the lucky packs.
 * _slotId says which machine is shown, and collection() builds a fresh picture of it from the
 * rules, the progress and the level. After a purchase or a trade the models are changed first, and
 * refresh then shows the result.
 */
#include "brisnel/collectibles/CollectiblesMediator.h"

#include "brisnel/collectibles/CollectiblesAchievements.h"
#include "brisnel/collectibles/CollectiblesChanges.h"
#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/AchievementEvents.h"
#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/common/events/CollectiblesEvents.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/events/QuestEvents.h"
#include "brisnel/common/events/TopHUDEvents.h"
#include "brisnel/common/events/TutorialEvents.h"
#include "platform/core/Find.h"
#include "proto/SaveChange.h"

namespace brisnel {

void CollectiblesMediator::onRegister() {
    using Self = CollectiblesMediator;
    view().bindEvent(CollectiblesView::CLOSE_BUTTON_HIT, bound<&CollectiblesView::close>(&view()));
    view().bindEvent(CollectiblesView::SLOT_BUTTON_HIT, bound<&Self::onSlotChosen>(this));
    view().bindEvent(CollectiblesView::NAVIGATION_BUTTON_HIT, bound<&Self::onPageChanged>(this));
    view().bindEvent(CollectiblesView::COMPLETE_BUTTON_HIT, bound<&Self::onComplete>(this));
    view().bindEvent(CollectiblesView::TRADE_BUTTON_HIT, bound<&Self::onTrade>(this));
    view().bindEvent(CollectiblesView::LUCKY_PACKS_BUTTON_HIT, bound<&Self::openLuckyPacks>(this));
    view().setNumLuckyPacks(_stats->collectiblesProgress()->totalUnopenedLuckyPacks());
    // What a set gives depends on the level.
    bus().on<LeveledUp>(bound<&Self::refresh>(this));
    chooseFirstSlot();
    _changes->record(generateOpenCollectiblesData(_slotId, collection().timesCollected));
    bus().tell(ShowTutorial{"collectibles_dialog"});
}

void CollectiblesMediator::onRemove() {
    // On the way to the lucky packs the collections don't count as closed, since that dialog asks
    // for them again when it closes.
    if (!_isGoingOn)
        bus().tell(CollectiblesClosed{});
}

// ---- Which collection is shown

void CollectiblesMediator::chooseFirstSlot() {
    const std::string& screen = _screens->getCurrentScreenKey();
    const bool isOnMachine = _stats->getSuiteForSlot(screen) != nullptr;
    const std::string suite = _stats->hasSuiteProgress(screen) ? screen : _stats->getLatestSuiteUnlocked();
    _slotId = isOnMachine ? screen : findSlotOf(_stats->getSuiteProgress(suite).get());
    // Integer division rounds down to the start of a page: with 5 icons a page, rank 7 gives 5. A
    // machine that isn't listed has rank -1 and gets the first page.
    _pageStart = std::max(0, rankOfSlot()) / view().pageSize() * view().pageSize();
    showSlot(_slotId);
}

// Falls back step by step: the machine that the suite names as recent, then its first unlocked one
// with a collection, then the first in the list. If the list is empty too, so is the id.
std::string CollectiblesMediator::findSlotOf(const SuiteProgressModel* suite) const {
    if (const auto newest = suite ? suite->getRecentProgressUnlockedSlot() : nullptr)
        return newest->id;
    if (suite)
        for (const auto& slot : suite->slots)
            if (slot->isUnlocked() && _rules->getSlot(slot->id))
                return slot->id;
    return _look->orderedSlots().empty() ? "" : *_look->orderedSlots().front().slotId;
}

int CollectiblesMediator::rankOfSlot() const {
    const auto& slots = _look->orderedSlots();
    const auto found =
        std::ranges::find(slots, _slotId, [](const proto::CollectiblesSlotUIConfig& slot) { return *slot.slotId; });
    return found == slots.end() ? -1 : static_cast<int>(found - slots.begin());
}

Collection CollectiblesMediator::collection() const {
    CollectiblesProgressModel& progress = *_stats->collectiblesProgress();
    const std::uint32_t timesCollected = progress.getCollectibleSlotProgress(_slotId).timesCollected;
    const auto* const configured = _rules->getSet(_slotId, timesCollected);
    // A copy, because the award is replaced by what it is worth at this level. A machine without a
    // set gets a default one, so callers needn't deal with null.
    proto::CollectiblesSetConfig set = configured ? *configured : proto::CollectiblesSetConfig();
    set.award = _rules->awardOf(set, _stats->xp()->level());
    const double price = progress.calculateProratedCostToComplete(set);
    const auto suite = _stats->getSuiteForSlot(_slotId);
    const auto slot = _stats->getSlot(_slotId);
    return {.slotId = _slotId,
            .suiteId = suite ? suite->id : "",
            .assetPack = _look->getSlotConfig(_slotId).assetPack,
            .prestigeBacker = _look->getPrestigeBackerAssetForLevel(_slotId, timesCollected),
            .timesCollected = timesCollected,
            .set = std::move(set),
            .price = price,
            .isUnlocked = slot && slot->isUnlocked()};
}

void CollectiblesMediator::refresh() {
    view().show(collection(), *_stats->collectiblesProgress());
}

// The icons are drawn from _pageStart, so callers that turn the page set it before.
void CollectiblesMediator::showSlot(const std::string& slotId) {
    _slotId = slotId;
    refresh();
    view().updateSlotIcons(_look->orderedSlots(), *_stats, _pageStart, rankOfSlot());
}

void CollectiblesMediator::onSlotChosen(const IDataEvent& event) {
    showSlot(event.get("buttonID").text());
}

void CollectiblesMediator::onPageChanged(const IDataEvent& event) {
    // The event carries a step to add: from 5, a step of 5 leads to 10. The sum must be an index
    // of orderedSlots, as the machine there is shown next.
    _pageStart += static_cast<int>(event.get("navigation").integer());
    showSlot(_look->orderedSlots()[_pageStart].slotId);
}

// ---- What is done about it

/// Diamonds are dear, so that a tap alone doesn't spend them.
void CollectiblesMediator::onComplete() {
    const Collection current = collection();
    if (!canComplete(current))
        return;
    bus().tell(AskForConfirmation{{.title = "complete_ask_title",
                                   .message = "complete_ask",
                                   .buttonLabel = "complete_ask_yes",
                                   .button2Label = "complete_ask_no",
                                   .buttonHandler = Callback<void()>(bound<&CollectiblesMediator::complete>(this)),
                                   .messageTextParameters = record({{"diamond_cost", current.price}})}});
}

bool CollectiblesMediator::canComplete(const Collection& current) {
    // At a price of 0 there is nothing to buy, and the wallet isn't asked.
    return current.price > 0 && _wallet->ensure(CommonIdentifiers::AWARD_DIAMONDS, current.price);
}

void CollectiblesMediator::complete() {
    // Built and checked again, as the price or the funds may have changed while the question was
    // open.
    const Collection current = collection();
    if (!canComplete(current))
        return;
    proto::Awards items = _stats->collectiblesProgress()->maxOutCollectibles(current.set);
    _changes->record(
        generateCompleteCollectiblesData(_slotId, current.timesCollected, std::move(items), -current.price));
    refresh();
    CollectiblesAchievementsUtils::trackAllCompleteCollectibleSetAchievementsForSlotData(
        *_rules->getSlot(_slotId), *_stats->collectiblesProgress(), bus());
    // The fact has to be there before the event that has the quests evaluated.
    _questFacts->collectionComplete = _slotId;
    bus().tell(EvaluateQuestProgress{});
}

void CollectiblesMediator::onTrade() {
    CollectiblesProgressModel& progress = *_stats->collectiblesProgress();
    // A copy of the set as it was: once timesCollected has gone up, collection() may give another
    // one, but the animation still needs this award.
    const proto::CollectiblesSetConfig set = collection().set;
    // A set without requirements is refused on its own, since having all of no cards could count
    // as complete.
    if (set.reqs.empty() || !progress.isCollectiblesSetComplete(set))
        return;
    if (findIn(set.award, CommonIdentifiers::AWARD_COINS, &proto::Award::name))
        bus().tell(WinningsCollected{CommonIdentifiers::AWARD_COINS, view().coinReward()});
    _changes->record(generateTradeInData(_slotId, set));
    for (const proto::Award& award : set.award)
        if (award.name == CommonIdentifiers::AWARD_XP)
            bus().tell(XpEarned{.points = amountOf(award)});
    progress.updateCollectiblesPostTrading(set);
    // This can move the machine on to another set, so refresh comes after it. With sets of levels
    // 0 and 1, the first trade leads to the second one.
    ++progress.getCollectibleSlotProgress(_slotId).timesCollected;
    bus().tell(TriggerAchievementCategory{"collectiblesTrade"});
    refresh();
    view().playAnimationsOnTradeComplete(set.award);
    _questFacts->collectionTraded = _slotId;
    bus().tell(EvaluateQuestProgress{});
}

// ---- To the lucky packs and back

/// This dialog stays until they are there.
void CollectiblesMediator::openLuckyPacks() {
    // Must be set before this view closes, as onRemove reads it.
    _isGoingOn = true;
    view().disableButtons();
    // Listens before it asks, so that the answer can't be missed.
    bus().on<LuckyPacksShown>(bound<&CollectiblesView::close>(&view()));
    bus().tell(OpenLuckyPacks{});
}

} // namespace brisnel
