/*
 * Runs a loop over the waiting packs: pickAwards chooses the machine and draws the cards, a tap or
 * the button for all leads to openPack, and the view then turns the cards one by one. Opening
 * takes the pack off the count, records it and puts its awards into _owed; each turned card
 * credits one of them. After the last card the table is reset and rotate picks again, until no
 * pack is left and the dialog closes.
 */
#include "brisnel/collectibles/CollectiblesLuckyPacksDialogMediator.h"

#include "brisnel/collectibles/CollectiblesChanges.h"
#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/CollectiblesEvents.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/events/TutorialEvents.h"
#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "platform/tween/Playable.h"
#include "proto/SaveChange.h"
#include "sorbel/display/view/ViewEvents.h"

namespace brisnel {

void CollectiblesLuckyPacksDialogMediator::onRegister() {
    using Self = CollectiblesLuckyPacksDialogMediator;
    using View = CollectiblesLuckyPacksDialogView;
    view().bindEvent(View::CLOSE, bound<&View::close>(&view()));
    view().bindEvent(View::OPEN_ALL, bound<&Self::onOpenAll>(this));
    view().bindEvent(View::INTRO_COMPLETE, bound<&Self::onIntroComplete>(this));
    view().bindEvent(View::PACK_READY, bound<&Self::onPackReady>(this));
    view().bindEvent(LuckyPackView::CLICKED, bound<&Self::onPackTapped>(this));
    view().bindEvent(CollectiblesLuckyCardView::REVEAL_COMPLETE, bound<&Self::onCardRevealed>(this));
    view().bindEvent(UIViewEvents::DIALOG_CLOSED, bound(this, [this] { bus().tell(OpenCollectibles{}); }));

    view().setNumPacks(_stats->collectiblesProgress()->totalUnopenedLuckyPacks());
    if (!pickAwards()) {
        view().startIdle();
        return;
    }
    explainFirstPack();
    // The buttons stay off until the intro ends in startIdle; the intro itself waits for the front
    // pack to be initialized.
    view().block();
    const auto pack = makePack(_activeSlot);
    view().placePacks(pack, makePack(_onDeckSlot));
    pack->callWhenInitialized(bound<&View::startIntro>(&view()), bound<&Self::onPacksFailed>(this));
}

void CollectiblesLuckyPacksDialogMediator::onRemove() {
    // If the dialog goes while cards are still face down, what they owe is paid here, since their
    // pack is already recorded as opened. The queue is emptied before the loop, so nothing is
    // credited twice.
    for (const proto::Award& award : std::exchange(*_owed, {}))
        credit(award);
    bus().tell(XpEarned{});
    // LuckyPacksShown is told even if the dialog goes before its intro is complete; the flag keeps
    // it to one time.
    onIntroComplete();
}

/// There is one thing to do with the first pack.
void CollectiblesLuckyPacksDialogMediator::explainFirstPack() {
    constexpr const char* key = "collectibles_lucky_pack";
    if (_stats->firstTimeFlagModel()->hasSeenById(key))
        return;
    view().setCloseVisible(false);
    const std::uint32_t id = Shared<FirstTimeConfigModel>()->getConfigMapping(key);
    bus().tell(MarkTutorialSeen{id});
}

void CollectiblesLuckyPacksDialogMediator::onPacksFailed() {
    logWarn("The lucky packs of {} can't be shown", _activeSlot);
    view().placePacks(nullptr, nullptr);
    // explainFirstPack may have hidden this button, and without a pack it is the one that
    // startIdle enables.
    view().setCloseVisible(true);
    view().startIdle();
}

void CollectiblesLuckyPacksDialogMediator::onIntroComplete() {
    if (!std::exchange(_isIntroTold, true))
        bus().tell(LuckyPacksShown{});
}

// ---- Which pack comes next

std::vector<std::string> CollectiblesLuckyPacksDialogMediator::slotsWithPacks() const {
    std::vector<std::string> slots;
    for (const CollectibleSlotProgressModel& slot : _stats->collectiblesProgress()->getNextLuckyPackSlots())
        if (_rules->hasPacks(slot.slotId, _stats->xp()->level()))
            slots.push_back(slot.slotId);
        else
            logWarn("Nothing says what is in the lucky packs of {}", slot.slotId);
    return slots;
}

/// The one on deck moves up. It is followed by another one of the same machine, if there is one.
bool CollectiblesLuckyPacksDialogMediator::pickAwards() {
    const std::vector<std::string> slots = slotsWithPacks();
    if (slots.empty())
        return false;
    // The pack that the player saw on deck comes first if it can still be opened. At the start
    // _onDeckSlot is empty, and the first machine is taken.
    _activeSlot = findIn(slots, _onDeckSlot) ? _onDeckSlot : slots.front();
    const auto other = std::ranges::find_if(slots, [this](const std::string& slot) { return slot != _activeSlot; });
    // The active pack is still counted here, hence more than 1. If A has 2 packs and B has 1,
    // starting with A, the pairs are A and A, then A and B, then B and nothing.
    if (_stats->collectiblesProgress()->getCollectibleSlotProgress(_activeSlot).unopenedPacks > 1)
        _onDeckSlot = _activeSlot;
    else
        _onDeckSlot = other == slots.end() ? "" : *other;
    // The cards are settled now, before the pack is tapped; openPack shows and records them.
    _cards = _rules->getRandomPack(_activeSlot, _stats->xp()->level());
    return true;
}

CollectiblesLuckyPacksDialogView::Pack CollectiblesLuckyPacksDialogMediator::makePack(const std::string& slotId) const {
    return slotId.empty() ? nullptr : create<LuckyPackView>(_look->getSlotConfig(slotId));
}

// ---- A pack is opened

void CollectiblesLuckyPacksDialogMediator::onPackTapped() {
    // The mode outlasts this pack: onPackReady reads it to decide whether the next one waits for a
    // tap.
    _look->setRevealOneMode();
    openPack();
}

void CollectiblesLuckyPacksDialogMediator::onOpenAll() {
    _look->setRevealAllMode();
    openPack();
}

void CollectiblesLuckyPacksDialogMediator::openPack() {
    CollectiblesProgressModel& progress = *_stats->collectiblesProgress();
    if (progress.getCollectibleSlotProgress(_activeSlot).unopenedPacks == 0)
        return view().close();
    view().block();
    progress.addLuckyPacks(_activeSlot, -1);
    view().setNumPacks(progress.totalUnopenedLuckyPacks());
    view().addCards(_cards, _look->getSlotConfig(_activeSlot));
    // Nothing is credited yet: the awards wait in the order of the cards, which is the order in
    // which the view turns them.
    for (const proto::CollectiblesCardConfig& card : _cards)
        _owed->push_back(*card.award);
    _changes->record(generateOpenPackData(_activeSlot, _cards), SaveDeltaHelper::Payment::apart);
    view().startReveal();
}

// Experience is added without telling XpEarned; the callers do that once the queue is empty.
void CollectiblesLuckyPacksDialogMediator::credit(const proto::Award& award) {
    if (award.name == CommonIdentifiers::AWARD_COLLECTIBLE)
        _stats->collectiblesProgress()->updateCollectibleItem(award.value, 1);
    else if (award.name == CommonIdentifiers::AWARD_XP)
        _stats->xp()->setPoints(_stats->xp()->points() + amountOf(award));
    else
        _wallet->credit(award);
}

void CollectiblesLuckyPacksDialogMediator::onCardRevealed() {
    constexpr double betweenCards = 0.3, afterPack = 0.5, afterLastPack = 1.5;
    if (!_owed->empty()) {
        credit(_owed->front());
        _owed->pop_front();
    }
    // A new level is saved with the experience that is there, and so not before all of the pack's is.
    if (_owed->empty())
        bus().tell(XpEarned{});
    // The pauses between cards and packs are scaled by the speed factor, so 0.3 becomes 0.15 at a
    // factor of 0.5; the one before closing is not.
    if (view().hasNextCard())
        delayedCall(betweenCards * _look->speedFactor(),
                    bound<&CollectiblesLuckyPacksDialogView::revealNextCard>(&view()));
    else if (slotsWithPacks().empty())
        delayedCall(afterLastPack, bound<&CollectiblesLuckyPacksDialogView::close>(&view()));
    else
        delayedCall(afterPack * _look->speedFactor(), bound(this, [this] {
                        view().resetPack(bound<&CollectiblesLuckyPacksDialogMediator::rotate>(this));
                    }));
}

void CollectiblesLuckyPacksDialogMediator::rotate() {
    // pickAwards changes both slot ids, so it has to come before the views are made.
    if (pickAwards())
        view().rotatePacks(makePack(_activeSlot), makePack(_onDeckSlot));
    else
        view().close();
}

void CollectiblesLuckyPacksDialogMediator::onPackReady() {
    // In the mode for all, the next pack opens without a tap, which keeps the loop going.
    // Otherwise startIdle ends the block that openPack began.
    if (_look->revealMode() == CollectiblesUIConfigModel::RevealMode::REVEAL_ALL)
        openPack();
    else
        view().startIdle();
}

} // namespace brisnel
