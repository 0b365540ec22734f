/*
 * Offers a retry with its price and reports the player's choice on the bus. The view keeps its own
 * copy of the offer, which gives it the layout, the text and the icon, and from which the mediator
 * reads the price. Accepting checks the wallet, pays if there is a cost, reports and closes;
 * declining just reports and closes.
 */
#include "brisnel/screens/upsell/BonusUpsellView.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/ValueVerifiers.h"
#include "brisnel/slots/bonus/BonusChanges.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

using namespace CommonIdentifiers;

// The symbol is made from the library in _offer, so _offer must stay declared before _symbol.
BonusUpsellView::BonusUpsellView(const OfferBonusRetry& request)
    : Described(nullptr, "BonusUpsellView"), _offer(request),
      _symbol(create<AssetReference>(_offer.library, "ScreenBonusRainingMoneyUpsell")) {
    Shared<ScreenNavigationContext>()->signalScreenLeft.add(bound<&BonusUpsellView::close>(this));
}

void BonusUpsellView::onInitialize() {
    _btnAccept->setClickEvent(ACCEPT_BUTTON_HIT);
    _btnDecline->setClickEvent(DECLINE_BUTTON_HIT);
    if (_offer.cost == 0) {
        _amount->setText("rainingMoney_retryPaid");
        return;
    }
    // The amount is finished text, not a key, unlike the text of an offer without a cost above.
    _amount->setTextLocalizationEnabled(false);
    _amount->setText(amountText(toAward(_offer.currency, _offer.cost)));
    _anchorAmount->setFit({.alignment = {-0.5, -0.5}});
    if (_offer.currency == AWARD_DIAMONDS)
        _anchorAmount->setAsset(_symbol->library, "_Components_componentDiamond");
    if (_offer.currency == AWARD_COINS)
        _anchorAmount->setAsset(_symbol->library, "_Components_componentCoin");
}

void BonusUpsellMediator::onRegister() {
    view().bindEvent(BonusUpsellView::ACCEPT_BUTTON_HIT, bound<&BonusUpsellMediator::onAccept>(this));
    view().bindEvent(BonusUpsellView::DECLINE_BUTTON_HIT, bound<&BonusUpsellMediator::onDecline>(this));
}

void BonusUpsellMediator::onAccept() {
    const OfferBonusRetry& offer = view().offer();
    const bool isMoney = offer.currency == AWARD_DIAMONDS || offer.currency == AWARD_COINS;
    // When the wallet can't ensure the cost, nothing is sent and the dialog stays open, so the
    // player can accept later.
    if (!isMoney || !_wallet->ensure(offer.currency, offer.cost))
        return;
    // The payment is sent before the acceptance. A retry without a cost sends the acceptance
    // alone.
    if (offer.cost > 0)
        pay();
    bus().tell(BonusRetryAccepted());
    view().close();
}

void BonusUpsellMediator::pay() {
    constexpr int errorId = 2;
    const OfferBonusRetry& offer = view().offer();
    // What the player pays is a negative change: a cost of 50 is passed on as -50, and the
    // verifier's result goes into the event.
    const double cost =
        CurrencyVerifier::validateCurrencyDelta(-offer.cost, CurrencyVerifier::Delta::pickerAward, errorId);
    bus().tell(BonusRetry{{.modeId = offer.bonusModeId,
                           .pickerLevel = offer.pickerLevel,
                           .retryAccepted = true,
                           .cost = {toAward(offer.currency, cost)}}});
}

void BonusUpsellMediator::onDecline() {
    bus().tell(BonusRetryDeclined());
    view().close();
}

} // namespace brisnel
