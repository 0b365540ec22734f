/*
 * Counts down to the end of a sale: a timer reads that end from the catalogue on each tick, so the
 * badge appears and vanishes with the sale and the timer never has to be restarted.
 */
#include "brisnel/store/hud/StoreHUD.h"

#include "brisnel/common/NumberUtils.h"
#include "sorbel/core/ServerTime.h"

namespace brisnel {

void SaleBadgeView::onInitialize() {
    addTickHandler(_second);
    _second.start();
    update();
}

void SaleBadgeView::update() {
    // Not kept: the service knows the view tree, which the badge is a part of.
    const Shared<MTXService> store;
    const double now = ServerTime::instance().time();
    const std::optional<double> saleEnd = store->catalog().findSaleEnd(now, _isForDiamonds);
    element()->setVisible(saleEnd.has_value());
    if (!saleEnd)
        return;
    // With 3,725,000 ms left, the label gets 1, 02 and 05.
    const NumberUtils::TimeSpan left = NumberUtils::getHoursMinutesSecondsFromMilliseconds(*saleEnd - now);
    _label->setTextWithParameters("hud_sale", record({{"hours", std::to_string(left.hours)},
                                                      {"minutes", NumberUtils::toDoubleDigitsString(left.minutes)},
                                                      {"seconds", NumberUtils::toDoubleDigitsString(left.seconds)}}));
}

} // namespace brisnel
