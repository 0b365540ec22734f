/*
 * Fills in the requests that ask about or create links between game accounts and outside ones.
 * Each command runs the base populate() and then adds its own values to data() or session(). The
 * two that act on a token share populateProof(), while GetLinkCommand names an account id and its
 * network.
 */
#include "brisnel/account/AccountLinkCommands.h"

#include "brisnel/common/auth/AuthService.h"

namespace brisnel {

using Link = proto::AccountLinkDefinition;

std::optional<Link::Network> networkOf(LoginEndpointType type) {
    switch (type) {
    case LoginEndpointType::FACEBOOK:
        return Link::FACEBOOK;
    case LoginEndpointType::GOOGLE:
        return Link::GOOGLE_PLAY;
    default:
        return {};
    }
}

void GetLinkCommand::populate() {
    // Checked before anything is filled in, so an unsupported type throws with the request still
    // untouched.
    const auto network = networkOf(accountType());
    if (!network)
        throw std::invalid_argument("Network Not Supported");
    AccountLinkCommand::populate();
    populateRequestDataWithProtobufAcceptHeader();
    const Link link{.externalId = data().get("accountId").text(), .networkName = *network};
    data().set("accountLinkDefinitions", proto::write(proto::AccountLinkDefinitions{.accountLinkDefinitions = {link}}));
}

void AccountLinkCommand::populateProof() {
    // GOOGLE goes out as "googleplus", each other type by its nameOf().
    session().set("accountType",
                  accountType() == LoginEndpointType::GOOGLE ? "googleplus" : std::string(nameOf(accountType())));
    data().set("createLinkRequest",
               proto::write(proto::CreateLinkRequest{.accountToken = data().get("accountToken").text()}));
}

void GetLinkedGameCommand::populate() {
    AccountLinkCommand::populate();
    populateRequestDataWithProtobufAcceptHeader();
    populateProof();
}

void CreateLinkCommand::populate() {
    AccountLinkCommand::populate();
    session().set("orxId", shared<AuthService>().orxId());
    populateProof();
}

} // namespace brisnel
