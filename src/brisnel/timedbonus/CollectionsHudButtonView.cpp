#include "brisnel/timedbonus/CollectionsHudButtonView.h"

#include "brisnel/common/CoinNumberConverterFormatter.h"
#include "brisnel/common/NumberUtils.h"
#include "sorbel/core/ServerTime.h"

namespace brisnel {

void CollectionsHudButtonView::onInitialize() {
    _collectionsButtonCollect->setClickEvent(TIMER_BUTTON_PRESS);
    _collectionsButtonGo->setClickEvent(COLLECT_BUTTON_PRESS);
    _txtCoinAmt->setTextLocalizationEnabled(false);
    _holds->changed.add(bound(this, [this] { showButtons(_holds->isFree(name())); }));
    showButtons(false);
    addTickHandler(_refresh);
    _refresh.start();
}

void CollectionsHudButtonView::initializeTimerSettings(double lastCollectTime, double minutes) {
    constexpr double msPerMinute = 60'000;
    _lastCollectTime = lastCollectTime;
    _duration = minutes * msPerMinute;
}

double CollectionsHudButtonView::calculateTimeLeft() const {
    const double elapsed = ServerTime::instance().time() - _lastCollectTime;
    return std::isnan(elapsed) ? _duration : std::clamp(_duration - elapsed, 0.0, _duration);
}

void CollectionsHudButtonView::refresh() {
    if (_state != State::timer)
        return;
    const double left = calculateTimeLeft();
    if (left == 0)
        triggerEvent(MINOR_TIMER_COMPLETE);
    else
        showTimeLeft(left);
}

void CollectionsHudButtonView::showTimeLeft(double ms) {
    using namespace NumberUtils;
    const TimeSpan left = getHoursMinutesSecondsFromMilliseconds(ms);
    _collectionsButtonCollect->label()->textElement().setTextWithParameters(
        "btn_minor_timer", record({{"hours", left.hours},
                                   {"minutes", toDoubleDigitsString(left.minutes)},
                                   {"seconds", toDoubleDigitsString(left.seconds)}}));
}

void CollectionsHudButtonView::enter(State state) {
    _state = state;
    showButtons(true);
}

/// Light is only for what can be had now.
void CollectionsHudButtonView::showButtons(bool isEnabled) {
    const bool isDue = _state == State::collect;
    _collectionsButtonCollect->element()->setVisible(!isDue);
    _collectionsButtonGo->element()->setVisible(isDue);
    _collectionsButtonCollect->setEnabled(isEnabled);
    _collectionsButtonGo->setEnabled(isEnabled);
    const bool shines = isDue && isEnabled;
    for (const auto& effect : {_collectVFX, _collectLightsVFX}) {
        effect->setVisible(shines);
        if (shines)
            effect->playDisplayState("intro", {}, endless);
        else
            effect->stopCurrentDisplayState();
    }
}

void CollectionsHudButtonView::playFloatingTextAnim(double amount) {
    _txtCoinAmt->setText("+" + CoinNumberConverterFormatter().format(amount));
    _componentCoinFloat->playDisplayState("anim");
}

} // namespace brisnel
