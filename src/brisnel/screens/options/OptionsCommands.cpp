#include "brisnel/screens/options/OptionsCommands.h"

#include "brisnel/common/auth/AuthService.h"
#include "platform/context/CommandMap.h"

namespace brisnel {

void LoadOptionsConfigCommand::execute() {
    // From now on, they change with the account. Mapping a second time changes nothing.
    commandMap().map<LoadOptionsConfigCommand, Authenticated>();
    if (_options->loadConfig(_account->value))
        return apply();
    const auto load = [self = sharedFrom(this)] { self->loadDefaults(); };
    // The sound can be there before the server has told what configurations there are.
    if (injector().get<ProtobufConfigService>()->isInitialized())
        load();
    else
        bus().once<ConfigServiceInitialized>(load);
}

void LoadOptionsConfigCommand::loadDefaults() {
    const auto self = sharedFrom(this);
    const auto take = [self](const proto::OptionsConfig& config) {
        self->_options->initWithConfig(config);
        self->apply();
    };
    injector().get<ProtobufConfigService>()->getConfig<proto::OptionsConfig>(
        "options_config", [take](auto config) { take(*config); }, [take] { take({}); });
}

void EnableReturnToLobbyCommand::execute(const EnableReturnToLobby& button) {
    _options->returnToLobbyButtonEnabled = button.isEnabled;
    if (!button.suiteId.empty())
        _options->currentSuiteId = button.suiteId;
}

} // namespace brisnel
