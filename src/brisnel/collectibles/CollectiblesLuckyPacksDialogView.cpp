/*
 * Shows the table on which packs are opened, and leaves the decisions to whoever listens to its
 * events. A pack goes through block, addCards and startReveal, after which dealCards turns the
 * first card; revealNextCard is then called for each further one. resetPack clears the cards
 * before rotatePacks puts the next packs in place. The buttons are off from block until startIdle.
 */
#include "brisnel/collectibles/CollectiblesLuckyPacksDialogView.h"

#include "sorbel/display/view/ScreenUtils.h"

namespace brisnel {

void CollectiblesLuckyPacksDialogView::describe(Description<CollectiblesLuckyPacksDialogView>& dialog) {
    using Self = CollectiblesLuckyPacksDialogView;
    dialog.asset("element", {"collectibles", "PositionLuckyPacks"})
        .assets<&Self::_btnClose, &Self::_btnOpenAll, &Self::_txtInstructions, &Self::_animLuckyPack, &Self::_anchor1,
                &Self::_anchor2>();
}

void CollectiblesLuckyPacksDialogView::onInitialize() {
    _btnClose->setClickEvent(CLOSE);
    _btnOpenAll->setClickEvent(OPEN_ALL);
    // Stays off until startIdle finds a pack to open.
    _btnOpenAll->setEnabled(false);
    addChildView(_blocker);
    _blocker->hide();
}

void CollectiblesLuckyPacksDialogView::onPlacedInFront() {
    Described::onPlacedInFront();
    playAudio("collectibles_screen_init");
}

void CollectiblesLuckyPacksDialogView::setNumPacks(std::uint32_t count) {
    _txtInstructions->setTextParameters(record({{"num_packs", count}}));
    _btnOpenAll->element()->setVisible(count > 1);
}

void CollectiblesLuckyPacksDialogView::play(const char* state, IDisplayElementContainer::StateCallback onComplete) {
    // The factor is inverted here, whereas the mediator multiplies its delays by it: a factor of
    // 0.5 passes 2.
    _animLuckyPack->playDisplayState(state, std::move(onComplete), 1, 1 / _look->speedFactor());
}

// ---- The packs

void CollectiblesLuckyPacksDialogView::placePacks(Pack active, Pack onDeck) {
    _activePack = std::move(active);
    _anchor1->setView(_activePack);
    _anchor2->setView(std::move(onDeck));
}

void CollectiblesLuckyPacksDialogView::startIntro() {
    _blocker->hide();
    // The pack's callback can come after the dialog has been closed, and then no intro is played.
    if (!isClosed())
        play("intro", bound<&CollectiblesLuckyPacksDialogView::startIdle>(this));
}

void CollectiblesLuckyPacksDialogView::startIdle() {
    _blocker->hide();
    _btnClose->setEnabled(true);
    // Without a pack, the close button alone is enabled.
    if (_activePack) {
        _activePack->enableButton();
        _btnOpenAll->setEnabled(true);
    }
    play("idle");
}

void CollectiblesLuckyPacksDialogView::block() {
    _blocker->show();
    _btnClose->setEnabled(false);
    _btnOpenAll->setEnabled(false);
    if (_activePack)
        _activePack->disableButton();
}

void CollectiblesLuckyPacksDialogView::rotatePacks(Pack active, Pack onDeck) {
    placePacks(std::move(active), std::move(onDeck));
    play("rotation", bound(this, [this] { triggerEvent(PACK_READY); }));
}

// ---- The cards

void CollectiblesLuckyPacksDialogView::addCards(const std::vector<proto::CollectiblesCardConfig>& cards,
                                                const proto::CollectiblesSlotUIConfig& art) {
    // The cards become children of the dialog, not of the anchor, so the anchor's origin is
    // converted into the dialog's coordinates by way of the global ones.
    const Point place =
        ScreenUtils::globalToLocalCoords(ScreenUtils::localToGlobalCoords({}, *_anchor1->element()), *element());
    for (const proto::CollectiblesCardConfig& card : cards) {
        const auto& view = _cards.emplace_back(create<CollectiblesLuckyCardView>(card, art));
        addChildView(view, 0);
        elementAsContainer()->addChildAt(*view->element(), elementAsContainer()->getChildIndex(*_animLuckyPack));
        view->element()->setX(place.x);
        view->element()->setY(place.y);
        // They stay hidden while the pack is torn, until dealCards.
        view->element()->setVisible(false);
    }
}

void CollectiblesLuckyPacksDialogView::startReveal() {
    playAudio("collectibles_pack_open");
    // There must be an active pack, and addCards must have run, as dealCards goes straight on to
    // the first card.
    _activePack->tear(1 / _look->speedFactor());
    play("reveal", bound<&CollectiblesLuckyPacksDialogView::dealCards>(this));
}

void CollectiblesLuckyPacksDialogView::dealCards() {
    play("opened");
    for (const auto& card : _cards)
        card->show();
    revealNextCard();
}

bool CollectiblesLuckyPacksDialogView::hasNextCard() const {
    // Cards turn from first to last, so the last one tells about all.
    return !_cards.empty() && !_cards.back()->isRevealed();
}

void CollectiblesLuckyPacksDialogView::revealNextCard() {
    constexpr double rowY = -22;
    int index = 0;
    // Call this when hasNextCard() is true, as the search relies on finding a card that isn't
    // turned. With three cards and one turned, card 0 makes room and card 1 is revealed with index
    // 1; the next call moves cards 0 and 1.
    for (; _cards[index]->isRevealed(); ++index)
        _cards[index]->makeRoom();
    elementAsContainer()->addChild(*_cards[index]->element());
    _cards[index]->reveal(index, rowY);
}

void CollectiblesLuckyPacksDialogView::resetPack(Callback<void()> onComplete) {
    // The list is emptied first, so that the next pack's cards begin at index 0 again.
    for (const auto& card : std::exchange(_cards, {}))
        card->dispose();
    play("reset", std::move(onComplete));
}

} // namespace brisnel
