#pragma once

#include "brisnel/common/rest/StartRequestCommand.h"
#include "proto/Bootstrap.h"

namespace brisnel {

/// Asks the game server for what the client has to know first, and then has both indexes loaded, side by side.
class RequestBootstrapCommand : public platform::Described<RequestBootstrapCommand, StartRequestCommand> {
public:
    /// The indexes and all that comes with them are there.
    static constexpr const char* COMPLETE = "RequestBootstrapCommand_COMPLETE";

    using Described::Described;

protected:
    void populate() override;
    void read(const sorbel::RestAnswer& answer) override;
    void onSuccessHandler(const sorbel::RestAnswer& answer) override;

private:
    std::shared_ptr<const proto::BootStrapConfig> _config;
};

} // namespace brisnel
