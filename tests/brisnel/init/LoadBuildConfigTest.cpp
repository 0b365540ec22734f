/*
 * Loads the build configuration from a folder the test chooses, once from odd but readable lines
 * and once with the file missing. The application directory is shared by the whole process, so
 * both tests put it back.
 */
#include "brisnel/access/AccessFixture.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/init/InstallationCommands.h"
#include "platform/runtime/Device.h"

using namespace brisnel;
namespace files = platform::files;

TEST(LoadBuildConfigTest, ReadsTheLinesAsTheyStand) {
    const files::Path former = files::applicationDirectory();
    const files::Path folder = files::Path(testing::TempDir()) / "build_config";
    files::write(folder / LoadBuildConfigCommand::BUILD_CONFIG_PATH,
                 "client.version=0.9\r\ndevice.platform.region=US \nclient.version=1.0=2\n\ndlc.suffix");
    const auto context = platform::create<platform::Context>();
    const auto model = platform::create<BuildConfigModel>();
    context->injector()->mapValue(model);
    int loads = 0;
    context->bus()->on<BuildConfigLoaded>([&] { ++loads; });

    files::setApplicationDirectory(folder);
    context->commandMap()->execute<LoadBuildConfigCommand>();
    EXPECT_EQ(loads, 1);
    EXPECT_EQ(model->clientVersion(), "1.0");
    EXPECT_EQ(platform::Device::current().applicationVersion, "1.0");
    EXPECT_EQ(model->devicePlatformRegion(), "US ");
    EXPECT_EQ(model->dlcSuffix(), "");

    files::setApplicationDirectory(former);
    std::filesystem::remove_all(folder);
}

class DamagedInstallationTest : public AccessFixture {};

TEST_F(DamagedInstallationTest, TellsThePlayerAndTriesAgain) {
    const files::Path application = files::applicationDirectory();
    int loads = 0;
    context->bus()->on<BuildConfigLoaded>([&] { ++loads; });
    files::setApplicationDirectory(storage / "elsewhere");
    context->commandMap()->execute<LoadBuildConfigCommand>();
    EXPECT_EQ(alert(), "Game Files Missing");
    EXPECT_EQ(loads, 0);
    // Put back before the button is pressed, so that the new attempt finds the file.
    files::setApplicationDirectory(application);
    platform::NativeAlert::visible()->press();
    EXPECT_TRUE(waitFor([&] { return loads == 1; }));
}
