#include "brisnel/init/LoadBuildConfigCommand.h"

#include "brisnel/error/ErrorHandlingService.h"
#include "platform/files/Files.h"
#include "sorbel/core/TextUtils.h"

namespace brisnel {
namespace {

/// A line for each property: its key, "=" and its value, both as they stand.
BuildConfigModel::Properties readProperties(std::string_view text) {
    BuildConfigModel::Properties properties;
    for (std::string line : sorbel::split(text, '\n')) {
        if (line.ends_with('\r'))
            line.pop_back();
        const std::vector<std::string> parts = sorbel::split(line, '=');
        properties[parts[0]] = parts.size() > 1 ? parts[1] : "";
    }
    return properties;
}

} // namespace

void LoadBuildConfigCommand::execute() {
    try {
        _model->init(
            readProperties(platform::files::read(platform::files::applicationDirectory() / BUILD_CONFIG_PATH)));
    } catch (const std::exception& error) {
        const auto self = std::static_pointer_cast<Command>(shared_from_this());
        injector().get<ErrorHandlingService>()->displayInstallationError(error.what(), [self] { self->execute(); });
        return;
    }
    bus().dispatchEvent(platform::Event(BRISNEL_PROPERTIES_LOADED));
}

} // namespace brisnel
