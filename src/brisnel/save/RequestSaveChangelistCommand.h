#pragma once

#include "brisnel/common/rest/GameServerCommand.h"

namespace brisnel {

/// Sends the save service's changes, and tells what came of it. The service alone decides when to send them again: so
/// the command never waits, nor repeats itself.
class RequestSaveChangelistCommand : public platform::Described<RequestSaveChangelistCommand, GameServerCommand> {
public:
    using Described::Described;

protected:
    void populate() override;

    void onSuccessHandler(const sorbel::RestAnswer& answer) override;
    void processHttpAccepted(const sorbel::RestAnswer& answer) override;
    void processHttpUnauthorized(const sorbel::RestAnswer& answer) override;
    void processHttpConflict(const sorbel::RestAnswer& answer) override;
    void processHttpInternalServerError(const sorbel::RestAnswer& answer) override;
    void processNetworkError(const sorbel::RestAnswer& answer) override;

    void queueGameServerCommand() override {}
    void redispatchSourceEvent() override {}
    void onReauthenticationFailed() override {}

private:
    void tell(const char* outcome, const sorbel::RestAnswer& answer);
};

} // namespace brisnel
