#include "brisnel/common/Features.h"
#include "brisnel/common/events/CoverEvents.h"
#include "brisnel/cover/CoverDialog.h"
#include "sorbel/display/view/ViewMediator.h"

namespace brisnel {
namespace {

class CoverDialogMediator : public platform::Described<CoverDialogMediator, sorbel::ViewMediator<CoverDialogView>> {
public:
    void onRegister() override {
        bus().on<CloseCover>(platform::bound(this, [this] { view().close(); }));
    }
};

class CoverOpenDialogCommand : public platform::Described<CoverOpenDialogCommand, platform::Command> {
public:
    void execute() override { _views->errorDialogManager().openDialogInFront(platform::create<CoverDialogView>()); }

private:
    platform::Shared<sorbel::MainViewManager> _views;
};

} // namespace

void CoverSetupCommand::execute() {
    mediate<CoverDialogView, CoverDialogMediator>();
    on<CoverOpenDialogCommand, OpenCover>();
}

} // namespace brisnel
