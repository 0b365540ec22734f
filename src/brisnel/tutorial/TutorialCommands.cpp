/*
 * Shows a tutorial when the player first meets something, and records what has been seen. The
 * configured outcomes of an event are gathered into one description, from which at most one dialog
 * is made, and a ride may be triggered after it. Showing doesn't set the seen flag here; that
 * takes a MarkTutorialSeen, which saves a change only the first time.
 */
#include "brisnel/tutorial/TutorialCommands.h"

#include "brisnel/common/events/RideEvents.h"
#include "proto/SaveChange.h"

namespace brisnel {
namespace {

using Place = DialogQueue::Place;

/// The player goes on playing below it.
constexpr auto layOverScreen = [](const DialogQueue::Dialog& tutorial) {
    Shared<MainViewManager>()->currentScreenView()->uiLayer().addChildView(tutorial);
    // No dialog manager opens the tutorial here, so it is told itself that it is in front, once it
    // is initialized.
    tutorial->callWhenInitialized(bound<&UIDialogView::onPlacedInFront>(tutorial.get()));
};

constexpr auto openBelowBar = [](const DialogQueue::Dialog& tutorial) {
    Shared<MainViewManager>()->currentScreenDialogManager()->openDialogInFront(tutorial);
};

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
    if (_dialogs->has(Place::tutorial) || _dialogs->has(Place::hint))
        return;
    // Each outcome sets only a part, so all are read before anything is shown. A later one of the
    // same kind replaces the earlier, except that "until" adds up.
    for (const proto::FirstTimeResult& outcome : *outcomes)
        read(outcome);
    _tutorial.id = _firstTimes->getConfigMapping(event.type);
    if (!_tutorial.name.empty())
        show();
    // This doesn't depend on a dialog: a lone "ride" outcome shows nothing and still triggers the
    // ride.
    if (!_ride.empty())
        bus().tell(TriggerRide{_ride});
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
    const auto tutorial = create<TutorialView>(_tutorial);
    // Conditions in "until" go before "uncoverHud": with both, the tutorial is a hint laid over
    // the screen.
    if (!_tutorial.until.empty())
        _dialogs->show(Place::hint, tutorial, layOverScreen);
    else if (_tutorial.isBelowBar)
        _dialogs->show(Place::tutorial, tutorial, openBelowBar);
    else
        _dialogs->show(Place::tutorial, tutorial);
}

} // namespace brisnel
