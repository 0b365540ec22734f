#pragma once

#include "brisnel/common/events/CoverEvents.h"
#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "platform/context/Bus.h"
#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

class CoverDialogView : public Described<CoverDialogView, UIDialogView, IViewBlocksAndroidBackButton> {
public:
    CoverDialogView() : Described(nullptr, "cover_dialog") {}
};

/// Takes the place of a cover that has been there for long. Its button and the back key give up what the player waits
/// for.
class CancelDialogView : public Described<CancelDialogView, UIDialogView, IViewBlocksAndroidBackButton> {
public:
    CancelDialogView() : Described(nullptr, "cancelDialog") {}

    static void describe(Description<CancelDialogView>& dialog) {
        dialog.asset("element", {"popupsErrors", "PanelErrors"})
            .assets<&CancelDialogView::_labelTitle, &CancelDialogView::_labelSubtitle, &CancelDialogView::_btnError>();
    }

    /// It stays until the cover goes.
    void close() override { _bus->tell(WaitingCancelled{}); }
    void onBackKey() override { close(); }

protected:
    /// What it is about may end before the dialog has loaded.
    void onCreated() override;
    void onInitialize() override;

private:
    Shared<Bus> _bus;
    std::shared_ptr<ITextDisplayElement> _labelTitle;
    std::shared_ptr<ITextDisplayElement> _labelSubtitle;
    std::shared_ptr<UIButton> _btnError;
};

} // namespace brisnel
