/*
 * Leads from the support dialog to the FAQ, the forum and a support ticket. The mediator binds the
 * buttons and then asks for the support config; until that arrives, two buttons are disabled and
 * the third is hidden. Afterwards a press becomes a ShowWebPage or ShowSupportTicket event, which
 * others turn into a page.
 */
#include "brisnel/screens/options/SupportDialogView.h"

#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "platform/runtime/Device.h"
#include "sorbel/core/BuildGlobalProperties.h"

namespace brisnel {
namespace {

/// The keyboard of a phone would cover what the player writes on a page within the game.
bool isTypingDoneOutside() {
    constexpr int widestPhone = 640;
    const Device& device = Device::current();
    // The shorter side counts, so turning the device changes nothing: 768 by 1024 gives 768 either
    // way. The size matters on iOS alone; Android gives true at any size.
    return BuildGlobalProperties::isAndroid() ||
           (BuildGlobalProperties::isIOS() && std::min(device.screenWidth, device.screenHeight) > widestPhone);
}

} // namespace

void SupportDialogView::onInitialize() {
    _btnFAQ->setClickEvent(FAQ_BUTTON_HIT);
    _btnForum->setClickEvent(FORUM_BUTTON_HIT);
    _btnContactUs->setClickEvent(CONTACT_BUTTON_HIT);
    _btnFAQ->setEnabled(false);
    _btnForum->setEnabled(false);
    // Hidden rather than disabled, since the config may say that there is no such button at all.
    _btnContactUs->hide();
}

void SupportDialogView::enableButtons(bool hasContactUs) {
    _btnFAQ->setEnabled(true);
    _btnForum->setEnabled(true);
    _btnContactUs->element()->setVisible(hasContactUs);
}

void SupportDialogMediator::onRegister() {
    view().bindEvent(SupportDialogView::FAQ_BUTTON_HIT, bound<&SupportDialogMediator::openFaq>(this));
    view().bindEvent(SupportDialogView::FORUM_BUTTON_HIT, bound<&SupportDialogMediator::openForum>(this));
    view().bindEvent(SupportDialogView::CONTACT_BUTTON_HIT, bound<&SupportDialogMediator::contactUs>(this));
    const auto take = [this](const auto& config) {
        // Must be stored before the buttons are enabled, because openFaq and openForum dereference
        // it without a check.
        _config = config;
        view().enableButtons(!_config->hideContactUs);
    };
    _configs->getConfig<proto::SupportConfig>("support_config", bound(this, take));
}

void SupportDialogMediator::openFaq() {
    bus().tell(ShowWebPage{.url = _config->faqUrl});
}

void SupportDialogMediator::openForum() {
    bus().tell(ShowWebPage{.url = _config->forumUrl, .isOutside = isTypingDoneOutside()});
}

void SupportDialogMediator::contactUs() {
    bus().tell(ShowSupportTicket{.isOutside = isTypingDoneOutside()});
    using namespace AnalyticsParameter;
    _analytics->submitEventWithAutoParameters(AnalyticsEvents::MENU_CONTACT_US, {LEVEL, COINS, DIAMONDS, TIMESTAMP});
}

} // namespace brisnel
