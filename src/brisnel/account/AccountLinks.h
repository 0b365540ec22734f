#pragma once

#include "brisnel/common/auth/SignInWay.h"
#include "brisnel/common/rest/HttpStatus.h"
#include "brisnel/common/rest/Server.h"

namespace brisnel {

/// Asks which account of the game somebody in another network has, and whom of that network the player is linked with.
struct GetLinks {
    static constexpr const char* endpoint = "get_link";
    static constexpr auto session = Server::Session::present;
    using Answer = proto::AccountLinkDefinitions;
    LoginEndpointType network;
    std::string accountId;

    void write(Record& values) const {
        const proto::AccountLinkDefinition link{.externalId = accountId, .networkName = wayOf(network).linkedNetwork};
        values.set("accountLinkDefinitions",
                   proto::write(proto::AccountLinkDefinitions{.accountLinkDefinitions = {link}}));
    }
};

/// What proves who the player is in another network.
struct AccountProof {
    LoginEndpointType network;
    std::string accessToken;

    void write(Record& values) const {
        values.set("accountType", wayOf(network).linkedAccount);
        values.set("createLinkRequest", proto::write(proto::CreateLinkRequest{.accountToken = accessToken}));
    }
};

/// Asks what the player has in the game that the account there opens.
struct GetLinkedGame : AccountProof {
    static constexpr const char* endpoint = "get_linked_game";
    static constexpr auto session = Server::Session::present;
    using Answer = proto::GameSummary;
};

/// Links the account there with the one that is played.
struct CreateLink {
    static constexpr const char* endpoint = "create_link";
    static constexpr auto session = Server::Session::present;
    /// The other account is linked already.
    static constexpr int refusal = HTTP_409_CONFLICT;
    AccountProof proof;
    std::string player;

    void write(Record& values) const {
        proof.write(values);
        values.set("orxId", player);
    }
};

} // namespace brisnel
