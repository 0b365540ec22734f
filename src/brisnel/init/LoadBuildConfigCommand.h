#pragma once

#include "brisnel/common/model/BuildConfigModel.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Reads the build's properties into the model, and tells so. The start-up goes on from there.
class LoadBuildConfigCommand : public platform::Described<LoadBuildConfigCommand, platform::Command> {
public:
    static constexpr const char* BUILD_CONFIG_PATH = "config/build-config.properties";
    static constexpr const char* BRISNEL_PROPERTIES_LOADED = "BrisnelPropertiesLoaded";

    explicit LoadBuildConfigCommand(std::shared_ptr<BuildConfigModel> model) : _model(std::move(model)) {}

    void execute() override;

private:
    std::shared_ptr<BuildConfigModel> _model;
};

} // namespace brisnel
