#include "brisnel/tutorial/TutorialCommands.h"

#include "brisnel/common/events/RideEvents.h"

namespace brisnel {

using platform::create;

namespace {

void showOnScreen(const Tutorial& tutorial) {
    const platform::Shared<sorbel::MainViewManager> views;
    const auto view = create<TutorialView>(tutorial);
    if (tutorial.until.empty()) {
        views->currentScreenDialogManager()->openDialogInFront(view);
        return;
    }
    // No dialog: the player goes on playing below it.
    views->currentScreenView()->uiLayer().addChildView(view);
    view->callWhenInitialized(platform::bound<&TutorialView::begin>(view.get()));
}

} // namespace

void MarkTutorialSeenCommand::execute(const MarkTutorialSeen& event) {
    FirstTimeFlagsModel& flags = *_stats->firstTimeFlagModel();
    if (flags.hasSeen(event.id))
        return;
    flags.setSeenFlag(event.id);
    _changes->record(proto::FirsttimeSeenChange{.newlySeen = {event.id}});
}

void ShowTutorialPopupCommand::execute(const ShowTutorial& event) {
    const std::vector<proto::FirstTimeResult>* const outcomes = _firstTimes->getEventOutcome(event.type);
    if (!outcomes || _stats->firstTimeFlagModel()->hasSeenById(event.type))
        return;
    // One thought at a time. This one comes when the player next meets it.
    if (isExplaining())
        return;
    for (const proto::FirstTimeResult& outcome : *outcomes)
        read(outcome);
    if (!_tutorial.name.empty()) {
        show();
        bus().tell(MarkTutorialSeen{_firstTimes->getConfigMapping(event.type)});
    }
    if (!_ride.empty())
        bus().tell(TriggerRide{_ride});
}

bool ShowTutorialPopupCommand::isExplaining() const {
    const auto screen = _views->currentScreenView();
    return screen && !screen->uiLayer().getChildViewsByClass<TutorialView>().empty();
}

void ShowTutorialPopupCommand::read(const proto::FirstTimeResult& outcome) {
    const std::string& kind = outcome.resultType;
    const std::string& data = outcome.data;
    if (kind == "dialog") {
        _tutorial.name = data;
    } else if (kind == "genericDialog") {
        _tutorial.name = "Generic";
        _tutorial.text = data;
    } else if (kind == "goto") {
        _tutorial.next = data;
    } else if (kind == "event") {
        _tutorial.barOutcome = data;
    } else if (kind == "until") {
        _tutorial.until.push_back(data);
    } else if (kind == "ride") {
        _ride = data;
    } else if (kind == "uncoverHud") {
        _tutorial.isBelowBar = true;
    } else if (kind == "backButtonClosableDialog") {
        _tutorial.ignoresBackButton = true;
    }
}

void ShowTutorialPopupCommand::show() {
    if (_tutorial.until.empty() && !_tutorial.isBelowBar)
        _dialogs->show(DialogQueue::Place::tutorial, create<TutorialView>(_tutorial));
    else if (_screens->isChangingScreen())
        _screens->signalScreenEntered.addOnce(
            [tutorial = _tutorial](const std::string&, double) { showOnScreen(tutorial); });
    else
        showOnScreen(_tutorial);
}

} // namespace brisnel
