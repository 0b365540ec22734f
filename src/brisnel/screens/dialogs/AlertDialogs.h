#pragma once

#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "platform/core/Current.h"
#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// Tells the player something. There is one way on, and closing the alert takes it as well as its button.
class InGameAlertDialogView : public Described<InGameAlertDialogView, UIDialogView> {
public:
    explicit InGameAlertDialogView(const Alert& request) : _request(request) {}

    static void describe(Description<InGameAlertDialogView>& alert) {
        alert.asset("element", {"popupsErrors", "PanelErrors"})
            .assets<&InGameAlertDialogView::_labelTitle, &InGameAlertDialogView::_labelSubtitle,
                    &InGameAlertDialogView::_btnError>();
    }

    /// Does nothing to an alert that has to stay.
    void close() override;

protected:
    void onInitialize() override;
    void onClosed() override;

private:
    void onPressed();

    Alert _request;
    std::shared_ptr<ITextDisplayElement> _labelTitle;
    std::shared_ptr<ITextDisplayElement> _labelSubtitle;
    std::shared_ptr<UIButton> _btnError;
};

/// The back key leads nowhere from here.
class VersionCheckErrorDialogView
    : public Described<VersionCheckErrorDialogView, InGameAlertDialogView, IViewBlocksAndroidBackButton>,
      public Current<VersionCheckErrorDialogView> {
public:
    using Described::Described;
};

/// Lets the player choose between two buttons. The back key is the second one, which changes nothing.
class ConfirmationPopupDialogView
    : public Described<ConfirmationPopupDialogView, UIDialogView, IViewBlocksAndroidBackButton> {
public:
    explicit ConfirmationPopupDialogView(const Alert& request) : _request(request) {}

    static void describe(Description<ConfirmationPopupDialogView>& dialog) {
        dialog.asset("element", {"popupsErrors", "PanelConfirmation"})
            .assets<&ConfirmationPopupDialogView::_labelTitle, &ConfirmationPopupDialogView::_labelSubtitle,
                    &ConfirmationPopupDialogView::_btnOK, &ConfirmationPopupDialogView::_btnCancel>();
    }

    void onBackKey() override { choose(_request.button2Handler); }

protected:
    void onInitialize() override;

private:
    void choose(const std::function<void()>& handler);

    Alert _request;
    std::shared_ptr<ITextDisplayElement> _labelTitle;
    std::shared_ptr<ITextDisplayElement> _labelSubtitle;
    std::shared_ptr<UIButton> _btnOK;
    std::shared_ptr<UIButton> _btnCancel;
};

} // namespace brisnel
