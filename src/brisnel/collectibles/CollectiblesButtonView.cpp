#include "brisnel/collectibles/CollectiblesButtonView.h"

#include "brisnel/common/events/FeatureEvents.h"

namespace brisnel {

void CollectiblesButtonView::onInitialize() {
    Described::onInitialize();
    setClickEvent(HIT);
    stopAttract();
}

void CollectiblesButtonView::playAttract() {
    _attract->setVisible(true);
    _attract->playDisplayState("idle", {}, sorbel::endless);
}

void CollectiblesButtonView::stopAttract() {
    _attract->stopCurrentDisplayState();
    _attract->setVisible(false);
}

void CollectiblesButtonMediator::onRegister() {
    CollectiblesProgressModel& progress = *_stats->collectiblesProgress();
    progress.totalLuckyPacksUpdated.add(platform::bound<&CollectiblesButtonView::setLuckyPackCount>(&view()));
    view().setLuckyPackCount(progress.totalUnopenedLuckyPacks());
    _stats->onEachLoad(platform::bound<&CollectiblesButtonMediator::showIfKnown>(this));
    view().bindEvent(CollectiblesButtonView::HIT, platform::bound<&CollectiblesButtonMediator::openDialog>(this));
    bus().addEventListener(FirstTimeOutcome::TYPE,
                           platform::bound<&CollectiblesButtonMediator::onFirstTimeEvent>(this));
}

const char* CollectiblesButtonMediator::dialog() const {
    return _stats->collectiblesProgress()->totalUnopenedLuckyPacks() == 0 ? CollectiblesEvents::OPEN_COLLECTIBLES_DIALOG
                                                                          : CollectiblesEvents::OPEN_LUCKY_PACKS_DIALOG;
}

/// Without a dialog there is nothing to press it for.
void CollectiblesButtonMediator::showIfKnown() {
    view().element()->setVisible(bus().hasEventListener(dialog()) &&
                                 _stats->firstTimeFlagModel()->hasSeenById("collectibles"));
}

void CollectiblesButtonMediator::openDialog() {
    _hudHold.reset();
    view().stopAttract();
    bus().dispatchEvent(sorbel::TarnelDataEvent(CollectiblesEvents::BUTTON_HIT));
    bus().dispatchEvent(sorbel::TarnelDataEvent(dialog()));
}

void CollectiblesButtonMediator::onFirstTimeEvent(const sorbel::EventOf<FirstTimeOutcome>& event) {
    if (event->outcome == "enable_collectibles_hud") {
        view().element()->setVisible(true);
        _hudHold.emplace(view().name());
        view().playAttract();
    } else if (event->outcome == "hide_collectibles_hud") {
        view().element()->setVisible(false);
    }
}

} // namespace brisnel
