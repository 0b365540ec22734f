#pragma once

#include <string>
#include <string_view>

namespace platform {

/// The signature, in base64, that the simulated stores give to what they have sold.
///
/// All devices of this user share one key, as they would share a platform's. It is made when it is first needed, in the
/// folder "simulated-store" of the user's data; whoever checks receipts reads "receipt-key.public" there.
std::string signReceipt(std::string_view receipt);

} // namespace platform
