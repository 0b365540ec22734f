/*
 * Keeps a web page over the frame of a dialog, but only while that dialog is in front: it is made
 * on arrival there and dropped when another dialog covers it or the dialog ends.
 */
#include "brisnel/showcase/PageDialog.h"

#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"

using namespace platform;
using namespace sorbel;

namespace brisnel {

void PageDialog::onInitialize() {
    bindEvent("Close", bound<&PageDialog::close>(this));
}

void PageDialog::onPlacedInFront() {
    UIDialogView::onPlacedInFront();
    _page = create<SlotsWebView>(DisplayGlobalContext::screenManager().stage(), place(), _url);
}

void PageDialog::onPlacedBehindFrontDialog() {
    // Dropped, not hidden: coming back to the front makes a new page from _url.
    _page.reset();
    UIDialogView::onPlacedBehindFrontDialog();
}

void PageDialog::onStageResize() {
    UIDialogView::onStageResize();
    if (_page)
        _page->setRectangle(place());
}

void PageDialog::dispose() {
    _page.reset();
    UIDialogView::dispose();
}

Rect PageDialog::place() const {
    // One scale serves both axes: a stage 1600 pixels wide over a viewport of 800 gives 2, so a
    // frame 100 from the viewport's left lands at pixel 200.
    const double pixels = DisplayGlobalContext::screenManager().stageBounds().width / viewport().width;
    const Rect box = _frame->getBounds(*element());
    return {(box.x - viewport().x) * pixels, (box.y - viewport().y) * pixels, box.width * pixels, box.height * pixels};
}

void ShowPageCommand::execute() {
    _views->dialogManager().openDialogInFront(
        create<PageDialog>(_servers->services().gameServerUrl() + "pages/" + _page));
}

} // namespace brisnel
