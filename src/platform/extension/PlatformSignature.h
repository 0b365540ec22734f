#pragma once

#include <string>
#include <string_view>

namespace platform {

// What the simulated services of a platform prove to our servers.
//
// All devices of this user share one key, as they would share a platform's. It is made when it is first needed, in the
// folder "simulated-store" of the user's data; whoever checks signatures reads "receipt-key.public" there.

/// The signature, in base64, that the stores give to what they have sold.
std::string signReceipt(std::string_view receipt);

/// The access token of who is signed in with a network: "google" or "facebook". It can stand in an address, and is good
/// for an hour. Empty while the key can't be read.
std::string signAccess(std::string_view network, std::string_view accountId);

} // namespace platform
