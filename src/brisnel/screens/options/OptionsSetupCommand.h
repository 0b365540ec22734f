#pragma once

#include "brisnel/common/model/OptionsModel.h"
#include "brisnel/config/ProtobufConfigService.h"
#include "sorbel/audio/AudioEngine.h"
#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// Loads the player's options, or those that everybody starts with, and sets the volume.
class LoadOptionsConfigCommand : public platform::Described<LoadOptionsConfigCommand, platform::Command> {
public:
    void execute() override;

private:
    void loadDefaults();
    void apply() { _engine->setGlobalVolume(_options->volume()); }

    platform::Shared<OptionsModel> _options;
    platform::Shared<ProtobufConfigService> _configs;
    platform::Shared<sorbel::AudioEngine> _engine;
};

class EnableReturnToLobbyCommand : public platform::Described<EnableReturnToLobbyCommand, platform::Command> {
public:
    explicit EnableReturnToLobbyCommand(const sorbel::IDataEvent& event)
        : _enabled(event.get("enabled")), _suite(event.get("currentSuite")) {}

    void execute() override;

private:
    platform::Value _enabled;
    platform::Value _suite;
    platform::Shared<OptionsModel> _options;
};

class OptionsSetupCommand : public platform::Described<OptionsSetupCommand, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
