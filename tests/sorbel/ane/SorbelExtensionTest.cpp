/*
 * Checks what the extension tells of the device, once with a device profile in place and once with
 * no device code behind it, when texts are empty and numbers are -1.
 */
#include "sorbel/ane/SorbelExtension.h"

#include "platform/TemporaryStorage.h"
#include "platform/runtime/Device.h"

#include <gtest/gtest.h>

using namespace platform;
using sorbel::SorbelExtension;

TEST(SorbelExtension, TellsOfTheDevice) {
    // The current device is shared by the whole process, so the former one is put back at the end.
    // The checks are EXPECT, which go on after a failure and so reach that line.
    const Device former = std::exchange(Device::current(), Device::of(Device::Profile::amazon));
    const TemporaryStorage storage;
    const SorbelExtension extension;
    EXPECT_EQ(extension.manufacturer(), "Amazon");
    EXPECT_EQ(extension.versionCode(), 1);
    EXPECT_GT(extension.getTotalFreeDiskSpace(), 0);
    EXPECT_GE(extension.getTotalDiskSpace(), extension.getTotalFreeDiskSpace());
    EXPECT_TRUE(extension.canOpenURL("https://example.com/", ""));
    EXPECT_FALSE(extension.canOpenURL("fb://page/1", "some.package"));
    Device::current() = former;
}

TEST(SorbelExtension, HasAnAnswerWithoutTheDevicesCode) {
    constexpr const char* id = "com.ombrix.sorbel.ane.SorbelExtension";
    Extension::provide(id, "", nullptr);
    const SorbelExtension extension;
    // The joined text is empty only if both parts are.
    EXPECT_EQ(extension.model() + extension.imei(), "");
    EXPECT_EQ(extension.versionCode(), -1);
    EXPECT_EQ(extension.getTotalFreeDiskSpace(), -1);
    EXPECT_FALSE(extension.canOpenURL("https://example.com/", ""));
    Extension::withdraw(id, "");
}
