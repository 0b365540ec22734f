#include "platform/extension/Extension.h"

#include "platform/ads/AdNetwork.h"
#include "platform/billing/Stores.h"
#include "platform/extension/ActivityFocus.h"
#include "platform/extension/DeviceId.h"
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

const Simulated simulated[] = {
    {"com.ombrix.sorbel.ane.SorbelExtension",
     "",
     {Profile::desktop, Profile::android, Profile::amazon, Profile::ios, Profile::emulator},
     make<DeviceInformation>},
    {"com.ombrix.deviceid",
     "",
     {Profile::desktop, Profile::android, Profile::amazon, Profile::ios, Profile::emulator},
     make<DeviceId>},
    {"com.ombrix.nativealert",
     "",
     {Profile::desktop, Profile::android, Profile::amazon, Profile::ios},
     make<NativeAlert>},
    {"com.ombrix.push", "", {Profile::android, Profile::ios}, make<PushMessages>},
    {"com.ombrix.androidutils", "ActivityHandler", {Profile::android, Profile::amazon}, make<ActivityFocus>},
    {"com.ombrix.facebook", "", {Profile::desktop, Profile::android, Profile::amazon, Profile::ios}, make<Facebook>},
    {"com.ombrix.sorbel.googlegames", "", {Profile::android, Profile::ios}, make<GoogleGames>},
    {"com.ombrix.sorbel.mtx", "", {Profile::android, Profile::amazon}, make<GooglePlayBilling>},
    {"com.ombrix.amazonstore", "", {Profile::amazon}, make<AmazonBilling>},
    {"com.ombrix.BurstlyCaldraExtension", "", {Profile::android, Profile::amazon, Profile::ios}, make<AdNetwork>},
    {"com.ombrix.mobileapptracker",
     "",
     {Profile::android, Profile::amazon, Profile::ios},
     make<MobileAppTrackerService>},
    {"com.ombrix.fiksu", "", {Profile::android, Profile::amazon, Profile::ios}, make<FiksuService>},
    {"com.ombrix.sorbel.nanigans", "", {Profile::android, Profile::amazon, Profile::ios}, make<NanigansTracker>},
    {"com.ombrix.appstore", "", {Profile::ios}, make<AppStoreBilling>},
};

using Key = std::pair<std::string, std::string>;

std::map<Key, Extension::Factory>& provided() {
    static std::map<Key, Extension::Factory> factories;
    return factories;
}

} // namespace

std::shared_ptr<Extension> Extension::open(std::string_view id, std::string_view contextType) {
    if (const auto own = provided().find(Key(id, contextType)); own != provided().end())
        return own->second ? own->second() : nullptr;
    const Profile device = Device::current().profile;
    for (const Simulated& entry : simulated)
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
    const auto entry = _functions.find(name);
    if (entry == _functions.end())
        throw Error(fmt::format("The extension has no function {}", name));
    std::vector<Value> all = arguments;
    all.resize(std::max(all.size(), entry->second.arguments));
    return entry->second.function(all);
}

void Extension::add(std::string name, std::size_t arguments, Function function) {
    _functions[std::move(name)] = {arguments, std::move(function)};
}

void Extension::report(std::string code, std::string level) {
    Loop::current().post(Callback<void()>(
        bound(this, [this, code = std::move(code), level = std::move(level)] { status.dispatch(code, level); })));
}

} // namespace platform
