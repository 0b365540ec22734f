/*
 * Shows the wait for the timed bonus and acts on what the player does with it. The view holds the
 * start and length of the wait and compares them with the server's clock while it counts down;
 * when nothing is left, it raises an event and the mediator puts it into the collect state.
 * Collecting and hurrying go out as CollectTimedBonus, whose command writes a new time into the
 * stats. The mediator reads that time straight afterwards, so the command has to be done when the
 * bus call returns.
 */
#include "brisnel/timedbonus/CollectionsHudButtonView.h"

#include "brisnel/common/CoinNumberConverterFormatter.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/NumberUtils.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/PushEvents.h"
#include "brisnel/common/events/RideEvents.h"
#include "brisnel/common/events/TimedBonusEvents.h"
#include "brisnel/common/events/TopHUDEvents.h"
#include "platform/runtime/Clock.h"
#include "sorbel/core/ServerTime.h"

namespace brisnel {
namespace {

constexpr double msPerMinute = 60'000;

} // namespace

void CollectionsHudButtonView::onInitialize() {
    _collectionsButtonCollect->setClickEvent(TIMER_BUTTON_PRESS);
    _collectionsButtonGo->setClickEvent(COLLECT_BUTTON_PRESS);
    // The amount is set as finished text, not as a key to look up.
    _txtCoinAmt->setTextLocalizationEnabled(false);
    _holds->changed.add(bound<&CollectionsHudButtonView::showButtons>(this));
    showButtons();
    addTickHandler(_refresh);
    _refresh.start();
}

// Draws nothing itself; the new values show at the next tick or change of state.
void CollectionsHudButtonView::initializeTimerSettings(double lastCollectTime, double minutes) {
    _lastCollectTime = lastCollectTime;
    _duration = minutes * msPerMinute;
}

double CollectionsHudButtonView::calculateTimeLeft() const {
    // Without this, a start ahead of the server's clock would hold the countdown at its full
    // length until the clock caught up.
    if (ServerTime::instance().isFuture(_lastCollectTime))
        return 0;
    const double elapsed = ServerTime::instance().time() - _lastCollectTime;
    // Of 240 minutes, 14,400,000 ms, an elapsed 14,000,000 leaves 400,000, and anything beyond the
    // full wait gives exactly 0, which the callers compare with. A start that isn't a number
    // leaves the whole wait.
    return std::isnan(elapsed) ? _duration : std::clamp(_duration - elapsed, 0.0, _duration);
}

void CollectionsHudButtonView::refresh() {
    // The ticks go on in the other states, but must not raise the event again for a bonus that is
    // already shown as due.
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
    // 3,723,000 ms gives 1 hour, "02" and "03"; the hours aren't padded.
    const TimeSpan left = getHoursMinutesSecondsFromMilliseconds(ms);
    _collectionsButtonCollect->label()->textElement().setTextWithParameters(
        "btn_minor_timer", record({{"hours", left.hours},
                                   {"minutes", toDoubleDigitsString(left.minutes)},
                                   {"seconds", toDoubleDigitsString(left.seconds)}}));
}

// The state is set first, since both calls read it. Refreshing at once saves waiting for a tick,
// and can raise MINOR_TIMER_COMPLETE right here.
void CollectionsHudButtonView::enter(State state) {
    _state = state;
    showButtons();
    refresh();
}

/// Light is only for what can be had now.
void CollectionsHudButtonView::showButtons() {
    const bool isDue = _state == State::collect;
    // A hold on this view's name disables both buttons and puts out the light, but the countdown
    // goes on.
    const bool isEnabled = _state != State::unset && _holds->isFree(name());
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

// ---- What it counts down

void CollectionsHudButtonMediator::onRegister() {
    _configurations->getConfig<proto::CollectionsConfig>(std::string(CollectionsModel::SUITE) + "_collections",
                                                         bound<&CollectionsHudButtonMediator::onConfigured>(this));
}

/// Until then, the button has nothing to say and can't be pressed.
void CollectionsHudButtonMediator::onConfigured(std::shared_ptr<const proto::CollectionsConfig> config) {
    // Without it nothing is bound, and the view stays unset with both buttons disabled.
    if (!config->minorConfig.has())
        return;
    _bonus->config = std::move(config);
    _bonus->catalogue = _catalogue->config();
    using Self = CollectionsHudButtonMediator;
    view().bindEvent(CollectionsHudButtonView::MINOR_TIMER_COMPLETE, bound<&Self::onDue>(this));
    view().bindEvent(CollectionsHudButtonView::COLLECT_BUTTON_PRESS, bound<&Self::onCollect>(this));
    view().bindEvent(CollectionsHudButtonView::TIMER_BUTTON_PRESS, bound<&Self::offerToHurry>(this));
    bus().on<HurryMinorBonus>(bound<&Self::onHurry>(this));
    bus().on<TakeMinorBonus>(bound<&Self::onCollect>(this));
    bus().on<TimedBonusShortened>(bound<&Self::onShortened>(this));
    bus().on<PlayerLoaded>(bound<&Self::countAnew>(this));
    // Comes after the binding, because a bonus that is due already raises its event during this
    // call.
    countAnew();
}

void CollectionsHudButtonMediator::countAnew() {
    updateTimerSettings();
    // Cleared before the view starts: with no time left, setTimerState leads to onDue, and
    // clearing afterwards would undo what that has set.
    _bonus->isDue = false;
    view().setTimerState();
}

void CollectionsHudButtonMediator::updateTimerSettings() {
    view().initializeTimerSettings(lastCollectTime(), harvestMinutes());
}

void CollectionsHudButtonMediator::onDue() {
    // Has to come before the dialog is told, as a short one stays open and reads its price again,
    // which is 0 only once isDue is set.
    showDue();
    bus().tell(CloseHurryUpDialog{});
}

void CollectionsHudButtonMediator::showDue() {
    view().setCollectState();
    _bonus->isDue = true;
}

/// The countdown appears where the player has just collected, and a second tap isn't meant for it.
void CollectionsHudButtonMediator::offerToHurry() {
    constexpr double doubleTapLock = 1000;
    // At a difference of exactly 1000 the tap is still ignored.
    if (Clock::current().sinceStart() - _collectedAt > doubleTapLock)
        bus().tell(OpenHurryUpDialog{});
}

void CollectionsHudButtonMediator::onCollect() {
    _collectedAt = Clock::current().sinceStart();
    bus().tell(WinningsCollected{CommonIdentifiers::AWARD_COINS, view().gift()});
    view().playFloatingTextAnim(_bonus->queryMinorBonus(_stats->xp()->level()));
    bus().tell(CollectTimedBonus{});
    view().playCollectSound();
    // Must follow CollectTimedBonus. Before it, the stats still hold the old time, and the bonus
    // would show as due again.
    countAnew();
    // Asked after collecting, so that the delay is the length of the new wait: 240 minutes give
    // 14,400,000 ms.
    bus().tell(SendPushMessage{.templateName = "collectCollectible", .delayMs = harvestMinutes() * msPerMinute});
    bus().tell(TriggerRide{TriggerRide::COLLECTION});
}

/// Nobody pays for what is there already.
void CollectionsHudButtonMediator::onHurry() {
    if (view().calculateTimeLeft() == 0)
        return;
    bus().tell(CollectTimedBonus{.isHurried = true});
    // The command has set the last collect time to 0, so the view has to take that over before it
    // shows the bonus as due.
    updateTimerSettings();
    showDue();
}

/// A wait that is nearly over already stays as it is.
void CollectionsHudButtonMediator::onShortened() {
    // If 60 of 240 minutes are gone, 180 are left. A new wait of 120 is shorter, so it is counted
    // from the last collection and leaves 60. With only 90 left, nothing changes.
    if (view().calculateTimeLeft() > harvestMinutes() * msPerMinute)
        updateTimerSettings();
}

double CollectionsHudButtonMediator::lastCollectTime() const {
    const auto suite = _stats->getSuiteProgress(CollectionsModel::SUITE);
    // Before the stats are initialized, a time that isn't a number is passed on as it is, and the
    // view stands still.
    const double time = suite ? suite->minorTimeStamp : SuiteProgressModel::neverCollected;
    // The server doesn't know a new player's suite yet. Its bonus is due.
    return _stats->isInitialized() && std::isnan(time) ? 0 : time;
}

/// A wait that was once shortened stays so, also when the game starts anew after that time.
double CollectionsHudButtonMediator::harvestMinutes() const {
    // The end time is compared with the start of the wait, not with the present.
    if (_stats->bonusCollectionFrequency > 0 && _stats->bonusCollectionEndTime > lastCollectTime())
        return _stats->bonusCollectionFrequency;
    return _bonus->minor().harvestDuration;
}

} // namespace brisnel
