#include "brisnel/common/Features.h"
#include "brisnel/common/events/CoverEvents.h"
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

class CoverOpenDialogCommand : public Described<CoverOpenDialogCommand, Command> {
public:
    void execute() override { _views->errorDialogManager().openDialogInFront(create<CoverDialogView>()); }

private:
    Shared<MainViewManager> _views;
};

} // namespace

void CoverSetupCommand::execute() {
    mediate<CoverDialogView, CoverDialogMediator>();
    on<CoverOpenDialogCommand, OpenCover>();
}

} // namespace brisnel
