#pragma once

#include "brisnel/common/rest/GameServerCommand.h"
#include "brisnel/common/rest/StartRequestCommand.h"
#include "brisnel/config/ConfigIndex.h"

namespace brisnel {

/// Gets the index of the configurations. From then on they can be asked for.
class GetConfigIndexCommand : public platform::Described<GetConfigIndexCommand, StartRequestCommand> {
public:
    static constexpr const char* CONFIG_INDEX_LOADED = "GetConfigIndexCommand_Loaded";

    using Described::Described;

protected:
    void processResponse(const sorbel::RestAnswer& answer) override;
    void read(const sorbel::RestAnswer& answer) override;
    void onSuccessHandler(const sorbel::RestAnswer& answer) override;

private:
    ConfigIndex _index;
};

/// Gets a configuration from the game server. The sender of the event, which is the configuration service, deals with
/// failures by itself.
class GetConfigurationServerCommand : public platform::Described<GetConfigurationServerCommand, GameServerCommand> {
public:
    using Described::Described;

protected:
    void onAnswer(const sorbel::RestAnswer& answer) override;
};

} // namespace brisnel
