#include "brisnel/save/SaveDeltaHelper.h"

#include "platform/core/Log.h"
#include "sorbel/core/ServerTime.h"

namespace brisnel {
namespace {

constexpr platform::Logger logger("SaveDeltaHelper");

} // namespace

void SaveDeltaHelper::beginRideStatusChange(proto::Optional<proto::RideStatus> rideStatus, bool isComplete) {
    if (_change) {
        logger.warn("There is an batched delta before trying to start a new delta!");
        batchChange();
    }
    _change.emplace();
    _change->type = proto::Change::RIDE_STATUS;
    _change->rideStatusChange =
        proto::RideStatusChange{.rideStatus = std::move(rideStatus), .rideComplete = isComplete};
}

void SaveDeltaHelper::batchChange() {
    if (!_change) {
        logger.warn("Nothing to batch!  Please verify you started a new delta using nextDelta()");
        return;
    }
    _change->timestamp = static_cast<std::uint64_t>(sorbel::ServerTime::instance().time());
    const proto::Change change = *std::exchange(_change, std::nullopt);
    changeBatched.dispatch(change);
}

} // namespace brisnel
