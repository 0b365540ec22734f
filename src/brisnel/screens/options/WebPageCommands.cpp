#include "brisnel/screens/options/WebPageCommands.h"

#include "brisnel/screens/options/WebDialogWrapperView.h"
#include "platform/http/HttpRequest.h"
#include "platform/runtime/Device.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/core/TextUtils.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/rest/RESTServiceManager.h"

#include <fmt/ranges.h>

namespace brisnel {
namespace {

void replaceFirst(std::string& text, std::string_view token, std::string_view replacement) {
    if (const std::size_t place = text.find(token); place != std::string::npos)
        text.replace(place, token.size(), replacement);
}

/// One of our own server's pages has only its path.
std::string addressOf(const ShowWebPage& page) {
    if (page.url.find(':') != std::string::npos)
        return page.url;
    return sorbel::joinPath(platform::Shared<sorbel::RESTServiceManager>()->services().gameServerUrl(), page.url);
}

std::string addressOf(const ShowLegalPage& page, const proto::AgeCheckConfig& config) {
    const auto& parts = page.page == "terms"     ? config.ombrixTermsOfServiceUrl
                        : page.page == "privacy" ? config.ombrixPrivacyPolicyUrl
                                                 : config.ombrixEndUserLicenceAgreementUrl;
    std::string url = fmt::to_string(fmt::join(parts, ","));
    replaceFirst(url, "%locale%", sorbel::TextLocalizer::current()->getText("locale"));
    replaceFirst(url, "%platform%", sorbel::BuildGlobalProperties::isIOS() ? "OTHER" : "GM");
    return url;
}

} // namespace

void ShowWebDialogWrapperViewCommand::execute(const ShowWebPage& page) {
    if (page.url.empty())
        return;
    if (page.isOutside)
        sorbel::DisplayGlobalContext::screenManager().stage().openPage(addressOf(page));
    else
        _views->dialogManager().openDialogInFront(platform::create<WebDialogWrapperView>(addressOf(page)));
}

void ShowLegalPageCommand::execute(const ShowLegalPage& page) {
    _configs->getConfig<proto::AgeCheckConfig>("age_check_config", [self = sharedFrom(this), page](auto config) {
        self->bus().tell(ShowWebPage{.url = addressOf(page, *config), .isOutside = page.isOutside});
    });
}

void ShowSupportTicketCommand::execute(const ShowSupportTicket& event) {
    using platform::percentEncoded;
    const platform::Device& device = platform::Device::current();
    bus().tell(
        ShowWebPage{.url = fmt::format("web/customer-service/support-ticket?orxId={}&platform={}&locale={}&device={}",
                                       percentEncoded(_account->orxId()), _platform->getDevicePlatform(),
                                       percentEncoded(sorbel::TextLocalizer::current()->currentLanguage()),
                                       percentEncoded(device.manufacturer + '_' + device.operatingSystem)),
                    .isOutside = event.isOutside});
}

} // namespace brisnel
