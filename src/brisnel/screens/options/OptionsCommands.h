#pragma once

#include "brisnel/common/auth/StoredCredentials.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/common/model/OptionsModel.h"
#include "brisnel/config/ProtobufConfigService.h"
#include "platform/context/Command.h"
#include "sorbel/audio/AudioEngine.h"

namespace brisnel {

/// Loads the player's options, or those that everybody starts with, and sets the volume. Each account has its own.
class LoadOptionsConfigCommand : public platform::Described<LoadOptionsConfigCommand, platform::Command> {
public:
    void execute() override;

private:
    void loadDefaults();
    void apply() { _engine->setGlobalVolume(_options->volume()); }

    platform::Shared<OrxId> _account;
    platform::Shared<OptionsModel> _options;
    platform::Shared<ProtobufConfigService> _configs;
    platform::Shared<sorbel::AudioEngine> _engine;
};

class EnableReturnToLobbyCommand : public platform::CommandOn<EnableReturnToLobbyCommand, EnableReturnToLobby> {
public:
    void execute(const EnableReturnToLobby& button) override;

private:
    platform::Shared<OptionsModel> _options;
};

} // namespace brisnel
