/*
 * Leads players to the game's Facebook page and finds out whether they like it. The page id comes
 * from viral_config, which is handed to callbacks, so the work goes on there.
 * FanPageButtonMediator uses askForLikes to raise GetFacebookLikes and sets the button's label
 * when FacebookLikes comes back on the bus.
 */
#include "brisnel/viral/FanPage.h"

#include "brisnel/common/rest/PageAddress.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"

#include <algorithm>

namespace brisnel {

namespace {

/// Empty when there is none.
std::string fanPageIdIn(const proto::ViralConfig& config) {
    // The first Facebook entry wins if the configuration lists several.
    const auto page = std::ranges::find(config.fanPages, proto::ViralConfig::FACEBOOK,
                                        [](const auto& known) { return *known.network; });
    return page == config.fanPages.end() ? "" : *page->pageId;
}

} // namespace

void askForLikes(const Callback<void(std::shared_ptr<const proto::ViralConfig>)>& onAsked) {
    const auto ask = [onAsked](std::shared_ptr<const proto::ViralConfig> config) {
        // Comes before the request, so that a caller who keeps the configuration has it by the
        // time the likes arrive.
        onAsked(config);
        Shared<Bus>()->tell(GetFacebookLikes{fanPageIdIn(*config)});
    };
    Shared<ConfigService>()->getConfig<proto::ViralConfig>("viral_config", ask, [] {});
}

void OpenFacebookFanPageCommand::execute() {
    // Keeps the command alive until the configuration is there.
    const auto self = sharedFrom(this);
    _configs->getConfig<proto::ViralConfig>(
        "viral_config", [self](std::shared_ptr<const proto::ViralConfig> config) { self->open(fanPageIdIn(*config)); });
}

void OpenFacebookFanPageCommand::open(const std::string& pageId) const {
    const std::string inApplication = "fb://profile/" + pageId;
    const bool hasApplication = _device->canOpenURL(inApplication, "com.facebook.katana");
    DisplayGlobalContext::screenManager().stage().openPage(
        hasApplication ? inApplication : addressOfPage(_build->facebookSiteUrl() + pageId));
}

void FanPageButtonMediator::onRegister() {
    // Without a Facebook login nothing is asked, and the button keeps the label it has.
    if (!_logins->isEndpointLoggedIn(LoginEndpointType::FACEBOOK))
        return;
    // Listening starts before the question is put, so that the answer can't be missed.
    bus().on(bound<&FanPageButtonMediator::onLikes>(this));
    askForLikes();
}

void FanPageButtonMediator::onLikes(const FacebookLikes& likes) {
    view().setLabelText(likes.entries.empty() ? "btn_like" : "btn_visit");
}

} // namespace brisnel
