#pragma once

#include "brisnel/common/model/BuildConfigModel.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Reads the build's properties into the model, and tells so. The start-up goes on from there.
class LoadBuildConfigCommand : public Described<LoadBuildConfigCommand, Command> {
public:
    static constexpr const char* BUILD_CONFIG_PATH = "config/build-config.properties";

    void execute() override;

private:
    Shared<BuildConfigModel> _model;
};

} // namespace brisnel
