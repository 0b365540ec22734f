#pragma once

#include <string>
#include <string_view>

namespace platform {

// What the simulated services of a platform prove to our servers.
//
// The key is made when it is first needed.

/// The signature, in base64, that the stores give to what they have sold.
std::string signReceipt(std::string_view receipt);

/// The access token of who is signed in with a network: "google" or "facebook". It can stand in an address, and is good
/// for an hour. Empty while the key can't be read.
std::string signAccess(std::string_view network, std::string_view accountId);

} // namespace platform
