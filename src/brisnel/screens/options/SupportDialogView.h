/*
 * Declares a dialog with three ways to help and the mediator that gives its buttons their meaning.
 * The view only triggers events and switches its buttons; the addresses stay with the mediator,
 * which gets them from a config that may arrive after the dialog has opened.
 */
#pragma once

#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/screens/options/MenuDialogView.h"
#include "proto/SupportConfig.h"
#include "sorbel/display/view/ViewMediator.h"

namespace brisnel {

/// Leads to the pages where players find help.
class SupportDialogView : public Described<SupportDialogView, MenuDialogView> {
public:
    static inline const EventType FAQ_BUTTON_HIT = "SupportDialogView_FaqButtonHit";
    static inline const EventType FORUM_BUTTON_HIT = "SupportDialogView_ForumButtonHit";
    static inline const EventType CONTACT_BUTTON_HIT = "SupportDialogView_ContactButtonHit";

    SupportDialogView() : Described("SupportDialogView") {}

    static void describe(Description<SupportDialogView>& dialog) {
        dialog.asset("element", {"options", "PanelSupport"})
            .assets<&SupportDialogView::_btnFAQ, &SupportDialogView::_btnForum, &SupportDialogView::_btnContactUs>();
    }

    /// Before that, only the way out can be pressed.
    void enableButtons(bool hasContactUs);

protected:
    void onInitialize() override;

private:
    std::shared_ptr<UIButton> _btnFAQ;
    std::shared_ptr<UIButton> _btnForum;
    std::shared_ptr<UIButton> _btnContactUs;
};

class SupportDialogMediator : public Described<SupportDialogMediator, ViewMediator<SupportDialogView>> {
public:
    void onRegister() override;

private:
    void openFaq();
    void openForum();
    // Needs no address from the config, which decides only whether this button is seen.
    void contactUs();

    // Null until the config has arrived. The buttons whose handlers read it must stay disabled
    // until then.
    std::shared_ptr<const proto::SupportConfig> _config;
    Shared<ConfigService> _configs;
    Shared<AnalyticsService> _analytics;
};

} // namespace brisnel
