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

template <class Dialog>
class OpenCoverCommand : public Described<OpenCoverCommand<Dialog>, Command> {
public:
    void execute() override { _views->errorDialogManager().openDialogInFront(create<Dialog>()); }

private:
    Shared<MainViewManager> _views;
};

} // namespace

void CancelDialogView::onInitialize() {
    _labelTitle->setText("waiting_title");
    _labelSubtitle->setText("waiting_message");
    _btnError->setLabelText("cancel");
    _btnError->clicked.add(bound<&CancelDialogView::close>(this));
    _bus->on<CloseCover>(bound(this, [this] { UIDialogView::close(); }));
}

void CoverSetupCommand::execute() {
    mediate<CoverDialogView, CoverDialogMediator>();
    on<OpenCoverCommand<CoverDialogView>, OpenCover>();
    on<OpenCoverCommand<CancelDialogView>, OfferToCancel>();
}

} // namespace brisnel
