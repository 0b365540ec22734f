/*
 * Gathers the awards that a change moves, whatever its kind.
 */
#include "proto/SaveChange.h"

namespace proto {

Awards paymentOf(const Change& change) {
    Awards payment;
    visitDetails(change, [&](const auto& details) {
        // Details without a payment() leave it empty.
        if constexpr (requires { details.payment(); })
            payment = details.payment();
    });
    return payment;
}

} // namespace proto
