/*
 * Carries a note from an event to a dialog. The command copies the text and the flag out of the
 * event when it is made, and its execute() hands the text and the cover to a new dialog, which
 * keeps the text until its elements are there to show it.
 */
#pragma once

#include "platform/context/Command.h"
#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/display/view/MainViewManager.h"

namespace brisnel {

/// Tells something, until the player has read it.
class NoteDialog : public platform::Described<NoteDialog, sorbel::UIDialogView> {
public:
    NoteDialog(std::string text, Cover cover) : Described(nullptr, "note", cover), _text(std::move(text)) {}

    // onInitialize() uses both fields unchecked, so the layout has to provide them.
    static void describe(platform::Description<NoteDialog>& dialog) {
        dialog.asset("element", {"showcase", "noteDialog"}).assets<&NoteDialog::_backdrop, &NoteDialog::_message>();
    }

protected:
    void onInitialize() override;

private:
    std::string _text;
    std::shared_ptr<sorbel::IDisplayElement> _backdrop;
    std::shared_ptr<sorbel::ITextDisplayElement> _message;
};

/// Opens a note: the id of its "text", and whether it is "fullScreen".
class ShowNoteCommand : public platform::Described<ShowNoteCommand, platform::Command> {
public:
    static inline const platform::EventType SHOW_NOTE = "ShowNote";

    ShowNoteCommand(const sorbel::IDataEvent& event, std::shared_ptr<sorbel::MainViewManager> views)
        : _text(event.get("text").text()), _isFullScreen(event.get("fullScreen").boolean()), _views(std::move(views)) {}
    void execute() override;

private:
    std::string _text;
    // Chooses between the covers fullScreen and part.
    bool _isFullScreen;
    std::shared_ptr<sorbel::MainViewManager> _views;
};

} // namespace brisnel
