/*
 * Shows what the bonus pays and costs, and passes the player's answer on. The mediator works out
 * both anew when the dialog opens, when the level rises and when a short offer comes due. It takes
 * no diamonds itself: accepting sends events to the button's mediator, which has the bonus paid
 * for and collected.
 */
#include "brisnel/timedbonus/HurryUpDialogView.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/events/StoreEvents.h"
#include "sorbel/core/TextLocalizer.h"

namespace brisnel {

void HurryUpDialogView::onInitialize() {
    _btnAccept->setClickEvent(ACCEPT_BUTTON_HIT);
    _btnClose->setClickEvent(DECLINE_BUTTON_HIT);
    _animClock->playDisplayState("run", {}, endless);
    if (isShort)
        _title->setText("hurry_up_short");
}

void HurryUpDialogView::setHurryUpCost(double cost) {
    _btnAccept->label()->textElement().setTextWithParameters(cost > 0 ? "hurry_up_btn_ok" : "hurry_up_btn_take",
                                                             record({{"cost", cost}}));
    if (cost == 0)
        _btnAccept->elementAsContainer()->playDisplayState("free");
}

void HurryUpDialogView::setAwardAmt(double coins) {
    _award->setTextParameters(record({{"award", TextLocalizer::current()->getTextForNumber(coins)}}));
}

void HurryUpMediator::onRegister() {
    view().bindEvent(HurryUpDialogView::ACCEPT_BUTTON_HIT, bound<&HurryUpMediator::onAccept>(this));
    view().bindEvent(HurryUpDialogView::DECLINE_BUTTON_HIT, bound<&HurryUpMediator::onDecline>(this));
    bus().on<CloseHurryUpDialog>(bound<&HurryUpMediator::onDue>(this));
    bus().on<LeveledUp>(bound<&HurryUpMediator::showOffer>(this));
    showOffer();
}

void HurryUpMediator::showOffer() {
    view().setHurryUpCost(price());
    // The bonus is in hundredths, and fractions are cut off: 12,345 shows as 123, not more than is
    // paid.
    view().setAwardAmt(std::trunc(_bonus->queryMinorBonus(_stats->xp()->level()) / proto::coin));
}

void HurryUpMediator::onAccept() {
    if (!_wallet->ensure(CommonIdentifiers::AWARD_DIAMONDS, price()))
        return;
    view().close();
    // Hurrying comes first, as it pays and makes the bonus due; taking then collects it and starts
    // the next wait. A bonus that is due already is only taken.
    if (!_bonus->isDue)
        bus().tell(HurryMinorBonus{});
    bus().tell(TakeMinorBonus{});
}

/// Who needs coins can still have them here.
void HurryUpMediator::onDue() {
    if (view().isShort)
        showOffer();
    else
        view().close();
}

void HurryUpMediator::onDecline() {
    view().close();
    if (view().isShort)
        bus().tell(ShowStore{.tab = ShowStore::COINS, .isShort = true});
}

} // namespace brisnel
