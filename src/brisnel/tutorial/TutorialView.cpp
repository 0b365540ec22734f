/*
 * Lays one tutorial over the screen and ends it when its button is clicked, when an event it waits
 * for arrives, or when another dialog covers it. All of these go through leave(), which gets past
 * the refusal in close(). The sight timer is started in onPlacedInFront() and stopped in
 * onClosed(); its run and the button both report the tutorial as seen. Once closed, the view asks
 * for the next tutorial, if one is named.
 */
#include "brisnel/tutorial/TutorialView.h"

#include "brisnel/common/events/TutorialEvents.h"

namespace brisnel {

TutorialView::TutorialView(Tutorial tutorial)
    : Described(nullptr, "Screen" + tutorial.name), _tutorial(std::move(tutorial)),
      _symbol(create<AssetReference>("tutorial", name())) {}

void TutorialView::onInitialize() {
    if (!_tutorial.text.empty()) {
        _title->setText(_tutorial.text + "_title");
        _body->setText(_tutorial.text + "_body");
    }
    _btnClose->clicked.add(bound(this, [this] {
        countAsSeen();
        leave();
    }));
    _btnClose->element()->setVisible(!_tutorial.isBelowBar);
    _panel = std::dynamic_pointer_cast<IDisplayElementContainer>(
        element()->getChildElementByName("positionPanel" + _tutorial.name));
    if (_panel)
        addTickHandler(_panel);
    else
        _panel = elementAsContainer();
    addTickHandler(_sight);
    // Also while it still waits for its turn.
    for (const std::string& event : _tutorial.until)
        _bus->addOnce(event, bound<&TutorialView::leave>(this));
}

void TutorialView::onPlacedInFront() {
    Described::onPlacedInFront();
    _sight.start();
    if (!_tutorial.barOutcome.empty())
        _bus->tell(FirstTimeOutcome{_tutorial.barOutcome});
}

/// What comes over it is what the player was to open.
void TutorialView::onPlacedBehindFrontDialog() {
    Described::onPlacedBehindFrontDialog();
    leave();
}

void TutorialView::leave() {
    // Set before close(), which would otherwise refuse for a tutorial that ignores the back
    // button.
    _isLeaving = true;
    close();
}

void TutorialView::close() {
    if (_isLeaving || !_tutorial.ignoresBackButton)
        Described::close();
}

void TutorialView::onClosed() {
    _sight.stop();
    Described::onClosed();
    if (!_tutorial.next.empty())
        _bus->tell(ShowTutorial{_tutorial.next});
}

void TutorialView::countAsSeen() {
    _bus->tell(MarkTutorialSeen{_tutorial.id});
}

} // namespace brisnel
