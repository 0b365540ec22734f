#include "brisnel/save/SaveDeltaHelper.h"

#include "proto/SaveChange.h"
#include "sorbel/core/ServerTime.h"

namespace brisnel {

void SaveDeltaHelper::batch(proto::Change change, Payment payment) {
    change.timestamp = nextTimestamp();
    _service->batchChange(change);
    if (payment == Payment::now)
        for (const proto::Award& award : paymentOf(change))
            _wallet->credit(award);
}

/// The server's time. Changes of one frame differ by a millisecond, since the server takes a save with the same bytes
/// as the last one for a repetition.
std::uint64_t SaveDeltaHelper::nextTimestamp() {
    constexpr std::uint64_t soonMs = 1000;
    const auto now = static_cast<std::uint64_t>(ServerTime::instance().time());
    const bool isTaken = now <= _lastTimestamp && _lastTimestamp - now < soonMs;
    return _lastTimestamp = isTaken ? _lastTimestamp + 1 : now;
}

} // namespace brisnel
