#include "platform/extension/Extension.h"

#include "platform/ads/AdNetwork.h"
#include "platform/billing/Stores.h"
#include "platform/core/Find.h"
#include "platform/extension/ActivityFocus.h"
#include "platform/extension/DeviceInformation.h"
#include "platform/extension/NativeAlert.h"
#include "platform/extension/PushMessages.h"
#include "platform/extension/Trackers.h"
#include "platform/facebook/Facebook.h"
#include "platform/googlegames/GoogleGames.h"
#include "platform/runtime/Device.h"
#include "platform/runtime/Error.h"
#include "platform/runtime/Loop.h"

#include <fmt/format.h>

#include <algorithm>

namespace platform {
namespace {

using Profile = Device::Profile;

/// The extensions of the simulated devices.
struct Simulated {
    std::string_view id;
    std::string_view contextType;
    std::vector<Profile> profiles;
    std::shared_ptr<Extension> (*make)();
};

template <class T>
std::shared_ptr<Extension> make() {
    return create<T>();
}

const std::vector<Simulated>& simulatedExtensions() {
    using enum Profile;
    static const std::vector<Profile> play = {android, amazon}, withPush = {android, ios},
                                      mobile = {android, amazon, ios}, real = {desktop, android, amazon, ios},
                                      all = {desktop, android, amazon, ios, emulator};
    static const std::vector<Simulated> extensions = {
        {"com.ombrix.sorbel.ane.SorbelExtension", "", all, make<DeviceInformation>},
        {"com.ombrix.deviceid", "", all, make<DeviceId>},
        {"com.ombrix.nativealert", "", real, make<NativeAlert>},
        {"com.ombrix.push", "", withPush, make<PushMessages>},
        {"com.ombrix.androidutils", "ActivityHandler", play, make<ActivityFocus>},
        {"com.ombrix.facebook", "", real, make<Facebook>},
        {"com.ombrix.sorbel.googlegames", "", withPush, make<GoogleGames>},
        {"com.ombrix.sorbel.mtx", "", play, make<GooglePlayBilling>},
        {"com.ombrix.amazonstore", "", {amazon}, make<AmazonBilling>},
        {"com.ombrix.BurstlyCaldraExtension", "", mobile, make<AdNetwork>},
        {"com.ombrix.mobileapptracker", "", mobile, make<MobileAppTrackerService>},
        {"com.ombrix.fiksu", "", mobile, make<FiksuService>},
        {"com.ombrix.sorbel.nanigans", "", mobile, make<NanigansTracker>},
        {"com.ombrix.appstore", "", {ios}, make<AppStoreBilling>},
    };
    return extensions;
}

using Key = std::pair<std::string, std::string>;

std::map<Key, Extension::Factory>& provided() {
    static std::map<Key, Extension::Factory> factories;
    return factories;
}

} // namespace

std::shared_ptr<Extension> Extension::open(std::string_view id, std::string_view contextType) {
    if (const Factory* own = findIn(provided(), Key(id, contextType)))
        return *own ? (*own)() : nullptr;
    const Profile device = Device::current().profile;
    for (const Simulated& entry : simulatedExtensions())
        if (entry.id == id && entry.contextType == contextType &&
            std::count(entry.profiles.begin(), entry.profiles.end(), device) > 0)
            return entry.make();
    return nullptr;
}

void Extension::provide(std::string_view id, std::string_view contextType, Factory factory) {
    provided()[Key(id, contextType)] = std::move(factory);
}

void Extension::withdraw(std::string_view id, std::string_view contextType) {
    provided().erase(Key(id, contextType));
}

Value Extension::call(std::string_view name, std::initializer_list<Value> arguments) {
    const Entry* entry = findIn(_functions, name);
    if (!entry)
        throw Error(fmt::format("The extension has no function {}", name));
    std::vector<Value> all = arguments;
    all.resize(std::max(all.size(), entry->arguments));
    return entry->function(all);
}

void Extension::add(std::string name, std::size_t arguments, Function function) {
    _functions[std::move(name)] = {arguments, std::move(function)};
}

void Extension::report(std::string code, std::string level) {
    Loop::current().post(Callback<void()>(
        bound(this, [this, code = std::move(code), level = std::move(level)] { status.dispatch(code, level); })));
}

} // namespace platform
