/*
 * Runs the first-start command twice on one storage. Without its marker file the command removes
 * the stored secret and writes the file; with it, the secret stays.
 */
#include "brisnel/init/InstallationCommands.h"
#include "platform/TemporaryStorage.h"
#include "platform/context/Context.h"
#include "platform/files/KeyStore.h"

#include <gmock/gmock.h>

using platform::KeyStore;

TEST(FlagFirstTimeRunTest, ForgetsTheSecretsOfAnEarlierInstallation) {
    const TemporaryStorage storage;
    const auto context = platform::create<platform::Context>();
    const auto start = [&] { context->commandMap()->execute<brisnel::FlagFirstTimeRunCommand>(); };
    KeyStore().set("anon-secret", "old");
    start();
    EXPECT_EQ(KeyStore().get("anon-secret"), std::nullopt);
    EXPECT_THAT(platform::files::read(storage / "FirstTimePlay.bin"), testing::StartsWith("First time play : "));
    KeyStore().set("anon-secret", "own");
    // The marker is there now, so this secret belongs to the present installation.
    start();
    EXPECT_EQ(KeyStore().get("anon-secret"), "own");
}
