/*
 * Fills the purchase dialogs and decides where a confirmation appears. The outcome steers the
 * confirmation: a credited purchase gets a picture and a sum that is set once the dialog is in
 * front, a waiting one listens for its later completion, and any other is shown as cancelled.
 */
#include "brisnel/store/dialog/PurchaseDialogs.h"

namespace brisnel {

void PurchaseConfirmationDialogView::onInitialize() {
    button().clicked.add(bound<&PurchaseDialogView::close>(this));
    const std::string currency = _texts->getText("purchase_" + _purchase.currency);
    const std::string sum = _texts->getTextForNumber(_purchase.amount) + ' ' + currency;
    if (isCredited(_purchase.outcome)) {
        _picture->setAsset("store", "_Components_" + _purchase.icon);
        // Starts at zero, so that onPlacedInFront can count up to the amount.
        if (_amount)
            _amount->setCurrentValue(0);
        // The meter already shows the number, so the message then names only the currency. Without
        // that optional label it carries the whole sum.
        message().setTextParameters(record({{"item", _amount ? currency : sum}}));
        return;
    }
    const bool isPaid = _purchase.outcome == PurchaseOutcome::waiting;
    title().setText(isPaid ? "purchase_waiting" : "purchase_cancelled");
    message().setTextWithParameters(isPaid ? "purchase_waiting_message" : "purchase_cancelled_message",
                                    record({{"item", sum}}));
    if (isPaid)
        _bus->on(bound<&PurchaseConfirmationDialogView::onLaterPurchase>(this));
}

void PurchaseConfirmationDialogView::onLaterPurchase(const ShowPurchaseConfirmation& later) {
    // Compared by currency and amount alone, so any credited purchase of the same sum closes the
    // dialog.
    if (isCredited(later.outcome) && later.currency == _purchase.currency && later.amount == _purchase.amount)
        close();
}

void PurchaseConfirmationDialogView::onPlacedInFront() {
    Described::onPlacedInFront();
    if (!isCredited(_purchase.outcome))
        return;
    if (_amount)
        _amount->setNextValue(_purchase.amount);
    triggerNodeEvent("sum", "reel");
    elementAsContainer()->playDisplayState(_purchase.currency);
}

void ShowPurchaseConfirmationCommand::execute(const ShowPurchaseConfirmation& purchase) {
    const auto dialog = create<PurchaseConfirmationDialogView>(purchase);
    // Only an unexpected purchase outside the store waits its turn in the queue.
    if (purchase.isUnexpected && !_store->isStoreOpen())
        _dialogs->show(DialogQueue::Place::purchase, dialog);
    else
        _views->dialogManager().openDialogInFront(dialog);
}

void PurchaseFailedDialogView::onInitialize() {
    button().clicked.add(bound<&PurchaseDialogView::close>(this));
    title().setText("purchase_error");
    message().setText("purchase_error_message");
}

void PurchaseInProgressDialogView::onInitialize() {
    title().setText("purchase_in_progress");
    message().setText("purchase_in_progress_message");
    button().setLabelText("purchase_in_progress_cancel");
    // Stays disabled until _patience runs out. A click then only dispatches cancelled; closing is
    // left to whoever listens.
    button().setEnabled(false);
    button().clicked.add(bound(this, [this] { cancelled.dispatch(); }));
    addTickHandler(_patience);
    _patience.start();
}

} // namespace brisnel
