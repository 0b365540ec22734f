/*
 * Turns account-link requests into Record values, with their protobuf messages serialized by
 * proto::write().
 */
#include "brisnel/account/AccountLinks.h"

namespace brisnel {

using Link = proto::AccountLinkDefinition;

Link::Network networkOf(LoginEndpointType type) {
    switch (type) {
    case LoginEndpointType::FACEBOOK:
        return Link::FACEBOOK;
    case LoginEndpointType::GOOGLE:
        return Link::GOOGLE_PLAY;
    default:
        throw std::invalid_argument("Network Not Supported");
    }
}

// networkOf() throws for a type other than FACEBOOK or GOOGLE before set() runs, so values stays
// unchanged then.
void GetLinks::write(Record& values) const {
    const Link link{.externalId = accountId, .networkName = networkOf(network)};
    values.set("accountLinkDefinitions", proto::write(proto::AccountLinkDefinitions{.accountLinkDefinitions = {link}}));
}

void AccountProof::write(Record& values) const {
    // networkOf() isn't asked here, so a type it would refuse is still written by its name.
    values.set("accountType", network == LoginEndpointType::GOOGLE ? "googleplus" : nameOf(network));
    values.set("createLinkRequest", proto::write(proto::CreateLinkRequest{.accountToken = accessToken}));
}

} // namespace brisnel
