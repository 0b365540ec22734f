/*
 * Finds out who the device and its user are, and keeps asking until it has an answer. An identity
 * that is already set is only announced again. Otherwise the server is asked with whatever ids the
 * device can give, and a complete answer goes to TessikIdentity. On failure a cached identity is
 * used, and without one a timer runs the whole command anew.
 */
#include "brisnel/tessik/CheckForTessikIdCommand.h"

#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/common/rest/Server.h"
#include "brisnel/deviceid/DeviceIdService.h"
#include "brisnel/tessik/TessikIdentity.h"
#include "platform/context/CommandMap.h"
#include "platform/core/Digest.h"
#include "platform/tween/Playable.h"
#include "sorbel/ane/SorbelExtension.h"
#include "sorbel/core/BuildGlobalProperties.h"

namespace brisnel {
namespace {

constexpr double secondsToNextCheck = 300;

// Leaves the name out altogether, so the server doesn't get an empty value as if it were an id.
void setUnlessEmpty(Record& values, const char* name, const std::string& value) {
    if (!value.empty())
        values.set(name, value);
}

/// By as little as each kind of device can be told by.
void nameDevice(Record& values) {
    const Shared<SorbelExtension> device;
    const std::string& deviceId = Shared<DeviceIdService>()->deviceId();
    const bool isRealDevice = BuildGlobalProperties::isOnDevice();
    const std::string macAddress = isRealDevice ? device->macAddress() : "";
    // An empty address isn't hashed, since its hash would look like a real one and be the same for
    // every such device.
    const std::string macHash = macAddress.empty() ? "" : sha256(macAddress);
    if (BuildGlobalProperties::isIOS()) {
        // A real device with iOS 5 or 6 is named by the hash instead of the idfv; simulators and
        // other versions send the idfv.
        if (isRealDevice && (BuildGlobalProperties::isIOS5() || BuildGlobalProperties::isIOS6()))
            setUnlessEmpty(values, "macHash", macHash);
        else
            values.set("idfv", deviceId);
        return;
    }
    values.set("androidId", deviceId);
    if (isRealDevice) {
        setUnlessEmpty(values, "macHash", macHash);
        setUnlessEmpty(values, "imei", device->imei());
        setUnlessEmpty(values, "meid", device->meid());
    }
}

struct GetIdentity {
    static constexpr const char* endpoint = "tessikId";
    static constexpr auto session = Server::Session::none;
    struct Answer {
        std::string deviceId;
        std::string userId;
    };

    static void write(Record& values) {
        values.set("device_region", Shared<BuildConfigModel>()->devicePlatformRegion());
        nameDevice(values);
    }
    static Answer read(const RestAnswer& answer) {
        const Answer identity{textIn(*answer.json, "ombrixDeviceId"), textIn(*answer.json, "uid")};
        // Half an identity is refused, so setIdentity isn't reached with an empty id.
        if (identity.deviceId.empty() || identity.userId.empty())
            throw Error("The identity lacks the device or its user");
        return identity;
    }
};

} // namespace

void CheckForTessikIdCommand::execute() {
    if (injector().get<TessikIdentity>()->isSet())
        return bus().tell(TessikIdentitySet{});
    // The answer comes after execute has returned; the callbacks hold this pointer to keep the
    // command alive until then.
    const auto self = sharedFrom(this);
    server().ask(
        GetIdentity{},
        [self](const GetIdentity::Answer& identity) {
            self->injector().get<TessikIdentity>()->setIdentity(identity.deviceId, identity.userId);
        },
        [self] {
            if (!self->injector().get<TessikIdentity>()->setCachedIdentityIfAvailable())
                self->askAgainLater();
        });
}

void CheckForTessikIdCommand::askAgainLater() {
    // The callback holds the command map and not this command, which may be gone after 300
    // seconds. A fresh command then starts from the top.
    delayedCall(secondsToNextCheck,
                bound(&commandMap(), [&commands = commandMap()] { commands.execute<CheckForTessikIdCommand>(); }));
}

} // namespace brisnel
