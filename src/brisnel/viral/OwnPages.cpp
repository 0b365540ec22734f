/*
 * Opens the game's own pages, on Facebook and in the app stores, and asks whether the player likes
 * the former. The addresses and ids come from viral_config, so the commands do their work in its
 * callback. The services are looked up there too, which is why these callbacks hold no command.
 * The menu button gets its label by way of the bus: askForLikes raises GetFacebookLikes, and
 * FacebookLikes brings the answer.
 */
#include "brisnel/viral/OwnPages.h"

#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "brisnel/common/rest/PageAddress.h"
#include "brisnel/config/ConfigService.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"

#include <algorithm>

namespace brisnel {
namespace {

/// Empty when there is none.
std::string fanPageIdIn(const proto::ViralConfig& config) {
    // Takes the first Facebook entry; later ones are ignored.
    const auto page = std::ranges::find(config.fanPages, proto::ViralConfig::FACEBOOK,
                                        [](const auto& known) { return *known.network; });
    return page == config.fanPages.end() ? "" : *page->pageId;
}

using Store = proto::ViralConfig::AppStoreType;

// A platform that isn't named here gets the last store, so the result is a valid type for any
// input.
Store storeOf(ClientPlatform platform) {
    return platform == ClientPlatform::ANDROID_AMAZON   ? Store::KINDLE
           : platform == ClientPlatform::ANDROID_GOOGLE ? Store::GOOGLE
           : platform == ClientPlatform::IOS            ? Store::IOS
                                                        : Store::OMBRIXMOBILE;
}

void openPage(const std::string& address) {
    DisplayGlobalContext::screenManager().stage().openPage(address);
}

} // namespace

void askForLikes(const Callback<void(std::shared_ptr<const proto::ViralConfig>)>& onAsked) {
    const auto ask = [onAsked](std::shared_ptr<const proto::ViralConfig> config) {
        // The caller gets the configuration first and can keep it for the moment when the likes
        // arrive, as LikePrompt does.
        onAsked(config);
        Shared<Bus>()->tell(GetFacebookLikes{fanPageIdIn(*config)});
    };
    Shared<ConfigService>()->getConfig<proto::ViralConfig>("viral_config", ask, [] {});
}

void OpenFacebookFanPageCommand::execute() {
    Shared<ConfigService>()->getConfig<proto::ViralConfig>("viral_config", [](const auto& config) {
        const std::string pageId = fanPageIdIn(*config);
        const std::string inApplication = "fb://profile/" + pageId;
        // The application is tried first, with the page id as part of the address; a device that
        // can't open that gets the site's address with the same id at its end.
        const bool hasApplication = Shared<SorbelExtension>()->canOpenURL(inApplication, "com.facebook.katana");
        openPage(hasApplication ? inApplication
                                : addressOfPage(Shared<BuildConfigModel>()->facebookSiteUrl() + pageId));
    });
}

void FanPageButtonMediator::onRegister() {
    // Players who aren't signed in to Facebook cause no request, and the label stays as it was.
    if (!_logins->isEndpointLoggedIn(LoginEndpointType::FACEBOOK))
        return;
    // Has to come before askForLikes, or a quick answer would find no listener.
    bus().on(bound<&FanPageButtonMediator::onLikes>(this));
    askForLikes();
}

void FanPageButtonMediator::onLikes(const FacebookLikes& likes) {
    // No entries means no like was found, so the button still invites one.
    view().setLabelText(likes.entries.empty() ? "btn_like" : "btn_visit");
}

void OpenAppStoreCommand::execute(const OpenAppStore& request) {
    // The request is captured by value, because the reference may be gone when the configuration
    // comes.
    Shared<ConfigService>()->getConfig<proto::ViralConfig>("viral_config", [request](const auto& config) {
        const Store wanted = storeOf(Shared<DevicePlatformService>()->getDevicePlatform());
        const auto store =
            std::ranges::find_if(config->appStores, [wanted](const auto& known) { return *known.type == wanted; });
        // A store that the configuration doesn't list opens nothing.
        if (store == config->appStores.end())
            return;
        // An update goes to updateUrl where the entry has one. Other purposes, and entries without
        // it, use url.
        const bool isElsewhere = request.purpose == OpenAppStore::Purpose::update && store->updateUrl.has();
        openPage(addressOfPage(isElsewhere ? store->updateUrl : store->url));
    });
}

} // namespace brisnel
