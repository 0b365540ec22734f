#include "brisnel/store/dialog/PurchaseDialogs.h"

using platform::bound;

namespace brisnel {

void PurchaseDialogView::onInitialize() {
    _button->clicked.add(bound<&PurchaseDialogView::close>(this));
}

void PurchaseConfirmationDialogView::onInitialize() {
    Described::onInitialize();
    if (_outcome.isCancelled) {
        title().setText("purchase_cancelled");
        message().setText("purchase_cancelled_message");
    }
    message().setTextParameters(platform::record({{"item", _outcome.item}}));
}

void PurchaseFailedDialogView::onInitialize() {
    Described::onInitialize();
    title().setText("purchase_error");
    message().setText("purchase_error_message");
}

void PurchaseInProgressDialogView::onInitialize() {
    title().setText("purchase_in_progress");
    message().setText("purchase_in_progress_message");
    button().setLabelText("purchase_in_progress_cancel");
    button().setEnabled(false);
    button().clicked.add(bound(this, [this] { cancelled.dispatch(); }));
    addTickHandler(_patience);
    _patience.start();
}

} // namespace brisnel
