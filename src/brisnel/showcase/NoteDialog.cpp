#include "brisnel/showcase/NoteDialog.h"

#include "brisnel/showcase/Controls.h"
#include "brisnel/showcase/ShowcaseScreens.h"

using namespace platform;
using namespace sorbel;

namespace brisnel {

void NoteDialog::onInitialize() {
    constexpr std::uint32_t slate = 0x39424E;
    if (isFullScreen())
        elementAsContainer()->addChild(*makeBackground(slate));
    const auto message = makeLabel(_text, 260, 130, slate);
    message->setName("message");
    elementAsContainer()->addChild(*message);
    addChildView(makeButton("Another", {-58, 40}, ShowNoteCommand::SHOW_NOTE, record({{"text", "One more."}})));
    addChildView(makeButton("Close", {58, 40}, "Close"));
    bindEvent("Close", bound<&NoteDialog::close>(this));
}

void ShowNoteCommand::execute() {
    const auto cover = _isFullScreen ? UIDialogView::Cover::fullScreen : UIDialogView::Cover::part;
    _views->dialogManager().openDialogInFront(create<NoteDialog>(_text, cover));
}

} // namespace brisnel
