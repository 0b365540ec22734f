/*
 * Shows a lucky pack and the cards that come out of it. Turning a card takes two steps: reveal()
 * squeezes the back to nothing while the card moves to its height, then showFront() unfolds the
 * front in the same spot and reports the end with REVEAL_COMPLETE. The front, the width and the
 * speed are set in reveal(), so showFront() and makeRoom() rely on it having run.
 */
#include "brisnel/collectibles/LuckyCardView.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "platform/tween/Tween.h"

namespace brisnel {

// ---- The pack

void LuckyPackView::enableButton() {
    // Without an input manager there is nothing to switch, and the call has no effect.
    if (!inputManager())
        return;
    inputManager()->enableInputHandler<IClickHandler>();
    inputManager()->setUseHandCursor(true);
}

void LuckyPackView::disableButton() {
    if (!inputManager())
        return;
    inputManager()->disableInputHandler<IClickHandler>();
    inputManager()->setUseHandCursor(false);
}

// ---- The front of a card

LuckyCardFrontView::LuckyCardFrontView(const proto::CollectiblesCardConfig& card)
    : _content(contentOf(*card.award)), _front(Shared<CollectiblesUIConfigModel>()->getCardFrontAsset(card.cardType)),
      _symbol(create<AssetReference>("collectibles", "_LuckyCards_" + _front, _content.pack)) {}

// An item's picture comes from the pack that the art configuration names for it, and has no
// description. Currencies share one pack and show their amount. Any other award gets the last,
// fixed content.
LuckyCardFrontView::Content LuckyCardFrontView::contentOf(const proto::Award& award) {
    using namespace CommonIdentifiers;
    if (award.name == AWARD_COLLECTIBLE)
        return {.pack = Shared<CollectiblesUIConfigModel>()->getItemAssetLibrary(award.value),
                .picture = "_Collectibles_" + award.value};
    if (award.name == AWARD_COINS || award.name == AWARD_DIAMONDS || award.name == AWARD_XP)
        return {"collectibles", "_Collectibles_c_currency_" + award.name, amountText(award)};
    return {"collectibles", "_Bitmaps_Btn_SlotDisabled", "NOTHING!"};
}

void LuckyCardFrontView::onInitialize() {
    // The description is finished text such as an amount, not a key to look up.
    _description->setTextLocalizationEnabled(false);
    _description->setText(_content.description);
    _picture->setAsset(_content.pack, _content.picture);
}

void LuckyCardFrontView::shine() {
    elementAsContainer()->playDisplayState("shine");
    // The front's asset name is part of the event, so different fronts can sound different.
    triggerNodeEvent("collectibles_card_" + _front, "collectibles");
}

// ---- The card

CollectiblesLuckyCardView::CollectiblesLuckyCardView(proto::CollectiblesCardConfig card,
                                                     const proto::CollectiblesSlotUIConfig& art)
    : Described(nullptr, "LuckyPack"), _card(std::move(card)),
      _back(create<MadeOfSymbol<View>>(*art.assetPack, *art.backAsset, *art.backAsset)) {}

void CollectiblesLuckyCardView::onInitialize() {
    constexpr double scale = 1.5;
    // Kept because showFront() overwrites the anchor's scale and then needs this one as its
    // target.
    _frontScale = _anchorFront->element()->scaleY();
    _anchorFront->hide();
    _anchorBack->setView(_back);
    element()->setScale(scale);
}

void CollectiblesLuckyCardView::reveal(int index, double targetY) {
    constexpr double flipSeconds = 0.2;
    constexpr double stretch = 1.2;
    _isRevealed = true;
    _front = create<LuckyCardFrontView>(_card);
    _anchorFront->setView(_front);
    // Measured before the tween below squeezes the back to a width of 0.
    _width = _anchorBack->element()->width();
    // Taken once, so a change of mode during the flip doesn't alter this card's timing.
    _speedFactor = _look->speedFactor();
    triggerNodeEvent(_speedFactor == CollectiblesUIConfigModel::NORMAL_SPEED ? "collectibles_card_deal_2"
                                                                             : "collectibles_card_deal_1",
                     "collectibles");
    // Moving and squeezing take equally long: 0.2 seconds at normal speed, 0.1 at a factor of 0.5.
    Tween::to(element(), flipSeconds * _speedFactor, {{"y", targetY}}, {.ease = ease::sineInOut});
    Tween::to(_anchorBack->element(), flipSeconds * _speedFactor,
              {{"scaleX", 0}, {"scaleY", stretch * _anchorBack->element()->scaleY()}},
              {.ease = ease::sineIn, .onComplete = bound(this, [this, index] { showFront(index); })});
}

/// It unfolds from where the back has vanished, and slides to its place in the row.
void CollectiblesLuckyCardView::showFront(int index) {
    constexpr double unfoldSeconds = 0.15;
    constexpr double rowStart = 4.5, rowStep = 0.4;
    const IDisplayElement& back = *_anchorBack->element();
    IDisplayElement& front = *_anchorFront->element();
    // The front starts as the back ended, with no width and 1.2 times its height, so the change
    // isn't seen.
    front.setScaleX(back.scaleX());
    front.setScaleY(back.scaleY());
    front.setX(back.x());
    front.setY(back.y());
    _anchorBack->hide();
    _anchorFront->show();
    _front->shine();
    // Later cards slide less far: 4.5 widths for index 0, 4.1 for index 1, 3.7 for index 2, each
    // added to the card's own x.
    Tween::to(_anchorFront->element(), unfoldSeconds * _speedFactor,
              {{"x", element()->x() + (rowStart - rowStep * index) * _width},
               {"scaleX", _frontScale},
               {"scaleY", _frontScale}},
              {.ease = ease::sineOut, .onComplete = bound(this, [this] { triggerEvent(REVEAL_COMPLETE); })});
}

// Needs the width from reveal(); before that it is 0, and the card would stay where it is.
void CollectiblesLuckyCardView::makeRoom() {
    constexpr double seconds = 0.125;
    constexpr double share = 0.9;
    Tween::to(element(), seconds * _speedFactor, {{"x", element()->x() + share * _width}}, {.ease = ease::sineOut});
}

} // namespace brisnel
