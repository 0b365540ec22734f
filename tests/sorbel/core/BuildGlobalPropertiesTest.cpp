/*
 * Derives the build properties from a made-up device and from the flags given to setup, and checks
 * what the getters then answer. The device and the properties are both global to the process, so
 * the fixture keeps the former device and restores the two after every test. A test changes the
 * device first and calls setup next, after which the getters speak for the new device.
 */
#include "sorbel/core/BuildGlobalProperties.h"

#include "platform/runtime/Device.h"

#include <gtest/gtest.h>

using platform::Device;
using sorbel::BuildGlobalProperties;

namespace {

class BuildGlobalPropertiesTest : public testing::Test {
protected:
    // The device goes back before setup runs, so that the properties left for the next test are
    // derived from the real device and not from the last one tried.
    ~BuildGlobalPropertiesTest() override {
        Device::current() = former;
        BuildGlobalProperties::setup(false, false);
    }

    /// The names of the platform getters that answer true.
    static std::string platformOf(const Device& device) {
        Device::current() = device;
        BuildGlobalProperties::setup(false, false);
        // The names are joined in the order of the calls below, each with a trailing space, so an
        // expected string has to keep both: an iOS 5 device gives "ios ios5 mobile ".
        std::string answer;
        const auto add = [&](bool isSo, const char* name) { answer += isSo ? name : ""; };
        add(BuildGlobalProperties::isWeb(), "web ");
        add(BuildGlobalProperties::isDesktop(), "desktop ");
        add(BuildGlobalProperties::isAndroid(), "android ");
        add(BuildGlobalProperties::isIOS(), "ios ");
        add(BuildGlobalProperties::isIOS5(), "ios5 ");
        add(BuildGlobalProperties::isBlackBerry(), "blackberry ");
        add(BuildGlobalProperties::isMobile(), "mobile ");
        return answer;
    }

    // Initialised before a test body can assign another device, which is why the destructor can
    // rely on it.
    const Device former = Device::current();
};

} // namespace

TEST_F(BuildGlobalPropertiesTest, KnowsThePlatformOfEachProfile) {
    EXPECT_EQ(platformOf(Device::of(Device::Profile::desktop)), "desktop ");
    EXPECT_EQ(platformOf(Device::of(Device::Profile::android)), "android mobile ");
    EXPECT_EQ(platformOf(Device::of(Device::Profile::amazon)), "android mobile ");
    EXPECT_EQ(platformOf(Device::of(Device::Profile::ios)), "ios mobile ");
    // This reads what the setup for the iOS profile left behind, so it has to stand before the
    // next platformOf call.
    EXPECT_FALSE(BuildGlobalProperties::isRunningOnEmulator());
    EXPECT_EQ(platformOf(Device::of(Device::Profile::emulator)), "android mobile ");
    EXPECT_TRUE(BuildGlobalProperties::isRunningOnEmulator());
}

TEST_F(BuildGlobalPropertiesTest, ReadsTheRuntimesOwnWords) {
    Device device = Device::of(Device::Profile::ios);
    device.operatingSystem = "iPhone OS 5.1.1 iPad2,1";
    EXPECT_EQ(platformOf(device), "ios ios5 mobile ");
    // The operating system still names iPhone OS 5.1.1 here, yet the answer turns to Android: the
    // start of the runtime version outweighs it, and ios5 goes with it.
    device.runtimeVersion = "AND 1";
    EXPECT_EQ(platformOf(device), "android mobile ");
    device.runtimeVersion = "QNX 1";
    EXPECT_EQ(platformOf(device), "blackberry mobile ");
    device.runtimeVersion = "X";
    EXPECT_EQ(platformOf(device), "web ");
}

TEST_F(BuildGlobalPropertiesTest, DebugsOnlyInADevelopmentBuild) {
    Device::current().isDebugger = Device::current().tracesLines = true;
    BuildGlobalProperties::setup(true, false);
    EXPECT_FALSE(BuildGlobalProperties::isDebug() || BuildGlobalProperties::isDebugable());

    testing::internal::CaptureStderr();
    BuildGlobalProperties::setup(true);
    const std::string printed = testing::internal::GetCapturedStderr();
    // The printout is checked by its number of lines alone, so a property added to or taken from
    // it changes the 33.
    EXPECT_EQ(std::count(printed.begin(), printed.end(), '\n'), 33);
    EXPECT_TRUE(BuildGlobalProperties::isDebug() && BuildGlobalProperties::isDebugable());

    // Shutdown clears the debug and platform answers, while isDevelopment still answers true
    // afterwards.
    BuildGlobalProperties::shutdown();
    EXPECT_FALSE(BuildGlobalProperties::isDebug() || BuildGlobalProperties::isDesktop());
    EXPECT_TRUE(BuildGlobalProperties::isDevelopment());
}
