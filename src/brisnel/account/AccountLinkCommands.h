#pragma once

#include "brisnel/common/rest/RestServiceCommand.h"
#include "brisnel/login/LoginModel.h"
#include "proto/AccountLink.h"

namespace brisnel {

/// None for one that no account of the game can be linked with.
std::optional<proto::AccountLinkDefinition::Network> networkOf(LoginEndpointType type);

/// What is asked about links between accounts. Whoever asks deals with the answer, whatever it is.
class AccountLinkCommand : public platform::Described<AccountLinkCommand, RestServiceCommand> {
public:
    using Described::Described;

protected:
    void processResponse(const sorbel::RestAnswer&) override {}

    LoginEndpointType accountType() { return endpointTypeNamed(data().get("accountType").text()); }
    /// Sends the `accountToken`, which proves who the player is there.
    void populateProof();
};

/// Asks which account of the game the one with the `accountId` belongs to, and which of that network the player has
/// linked. The `accountType` is the name of the network.
class GetLinkCommand : public platform::Described<GetLinkCommand, AccountLinkCommand> {
public:
    using Described::Described;

protected:
    void populate() override;
};

/// Asks what the player has in the game that the account of the `accountToken` opens.
class GetLinkedGameCommand : public platform::Described<GetLinkedGameCommand, AccountLinkCommand> {
public:
    using Described::Described;

protected:
    void populate() override;
};

/// Links the account that the `accountToken` proves.
class CreateLinkCommand : public platform::Described<CreateLinkCommand, AccountLinkCommand> {
public:
    using Described::Described;

protected:
    void populate() override;
};

} // namespace brisnel
