/*
 * Reads the build's properties and tells BuildConfigLoaded, or shows an error whose callback runs
 * the whole command again.
 */
#include "brisnel/init/LoadBuildConfigCommand.h"

#include "brisnel/common/FileUtils.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/error/ErrorHandlingService.h"

namespace brisnel {

void LoadBuildConfigCommand::execute() {
    try {
        _model->init(FileUtils::readProperties(files::applicationDirectory() / BUILD_CONFIG_PATH));
    } catch (const std::exception& error) {
        const auto self = sharedFrom(this);
        injector().get<ErrorHandlingService>()->displayInstallationError(error.what(), [self] { self->execute(); });
        // Without this return, a failed attempt would tell BuildConfigLoaded as well.
        return;
    }
    bus().tell(BuildConfigLoaded{});
}

} // namespace brisnel
