/*
 * Answers bus events with dialogs in the error dialog manager: OpenCover puts a bare cover in
 * front, OfferToCancel a dialog with a cancel button. Both go away on CloseCover, the first
 * through its mediator, the second by a subscription of its own.
 */
#include "brisnel/common/Features.h"
#include "brisnel/cover/CoverDialog.h"
#include "sorbel/display/view/ViewMediator.h"

namespace brisnel {
namespace {

class CoverDialogMediator : public Described<CoverDialogMediator, ViewMediator<CoverDialogView>> {
public:
    void onRegister() override {
        bus().on<CloseCover>(bound(this, [this] { view().close(); }));
    }
};

class OpenCoverCommand : public CommandOn<OpenCoverCommand, OpenCover> {
public:
    void execute(const OpenCover& cover) override {
        constexpr double darkness = 0.6;
        _views->errorDialogManager().openDialogInFront(create<CoverDialogView>());
        // Without the flag the alpha of the cover view is left as it is.
        if (cover.isDarkAtOnce)
            _views->errorDialogManager().setCoverViewAlpha(darkness);
    }

private:
    Shared<MainViewManager> _views;
};

class OfferToCancelCommand : public CommandOn<OfferToCancelCommand, OfferToCancel> {
public:
    void execute(const OfferToCancel&) override {
        // Who waits for a sign-in at the start sees the loading screen.
        _views->bringErrorDialogsToFront();
        _views->errorDialogManager().openDialogInFront(create<CancelDialogView>());
    }

private:
    Shared<MainViewManager> _views;
};

} // namespace

void CancelDialogView::onCreated() {
    Described::onCreated();
    // Calls the base class's close, because the override only tells WaitingCancelled and would
    // leave the dialog standing.
    _bus->on<CloseCover>(bound(this, [this] { UIDialogView::close(); }));
}

void CancelDialogView::onInitialize() {
    _labelTitle->setText("waiting_title");
    _labelSubtitle->setText("waiting_message");
    _btnError->setLabelText("cancel");
    // A click runs the override, so it asks for the end of the waiting but the dialog stays until
    // CloseCover comes.
    _btnError->clicked.add(bound<&CancelDialogView::close>(this));
}

void CoverSetupCommand::execute() {
    mediate<CoverDialogView, CoverDialogMediator>();
    on<OpenCoverCommand>();
    on<OfferToCancelCommand>();
}

} // namespace brisnel
