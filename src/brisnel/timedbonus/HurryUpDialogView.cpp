#include "brisnel/timedbonus/HurryUpDialogView.h"

#include "brisnel/common/events/StoreEvents.h"
#include "brisnel/common/events/TimedBonusEvents.h"
#include "sorbel/core/TextLocalizer.h"

using platform::bound;
using platform::record;

namespace brisnel {

void HurryUpDialogView::onInitialize() {
    _btnAccept->setClickEvent(ACCEPT_BUTTON_HIT);
    _btnClose->setClickEvent(DECLINE_BUTTON_HIT);
    _animClock->playDisplayState("run", {}, sorbel::endless);
}

void HurryUpDialogView::setHurryUpCost(double cost) {
    _btnAccept->label()->textElement().setTextWithParameters("hurry_up_btn_ok", record({{"cost", cost}}));
}

void HurryUpDialogView::setAwardAmt(double coins) {
    _award->setTextParameters(record({{"award", sorbel::TextLocalizer::current()->getTextForNumber(coins)}}));
}

void HurryUpMediator::onRegister() {
    const auto close = bound<&HurryUpDialogView::close>(&view());
    view().bindEvent(HurryUpDialogView::ACCEPT_BUTTON_HIT, bound<&HurryUpMediator::onAccept>(this));
    view().bindEvent(HurryUpDialogView::DECLINE_BUTTON_HIT, close);
    bus().on<CloseHurryUpDialog>(close);

    constexpr double hundredths = 100;
    view().setHurryUpCost(price());
    view().setAwardAmt(std::trunc(_bonus->queryMinorBonus(_stats->xp()->level()) / hundredths));
}

void HurryUpMediator::onAccept() {
    if (_wallet->diamonds() < price()) {
        bus().tell(ShowStore{.tab = ShowStore::DIAMONDS, .isShort = true});
        return;
    }
    view().close();
    bus().tell(HurryMinorBonus{});
}

} // namespace brisnel
