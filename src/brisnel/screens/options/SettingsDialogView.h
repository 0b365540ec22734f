/*
 * Holds the settings dialog, its mediator and the dialog that has a change of usage sharing
 * confirmed. The two dialogs don't call each other: the mediator asks with one event and gets the
 * answer with another. They share the options model, which the confirmation reads and the mediator
 * writes to.
 */
#pragma once

#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/common/model/OptionsModel.h"
#include "brisnel/screens/options/MenuDialogView.h"
#include "platform/context/Bus.h"
#include "sorbel/display/view/ViewMediator.h"

namespace brisnel {

/// Shows the version of the game, whether its use is shared, and what features add to sign in elsewhere.
class SettingsDialogView : public Described<SettingsDialogView, MenuDialogView> {
public:
    static inline const EventType SHARE_USAGE_BUTTON_HIT = "SettingsDialogView_ShareUsageButtonHit";

    SettingsDialogView() : Described("SettingsDialogView") {}

    static void describe(Description<SettingsDialogView>& dialog) {
        dialog.asset("element", {"options", "PanelSettings"})
            .asset<&SettingsDialogView::_info>({.name = "txtInfo"})
            .assets<&SettingsDialogView::_btnShareUsage>();
    }

    void showVersion(const std::string& version);
    // Dereferences the button without a check, so it may be called only once the layout has filled
    // it in.
    UIToggleButton& shareUsageButton() const { return *_btnShareUsage; }

protected:
    void onInitialize() override;

private:
    std::shared_ptr<ITextDisplayElement> _info;
    std::shared_ptr<UIToggleButton> _btnShareUsage;
};

class SettingsDialogMediator : public Described<SettingsDialogMediator, ViewMediator<SettingsDialogView>> {
public:
    void onRegister() override;
    // An answer changes the model at once, but it is saved here, when the mediator is removed.
    void onRemove() override { _options->saveConfig(); }

private:
    void askForShareUsage();
    // Also runs when the answer repeats the present state, which then sets the same value again.
    void setShareUsage(const SetShareUsage& answer);

    Shared<OptionsModel> _options;
    Shared<BuildConfigModel> _build;
};

/// Has the player confirm that the use of the game is shared from now on, or no longer.
class ShareUsageDialogView : public Described<ShareUsageDialogView, UIDialogView> {
public:
    ShareUsageDialogView() : Described(nullptr, "ShareUsageDialogView") {}

    static void describe(Description<ShareUsageDialogView>& dialog) {
        dialog.asset("element", {"options", "PanelConfirmationShareUsage"})
            .asset<&ShareUsageDialogView::_body>({.name = "txtBody"})
            .assets<&ShareUsageDialogView::_btnYes, &ShareUsageDialogView::_btnNo>();
    }

protected:
    void onInitialize() override;

private:
    // Takes the state that is to hold from now on, not which button was pressed.
    void answer(bool isShared);

    Shared<OptionsModel> _options;
    // The answer goes straight from the dialog to the bus, without a mediator in between.
    Shared<Bus> _bus;
    std::shared_ptr<ITextDisplayElement> _body;
    std::shared_ptr<UIButton> _btnYes;
    std::shared_ptr<UIButton> _btnNo;
};

} // namespace brisnel
