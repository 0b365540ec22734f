/*
 * Opens a note in front of the other dialogs and fills it when its view is set up; the backdrop
 * shows only for a full-screen note.
 */
#include "brisnel/showcase/NoteDialog.h"

using namespace platform;
using namespace sorbel;

namespace brisnel {

void NoteDialog::onInitialize() {
    _backdrop->setVisible(isFullScreen());
    _message->setText(_text);
    bindEvent("Close", bound<&NoteDialog::close>(this));
}

void ShowNoteCommand::execute() {
    const auto cover = _isFullScreen ? UIDialogView::Cover::fullScreen : UIDialogView::Cover::part;
    _views->dialogManager().openDialogInFront(create<NoteDialog>(_text, cover));
}

} // namespace brisnel
