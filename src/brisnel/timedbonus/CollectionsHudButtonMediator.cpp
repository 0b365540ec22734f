#include "brisnel/timedbonus/CollectionsHudButtonMediator.h"

#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/PushEvents.h"
#include "brisnel/common/events/RideEvents.h"
#include "brisnel/common/events/TimedBonusEvents.h"
#include "brisnel/common/events/TopHUDEvents.h"
#include "platform/runtime/Clock.h"

namespace brisnel {
namespace {

constexpr double msPerMinute = 60'000;

} // namespace

void CollectionsHudButtonMediator::onRegister() {
    _configurations->getConfig<proto::CollectionsConfig>(
        std::string(CollectionsModel::SUITE) + "_collections",
        Callback<void(std::shared_ptr<const proto::CollectionsConfig>)>(
            bound<&CollectionsHudButtonMediator::onConfigured>(this)));
}

/// Until then, the button has nothing to say and can't be pressed.
void CollectionsHudButtonMediator::onConfigured(std::shared_ptr<const proto::CollectionsConfig> config) {
    if (!config->minorConfig.has())
        return;
    _bonus->config = std::move(config);
    _bonus->catalogue = _catalogue->config();
    view().bindEvent(CollectionsHudButtonView::MINOR_TIMER_COMPLETE, bound<&CollectionsHudButtonMediator::onDue>(this));
    view().bindEvent(CollectionsHudButtonView::COLLECT_BUTTON_PRESS,
                     bound<&CollectionsHudButtonMediator::onCollect>(this));
    view().bindEvent(CollectionsHudButtonView::TIMER_BUTTON_PRESS,
                     bound<&CollectionsHudButtonMediator::offerToHurry>(this));
    bus().on<HurryMinorBonus>(bound<&CollectionsHudButtonMediator::onHurry>(this));
    bus().on<TakeMinorBonus>(bound<&CollectionsHudButtonMediator::onCollect>(this));
    bus().on<TimedBonusShortened>(bound<&CollectionsHudButtonMediator::onShortened>(this));
    bus().on<PlayerLoaded>(bound<&CollectionsHudButtonMediator::countAnew>(this));
    countAnew();
}

void CollectionsHudButtonMediator::countAnew() {
    updateTimerSettings();
    view().setTimerState();
    _bonus->isDue = false;
}

void CollectionsHudButtonMediator::updateTimerSettings() {
    view().initializeTimerSettings(lastCollectTime(), harvestMinutes());
}

void CollectionsHudButtonMediator::onDue() {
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
    if (Clock::current().sinceStart() - _collectedAt > doubleTapLock)
        bus().tell(OpenHurryUpDialog{});
}

void CollectionsHudButtonMediator::onCollect() {
    _collectedAt = Clock::current().sinceStart();
    bus().tell(CoinsCollected{view().gift()});
    view().playFloatingTextAnim(_bonus->queryMinorBonus(_stats->xp()->level()));
    bus().tell(CollectTimedBonus{});
    view().playCollectSound();
    countAnew();
    bus().tell(SendPushMessage{.templateName = "collectCollectible", .delayMs = harvestMinutes() * msPerMinute});
    bus().tell(TriggerRide{TriggerRide::COLLECTION});
}

/// Nobody pays for what is there already.
void CollectionsHudButtonMediator::onHurry() {
    if (view().calculateTimeLeft() == 0)
        return;
    bus().tell(CollectTimedBonus{.isHurried = true});
    updateTimerSettings();
    showDue();
    view().playCollectSound();
}

/// A wait that is nearly over already stays as it is.
void CollectionsHudButtonMediator::onShortened() {
    if (view().calculateTimeLeft() > harvestMinutes() * msPerMinute)
        updateTimerSettings();
}

double CollectionsHudButtonMediator::lastCollectTime() const {
    const auto suite = _stats->getSuiteProgress(CollectionsModel::SUITE);
    const double time = suite ? suite->minorTimeStamp : SuiteProgressModel::neverCollected;
    // The server doesn't know a new player's suite yet. Its bonus is due.
    return _stats->isInitialized() && std::isnan(time) ? 0 : time;
}

/// A wait that was once shortened stays so, also when the game starts anew after that time.
double CollectionsHudButtonMediator::harvestMinutes() const {
    if (_stats->bonusCollectionFrequency > 0 && _stats->bonusCollectionEndTime > lastCollectTime())
        return _stats->bonusCollectionFrequency;
    return _bonus->minor().harvestDuration;
}

} // namespace brisnel
