#include "brisnel/init/InstallationCommands.h"

#include "brisnel/common/BrisnelFilePaths.h"
#include "brisnel/common/FileUtils.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "platform/core/Log.h"
#include "platform/files/KeyStore.h"
#include "platform/runtime/Device.h"

#include <unistd.h>

#include <ctime>

namespace brisnel {
namespace {

std::string dateAndTime() {
    const std::time_t time = std::time(nullptr);
    std::tm parts{};
    char text[64];
    std::strftime(text, sizeof text, "%x %X", localtime_r(&time, &parts));
    return text;
}

/// Whether the system lets the game write there at all, be there room or not.
bool mayWrite(const files::Path& directory) {
    return access(directory.c_str(), W_OK) == 0;
}

/// False when the next run would take itself for the first.
bool flagFirstTimeRun() {
    const files::Path marker = files::storageDirectory() / "FirstTimePlay.bin";
    if (exists(marker))
        return true;
    try {
        KeyStore().clear();
        // It lies beside the key store, which takes it along to the disk.
        files::write(marker, "First time play : " + dateAndTime(), files::Durable::soon);
        return true;
    } catch (const std::exception& error) {
        logError("{}", error.what());
        return false;
    }
}

} // namespace

void FlagFirstTimeRunCommand::execute() {
    flagFirstTimeRun();
}

void CheckMinSpaceCommand::execute() {
    const std::uint64_t needed = Shared<BrisnelFilePaths>()->minSpaceRequiredBytes();
    const auto again = [self = sharedFrom(this)] { self->execute(); };
    if (!mayWrite(files::storageDirectory()))
        Shared<ErrorHandlingService>()->displayRefusedFilesError(again);
    else if (FileUtils::hasSpaceAvailable(files::storageDirectory(), needed) && flagFirstTimeRun())
        bus().tell(SpaceChecked{});
    else
        // Twice as much, so that the player need not come back soon.
        Shared<ErrorHandlingService>()->displayNotEnoughSpaceError(2 * needed, again);
}

void LoadBuildConfigCommand::execute() {
    try {
        const Shared<BuildConfigModel> build;
        build->init(FileUtils::readProperties(files::applicationDirectory() / BUILD_CONFIG_PATH));
        // What a store would have told the device.
        Device::current().applicationVersion = build->clientVersion();
    } catch (const std::exception& error) {
        const auto self = sharedFrom(this);
        Shared<ErrorHandlingService>()->displayInstallationError(error.what(), [self] { self->execute(); });
        return;
    }
    bus().tell(BuildConfigLoaded{});
}

} // namespace brisnel
