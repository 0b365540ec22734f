#include "brisnel/screens/options/WebPageCommands.h"

#include "brisnel/common/rest/PageAddress.h"
#include "brisnel/screens/options/WebDialogWrapperView.h"
#include "platform/http/HttpRequest.h"
#include "platform/runtime/Device.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"

#include <fmt/ranges.h>

namespace brisnel {
namespace {

std::string addressOf(const ShowLegalPage& page, const proto::AgeCheckConfig& config) {
    const auto& parts = page.page == "terms"     ? config.ombrixTermsOfServiceUrl
                        : page.page == "privacy" ? config.ombrixPrivacyPolicyUrl
                                                 : config.ombrixEndUserLicenceAgreementUrl;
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
    if (page.isOutside)
        DisplayGlobalContext::screenManager().stage().openPage(addressOfPage(page.url));
    else
        _views->dialogManager().openDialogInFront(create<WebDialogWrapperView>(addressOfPage(page.url)));
}

void ShowLegalPageCommand::execute(const ShowLegalPage& page) {
    _configs->getConfig<proto::AgeCheckConfig>("age_check_config", [&bus = bus(), page](auto config) {
        bus.tell(ShowWebPage{.url = addressOf(page, *config), .isOutside = page.isOutside});
    });
}

void ShowSupportTicketCommand::execute(const ShowSupportTicket& event) {
    const Device& device = Device::current();
    bus().tell(
        ShowWebPage{.url = fmt::format("web/customer-service/support-ticket?orxId={}&platform={}&locale={}&device={}",
                                       percentEncoded(_account->orxId()), nameOf(_platform->getDevicePlatform()),
                                       percentEncoded(TextLocalizer::current()->currentLanguage()),
                                       percentEncoded(device.manufacturer + '_' + device.operatingSystem)),
                    .isOutside = event.isOutside});
}

} // namespace brisnel
