/*
 * Shows a dialog laid out by the asset PanelGoogle, with three buttons taken from that asset. In
 * this class a click on one of them does nothing but close the dialog.
 */
#pragma once

#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// Leads from the options to the player's achievements and quests.
class GoogleOptionsDialogView : public Described<GoogleOptionsDialogView, UIDialogView> {
public:
    GoogleOptionsDialogView() : Described(nullptr, "GoogleOptionsDialogView") {}

    static void describe(Description<GoogleOptionsDialogView>& dialog) {
        using Self = GoogleOptionsDialogView;
        dialog.asset("element", {"options", "PanelGoogle"})
            .assets<&Self::_btnClose, &Self::_btnAchievements, &Self::_btnQuests>();
    }

protected:
    void onInitialize() override {
        // The list copies the pointers, not the buttons, so the handlers land on the members' own
        // buttons. All three must be set by now, as the loop uses them unchecked.
        for (const auto& button : {_btnClose, _btnAchievements, _btnQuests})
            button->clicked.add(bound<&GoogleOptionsDialogView::close>(this));
    }

private:
    std::shared_ptr<UIButton> _btnClose;
    std::shared_ptr<UIButton> _btnAchievements;
    std::shared_ptr<UIButton> _btnQuests;
};

} // namespace brisnel
