/*
 * Fills two dialogs from their requests, and runs the handlers that these bring. In a closable
 * alert the button only closes the dialog, and the handler follows in onClosed; otherwise the
 * alert stays, and each press runs the handler. The confirmation runs the handler of the chosen
 * button, then closes.
 */
#include "brisnel/screens/dialogs/AlertDialogs.h"

#include "platform/runtime/Loop.h"

namespace brisnel {
namespace {

/// The dialog goes on whatever the handler throws.
void run(const std::function<void()>& handler) {
    // A request may come without a handler; calling an empty one would throw.
    if (handler)
        Loop::current().guard(handler);
}

} // namespace

void InGameAlertDialogView::onInitialize() {
    _labelTitle->setText(_request.title);
    _labelSubtitle->setText(_request.message);
    if (_request.messageTextParameters)
        _labelSubtitle->setTextParameters(_request.messageTextParameters);
    _btnError->setLabelText(_request.buttonLabel);
    _btnError->setClickEvent("inGameAlertButtonClicked");
    bindEvent("inGameAlertButtonClicked", bound<&InGameAlertDialogView::onPressed>(this));
}

void InGameAlertDialogView::onPressed() {
    // The handler mustn't run here as well when the dialog closes, or one press would run it
    // twice.
    if (_request.closable)
        close();
    else
        run(_request.buttonHandler);
}

void InGameAlertDialogView::close() {
    // Whoever calls it, an alert that isn't closable stays open.
    if (_request.closable)
        UIDialogView::close();
}

void InGameAlertDialogView::onClosed() {
    run(_request.buttonHandler);
    UIDialogView::onClosed();
}

void ConfirmationPopupDialogView::onInitialize() {
    _labelTitle->setText(_request.title);
    _labelSubtitle->setText(_request.message);
    if (_request.messageTextParameters)
        _labelSubtitle->setTextParameters(_request.messageTextParameters);
    _btnOK->setLabelText(_request.buttonLabel);
    _btnOK->setClickEvent("okButtonClicked");
    bindEvent("okButtonClicked", bound(this, [this] { choose(_request.buttonHandler); }));
    _btnCancel->setLabelText(_request.button2Label);
    _btnCancel->setClickEvent("cancelButtonClicked");
    bindEvent("cancelButtonClicked", bound(this, [this] { choose(_request.button2Handler); }));
}

// The handler still finds the dialog open, since closing comes after it.
void ConfirmationPopupDialogView::choose(const std::function<void()>& handler) {
    run(handler);
    close();
}

} // namespace brisnel
