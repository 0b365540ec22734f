#include "brisnel/init/LoadBuildConfigCommand.h"
#include "platform/context/Context.h"
#include "platform/files/Files.h"

#include <gtest/gtest.h>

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
    context->bus()->addEventListener(LoadBuildConfigCommand::BRISNEL_PROPERTIES_LOADED, [&] { ++loads; });

    files::setApplicationDirectory(folder / "elsewhere");
    context->commandMap()->execute<LoadBuildConfigCommand>();
    EXPECT_EQ(loads, 0);

    files::setApplicationDirectory(folder);
    context->commandMap()->execute<LoadBuildConfigCommand>();
    EXPECT_EQ(loads, 1);
    EXPECT_EQ(model->clientVersion(), "1.0");
    EXPECT_EQ(model->devicePlatformRegion(), "US ");
    EXPECT_EQ(model->dlcSuffix(), "");

    files::setApplicationDirectory(former);
    std::filesystem::remove_all(folder);
}
