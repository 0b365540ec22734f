#pragma once

#include "brisnel/common/auth/StoredCredentials.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/common/model/OptionsModel.h"
#include "brisnel/config/ProtobufConfigService.h"
#include "platform/context/Command.h"
#include "sorbel/audio/AudioEngine.h"

namespace brisnel {

/// Loads the player's options, or those that everybody starts with, and sets the volume. Each account has its own.
class LoadOptionsConfigCommand : public Described<LoadOptionsConfigCommand, Command> {
public:
    void execute() override;

private:
    void loadDefaults();
    void apply() { _engine->setGlobalVolume(_options->volume()); }

    Shared<OrxId> _account;
    Shared<OptionsModel> _options;
    Shared<AudioEngine> _engine;
};

class EnableReturnToLobbyCommand : public CommandOn<EnableReturnToLobbyCommand, EnableReturnToLobby> {
public:
    void execute(const EnableReturnToLobby& button) override;

private:
    Shared<OptionsModel> _options;
};

} // namespace brisnel
