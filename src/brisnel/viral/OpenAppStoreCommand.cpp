/*
 * Opens the store page that suits the device. The platform is mapped to a store type, and the
 * entry of that type in viral_config gives the address. Without such an entry nothing opens.
 */
#include "brisnel/viral/OpenAppStoreCommand.h"

#include "brisnel/common/events/ViralEvents.h"
#include "brisnel/common/rest/PageAddress.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"

#include <algorithm>

namespace brisnel {
namespace {

using Store = proto::ViralConfig::AppStoreType;

// Platforms other than the three named fall through to the last store, so a new one with its own
// store needs a branch here.
Store storeOf(ClientPlatform platform) {
    return platform == ClientPlatform::ANDROID_AMAZON   ? Store::KINDLE
           : platform == ClientPlatform::ANDROID_GOOGLE ? Store::GOOGLE
           : platform == ClientPlatform::IOS            ? Store::IOS
                                                        : Store::OMBRIXMOBILE;
}

} // namespace

void OpenAppStoreCommand::execute() {
    // The callback needs the command's _platform, so it holds the command until the configuration
    // comes.
    const auto self = sharedFrom(this);
    injector().get<ConfigService>()->getConfig<proto::ViralConfig>(
        "viral_config", [self](std::shared_ptr<const proto::ViralConfig> config) { self->open(*config); });
}

void OpenAppStoreCommand::open(const proto::ViralConfig& config) const {
    const Store wanted = storeOf(_platform->getDevicePlatform());
    // Entries are searched in the order of the configuration, and the first match is taken.
    const auto store =
        std::ranges::find_if(config.appStores, [wanted](const auto& known) { return *known.type == wanted; });
    if (store != config.appStores.end())
        DisplayGlobalContext::screenManager().stage().openPage(addressOfPage(store->url));
}

} // namespace brisnel
