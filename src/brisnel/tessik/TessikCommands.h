#pragma once

#include "brisnel/common/rest/RestServiceCommand.h"

namespace brisnel {

/// Asks the server who this device and its user are, unless that is known. Either way the game hears of it.
class CheckForTessikIdCommand : public platform::Described<CheckForTessikIdCommand, platform::Command> {
public:
    void execute() override;
};

/// The request for it. When it fails, the identity of an earlier run stands in, or the game asks again later.
class GetTessikIdCommand : public platform::Described<GetTessikIdCommand, RestServiceCommand> {
public:
    using Described::Described;

protected:
    void populate() override;
    void onSuccessHandler(const sorbel::RestAnswer& answer) override;
    void processHttpInternalServerError(const sorbel::RestAnswer& answer) override { processNetworkError(answer); }
    void processNetworkError(const sorbel::RestAnswer& answer) override;

private:
    void nameDevice();
};

} // namespace brisnel
