/*
 * Keeps the collectibles button in step with the player's unopened packs and opens the right
 * dialog on a click. The mediator listens to the progress, to loads of the player's data and to
 * tutorial outcomes, and the view only shows what it is told.
 */
#include "brisnel/collectibles/CollectiblesButtonView.h"

#include "brisnel/common/events/CollectiblesEvents.h"

namespace brisnel {
namespace {

constexpr const char* firstTimeKey = "collectibles";

} // namespace

void CollectiblesButtonView::onInitialize() {
    // The mediator binds to this same event, which is how a click gets to openDialog().
    setClickEvent(HIT);
    stopAttract();
}

void CollectiblesButtonView::setLuckyPackCount(std::uint32_t count) {
    _txtLuckyPacks->setText(std::to_string(count));
    _packCount->setVisible(count > 0);
}

void CollectiblesButtonView::playAttract() {
    _collectiblesAttract->setVisible(true);
    _collectiblesAttract->playDisplayState("idle", {}, endless);
}

void CollectiblesButtonView::stopAttract() {
    _collectiblesAttract->stopCurrentDisplayState();
    _collectiblesAttract->setVisible(false);
}

void CollectiblesButtonMediator::onRegister() {
    _stats->collectiblesProgress()->totalLuckyPacksUpdated.add(bound<&CollectiblesButtonMediator::showPacks>(this));
    _stats->onEachLoad(bound<&CollectiblesButtonMediator::showPacks>(this));
    // The subscriptions above report later changes only, so the present count is shown here.
    showPacks();
    view().bindEvent(CollectiblesButtonView::HIT, bound<&CollectiblesButtonMediator::openDialog>(this));
    bus().on(bound<&CollectiblesButtonMediator::onFirstTimeEvent>(this));
}

/// The button comes with the first pack.
void CollectiblesButtonMediator::showPacks() {
    const std::uint32_t packs = _stats->collectiblesProgress()->totalUnopenedLuckyPacks();
    view().setLuckyPackCount(packs);
    // With no pack and the tutorial unseen the button is hidden. One pack shows it, and once the
    // tutorial is seen it stays even at zero. With the feature switched off it is hidden in any
    // case.
    view().element()->setVisible(_switches->collectiblesEnabled &&
                                 (packs > 0 || _stats->firstTimeFlagModel()->hasSeenById(firstTimeKey)));
}

/// Whoever finds the button needs no explanation of it any more.
void CollectiblesButtonMediator::markSeen() {
    const std::uint32_t id = Shared<FirstTimeConfigModel>()->getConfigMapping(firstTimeKey);
    bus().tell(MarkTutorialSeen{id});
}

void CollectiblesButtonMediator::openDialog() {
    // The click that the hold was for has come, so it is released first.
    _hudHold.reset();
    view().stopAttract();
    markSeen();
    bus().tell(CollectiblesOpened{});
    // Packs that wait come before the collection itself.
    if (_stats->collectiblesProgress()->totalUnopenedLuckyPacks() > 0)
        bus().tell(OpenLuckyPacks{});
    else
        bus().tell(OpenCollectibles{});
}

void CollectiblesButtonMediator::onFirstTimeEvent(const FirstTimeOutcome& event) {
    if (event.outcome == "enable_collectibles_hud") {
        // Shown directly, without a look at the count. The next showPacks() decides anew by its
        // own rule.
        view().element()->setVisible(true);
        _hudHold.emplace(view().name());
        view().playAttract();
    } else if (event.outcome == "hide_collectibles_hud") {
        view().element()->setVisible(false);
    }
}

} // namespace brisnel
