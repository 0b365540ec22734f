/*
 * Checks what the client says about its device: the platform's name, an id, and sizes in words.
 * The device and the provided extensions are shared by the whole process, so what a test changes
 * has to be put back. The fixture's destructor returns to the desktop profile, and the id test
 * withdraws its own extension.
 */
#include "platform/runtime/Device.h"

#include "brisnel/common/FileUtils.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "brisnel/deviceid/DeviceIdService.h"
#include "platform/TemporaryStorage.h"
#include "platform/extension/Extension.h"
#include "sorbel/core/BuildGlobalProperties.h"

#include <gtest/gtest.h>

using namespace brisnel;
using platform::Device;

namespace {

class DeviceTest : public testing::Test {
protected:
    ~DeviceTest() override { become(Device::Profile::desktop); }

    // The profile is changed first, so that the global properties are set up with the new device
    // current.
    static void become(Device::Profile profile) {
        Device::current() = Device::of(profile);
        sorbel::BuildGlobalProperties::setup(false, false);
    }

    TemporaryStorage storage;
};

} // namespace

TEST_F(DeviceTest, NamesThePlatform) {
    // Makes a new injector and service on each call, so that no answer is left over from the
    // profile before.
    const auto platform = [] {
        const auto injector = platform::create<platform::Injector>();
        injector->mapSingleton<sorbel::SorbelExtension>();
        return std::string(nameOf(injector->make<DevicePlatformService>()->getDevicePlatform()));
    };
    for (const auto& [profile, name] :
         {std::pair(Device::Profile::desktop, "UNKNOWN"), std::pair(Device::Profile::android, "ANDROID_GOOGLE"),
          std::pair(Device::Profile::amazon, "ANDROID_AMAZON"), std::pair(Device::Profile::ios, "IOS")}) {
        become(profile);
        EXPECT_EQ(platform(), name);
    }
    // The loop has ended with ios. The profile alone doesn't decide: the same amazon profile with
    // this model counts as ANDROID_GOOGLE.
    become(Device::Profile::amazon);
    Device::current().model = "Fire Phone";
    EXPECT_EQ(platform(), "ANDROID_GOOGLE");
}

TEST_F(DeviceTest, HasAnIdOfItsOwn) {
    const std::string id = DeviceIdService().deviceId();
    EXPECT_EQ(id.size(), 64);
    // Another service object gives the same id, so it is kept in the storage and not in the
    // object; a second storage gives a different one.
    EXPECT_EQ(DeviceIdService().deviceId(), id);
    {
        const TemporaryStorage other;
        EXPECT_NE(DeviceIdService().deviceId(), id);
    }
    platform::Extension::provide("com.ombrix.deviceid", "", nullptr);
    // An EXPECT and not an ASSERT, so that withdraw() is reached even when the comparison fails.
    EXPECT_EQ(DeviceIdService().deviceId(), "error-while-getting-id");
    platform::Extension::withdraw("com.ombrix.deviceid", "");
}

TEST_F(DeviceTest, WritesSizesForPeople) {
    using FileUtils::bytesToString;
    EXPECT_EQ(bytesToString(0), "0 bytes");
    EXPECT_EQ(bytesToString(1536), "1.5 Kb");
    EXPECT_EQ(bytesToString(150 << 20), "150 MB");
    // Fuzzy rounding goes up to full hundreds: exactly 300 MB stays, and a single byte more makes
    // it 400 MB.
    EXPECT_EQ(bytesToString(300 << 20, FileUtils::Rounding::fuzzy), "300 MB");
    EXPECT_EQ(bytesToString((300 << 20) + 1, FileUtils::Rounding::fuzzy), "400 MB");
    EXPECT_TRUE(FileUtils::hasSpaceAvailable(storage.directory(), 1));
    // The suffix is needed, as a plain int can't be shifted by 60.
    EXPECT_FALSE(FileUtils::hasSpaceAvailable(storage.directory(), 1ull << 60));
    EXPECT_FALSE(FileUtils::hasSpaceAvailable(storage / "nowhere", 1));
}
