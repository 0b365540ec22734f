#pragma once

#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/common/model/OptionsModel.h"
#include "brisnel/screens/options/MenuDialogView.h"
#include "platform/context/Bus.h"
#include "sorbel/display/view/ViewMediator.h"

namespace brisnel {

/// Shows the version of the game, whether its use is shared, and what features add to sign in elsewhere.
class SettingsDialogView : public platform::Described<SettingsDialogView, MenuDialogView> {
public:
    static inline const platform::EventType SHARE_USAGE_BUTTON_HIT = "SettingsDialogView_ShareUsageButtonHit";

    SettingsDialogView() : Described("SettingsDialogView") {}

    static void describe(platform::Description<SettingsDialogView>& dialog) {
        dialog.asset("element", {"options", "PanelSettings"})
            .asset<&SettingsDialogView::_info>({.name = "txtInfo"})
            .assets<&SettingsDialogView::_btnShareUsage>();
    }

    void showVersion(const std::string& version);
    sorbel::UIToggleButton& shareUsageButton() const { return *_btnShareUsage; }

protected:
    void onInitialize() override;

private:
    std::shared_ptr<sorbel::ITextDisplayElement> _info;
    std::shared_ptr<sorbel::UIToggleButton> _btnShareUsage;
};

class SettingsDialogMediator
    : public platform::Described<SettingsDialogMediator, sorbel::ViewMediator<SettingsDialogView>> {
public:
    void onRegister() override;
    void onRemove() override { _options->saveConfig(); }

private:
    void askForShareUsage();
    void setShareUsage(const SetShareUsage& answer);

    platform::Shared<OptionsModel> _options;
    platform::Shared<BuildConfigModel> _build;
};

/// Has the player confirm that the use of the game is shared from now on, or no longer.
class ShareUsageDialogView : public platform::Described<ShareUsageDialogView, sorbel::UIDialogView> {
public:
    ShareUsageDialogView() : Described(nullptr, "ShareUsageDialogView") {}

    static void describe(platform::Description<ShareUsageDialogView>& dialog) {
        dialog.asset("element", {"options", "PanelConfirmationShareUsage"})
            .asset<&ShareUsageDialogView::_body>({.name = "txtBody"})
            .assets<&ShareUsageDialogView::_btnYes, &ShareUsageDialogView::_btnNo>();
    }

protected:
    void onInitialize() override;

private:
    void answer(bool isShared);

    platform::Shared<OptionsModel> _options;
    platform::Shared<platform::Bus> _bus;
    std::shared_ptr<sorbel::ITextDisplayElement> _body;
    std::shared_ptr<sorbel::UIButton> _btnYes;
    std::shared_ptr<sorbel::UIButton> _btnNo;
};

} // namespace brisnel
