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

} // namespace

void ShowWebDialogWrapperViewCommand::execute() {
    if (_page.url.empty())
        return;
    if (_page.isOutside)
        sorbel::DisplayGlobalContext::screenManager().stage().openPage(address());
    else
        _views->dialogManager().openDialogInFront(platform::create<WebDialogWrapperView>(address()));
}

std::string ShowWebDialogWrapperViewCommand::address() const {
    if (_page.url.find(':') != std::string::npos)
        return _page.url;
    return sorbel::joinPath(platform::Shared<sorbel::RESTServiceManager>()->services().gameServerUrl(), _page.url);
}

void ShowLegalPageCommand::execute() {
    const auto self = sharedFrom(this);
    _configs->getConfig<proto::AgeCheckConfig>("age_check_config", [self](auto config) {
        self->bus().dispatchEvent(
            sorbel::EventOf(ShowWebPage{.url = self->addressIn(*config), .isOutside = self->_page.isOutside}));
    });
}

std::string ShowLegalPageCommand::addressIn(const proto::AgeCheckConfig& config) const {
    const auto& parts = _page.page == "terms"     ? config.ombrixTermsOfServiceUrl
                        : _page.page == "privacy" ? config.ombrixPrivacyPolicyUrl
                                                  : config.ombrixEndUserLicenceAgreementUrl;
    std::string url = fmt::to_string(fmt::join(parts, ","));
    replaceFirst(url, "%locale%", sorbel::TextLocalizer::current()->getText("locale"));
    replaceFirst(url, "%platform%", sorbel::BuildGlobalProperties::isIOS() ? "OTHER" : "GM");
    return url;
}

void ShowSupportTicketCommand::execute() {
    using platform::percentEncoded;
    const platform::Device& device = platform::Device::current();
    bus().dispatchEvent(sorbel::EventOf(
        ShowWebPage{.url = fmt::format("web/customer-service/support-ticket?orxId={}&platform={}&locale={}&device={}",
                                       percentEncoded(_account->orxId()), _platform->getDevicePlatform(),
                                       percentEncoded(sorbel::TextLocalizer::current()->currentLanguage()),
                                       percentEncoded(device.manufacturer + '_' + device.operatingSystem)),
                    .isOutside = _isOutside}));
}

} // namespace brisnel
