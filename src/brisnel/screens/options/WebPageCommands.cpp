/*
 * Turns requests for pages into addresses and shows them within the game or outside. Legal pages
 * and support tickets are only given an address here and sent on as ShowWebPage, so the first
 * command is where all three paths meet. A legal page has to wait for a config first, and an alert
 * takes its place if that fails or takes too long.
 */
#include "brisnel/screens/options/WebPageCommands.h"

#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/common/rest/PageAddress.h"
#include "brisnel/screens/options/WebDialogWrapperView.h"
#include "platform/http/HttpRequest.h"
#include "platform/runtime/Device.h"
#include "platform/runtime/Timer.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"

#include <fmt/ranges.h>

namespace brisnel {
namespace {

std::string addressOf(const ShowLegalPage& page, const proto::AgeCheckConfig& config) {
    // Any name other than the two compared here leads to the licence agreement.
    const auto& parts = page.page == "terms"     ? config.ombrixTermsOfServiceUrl
                        : page.page == "privacy" ? config.ombrixPrivacyPolicyUrl
                                                 : config.ombrixEndUserLicenceAgreementUrl;
    // The config holds the address as a list, whose parts are joined by commas: "a" and "b" give
    // "a,b". An empty list gives an empty address, which the command for ShowWebPage ignores.
    std::string url = fmt::to_string(fmt::join(parts, ","));
    constexpr std::string_view platform = "%platform%";
    if (const std::size_t place = url.find(platform); place != std::string::npos)
        url.replace(place, platform.size(), BuildGlobalProperties::isIOS() ? "OTHER" : "GM");
    return url;
}

} // namespace

void ShowWebDialogWrapperViewCommand::execute(const ShowWebPage& page) {
    if (page.url.empty())
        return;
    const std::string url = addressOfPage(page.url);
    // Asking again for the page that is already open does nothing. The comparison needs the
    // finished address, since that is what the dialog was created with.
    const auto* open = WebDialogWrapperView::current();
    if (page.isOutside)
        DisplayGlobalContext::screenManager().stage().openPage(url);
    else if (!open || open->isClosed() || open->url() != url)
        _views->dialogManager().openDialogInFront(create<WebDialogWrapperView>(url));
}

void ShowLegalPageCommand::execute(const ShowLegalPage& page) {
    // Who hears nothing for longer does something else, and the page would come in the middle of that.
    constexpr double patienceMs = 3000;
    // Shared by the config's answer, its failure and the timer: whichever runs first sets it to
    // false, and the others do nothing. If the config takes 4000 ms, the alert comes after 3000
    // and the page stays away.
    const auto isAwaited = std::make_shared<bool>(true);
    const auto regret = [&bus = bus(), isAwaited] {
        if (std::exchange(*isAwaited, false))
            bus.tell(ShowInGameAlert{
                {.title = "page_failed_title", .message = "page_failed_message", .buttonLabel = "label_ok"}});
    };
    // Holds the bus and a copy of the request, since the reference passed to execute may be gone
    // when the config arrives.
    const auto show = [&bus = bus(), isAwaited, page](auto config) {
        if (std::exchange(*isAwaited, false))
            bus.tell(ShowWebPage{.url = addressOf(page, *config), .isOutside = page.isOutside});
    };
    _configs->getConfig<proto::AgeCheckConfig>("age_check_config", show, regret);
    after(patienceMs, bound(&bus(), regret));
}

void ShowSupportTicketCommand::execute(const ShowSupportTicket& event) {
    // The values are encoded so that a character such as & within one of them can't begin another
    // parameter.
    const Device& device = Device::current();
    bus().tell(
        ShowWebPage{.url = fmt::format("web/customer-service/support-ticket?orxId={}&platform={}&locale={}&device={}",
                                       percentEncoded(_account->orxId()), nameOf(_platform->getDevicePlatform()),
                                       percentEncoded(TextLocalizer::current()->currentLanguage()),
                                       percentEncoded(device.manufacturer + '_' + device.operatingSystem)),
                    .isOutside = event.isOutside});
}

} // namespace brisnel
