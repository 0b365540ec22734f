/*
 * Gets the identity of the device and its user in two steps: one command checks whether it is
 * known and otherwise sends an event for the request, the other fills in the request and handles
 * its answer. A failed request falls back on the cached identity, or else leads back to the check
 * after a delay.
 */
#include "brisnel/tessik/TessikCommands.h"

#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/deviceid/DeviceIdService.h"
#include "brisnel/tessik/TessikIdentity.h"
#include "platform/context/CommandMap.h"
#include "platform/core/Digest.h"
#include "platform/tween/Playable.h"
#include "sorbel/ane/SorbelExtension.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/core/DataEvent.h"

namespace brisnel {
namespace {

using sorbel::BuildGlobalProperties;
using sorbel::RestAnswer;

constexpr double secondsToNextCheck = 300;

} // namespace

void CheckForTessikIdCommand::execute() {
    if (injector().get<TessikIdentity>()->isSet())
        bus().tell(TessikIdentitySet{});
    else
        bus().dispatchEvent(RestServiceCommandEvent(RestServiceCommandEvent::GET_TESSIK_ID));
}

void GetTessikIdCommand::populate() {
    RestServiceCommand::populate();
    data().set("device_region", shared<BuildConfigModel>().devicePlatformRegion());
    nameDevice();
}

void GetTessikIdCommand::nameDevice() {
    // Ids that the device can't give are left out of the request and not sent empty.
    const auto setUnlessEmpty = [this](const char* name, const std::string& value) {
        if (!value.empty())
            data().set(name, value);
    };
    const auto& device = shared<sorbel::SorbelExtension>();
    const std::string& deviceId = shared<DeviceIdService>().deviceId();
    const bool isRealDevice = !BuildGlobalProperties::isDesktop() && !BuildGlobalProperties::isRunningOnEmulator();
    const std::string macAddress = isRealDevice ? device.macAddress() : "";
    // Hashing an empty address would give the same plausible value for every device without one.
    const std::string macHash = macAddress.empty() ? "" : platform::sha256(macAddress);
    if (BuildGlobalProperties::isIOS()) {
        // The hash takes the place of the idfv only on real devices with iOS 5 or 6.
        if (isRealDevice && (BuildGlobalProperties::isIOS5() || BuildGlobalProperties::isIOS6()))
            setUnlessEmpty("macHash", macHash);
        else
            data().set("idfv", deviceId);
        return;
    }
    data().set("androidId", deviceId);
    // On a desktop or an emulator the androidId is all that is sent.
    if (isRealDevice) {
        setUnlessEmpty("macHash", macHash);
        setUnlessEmpty("imei", device.imei());
        setUnlessEmpty("meid", device.meid());
    }
}

void GetTessikIdCommand::onSuccessHandler(const RestAnswer& answer) {
    const std::string deviceId = sorbel::textIn(answer.json, "ombrixDeviceId");
    const std::string userId = sorbel::textIn(answer.json, "uid");
    // An answer that lacks either id is handled like a failed request, so it too ends in the
    // cached identity or another try.
    if (deviceId.empty() || userId.empty())
        processNetworkError(answer);
    else
        shared<TessikIdentity>().setIdentity(deviceId, userId);
}

void GetTessikIdCommand::processNetworkError(const RestAnswer&) {
    if (shared<TessikIdentity>().setCachedIdentityIfAvailable())
        return;
    // The map is captured because this command may no longer exist when the 300 seconds are over.
    // The check runs again first, so no request is sent if the identity has been set meanwhile.
    platform::delayedCall(secondsToNextCheck, bound(&commandMap(), [&commands = commandMap()] {
                              commands.execute<CheckForTessikIdCommand>();
                          }));
}

} // namespace brisnel
