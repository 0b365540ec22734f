#pragma once

#include "platform/core/Class.h"
#include "platform/core/Signal.h"
#include "proto/SaveChange.h"

#include <optional>

namespace brisnel {

/// Records the changes of the player's state: a begin… opens one, and batchChange closes it.
class SaveDeltaHelper : public platform::Described<SaveDeltaHelper, platform::Object> {
public:
    /// The ride that was assigned to the player, or none with the mark that the ride is complete.
    void beginRideStatusChange(proto::Optional<proto::RideStatus> rideStatus, bool isComplete);
    void batchChange();

    /// Carries each change as it is closed.
    platform::Signal<const proto::Change&> changeBatched;

private:
    std::optional<proto::Change> _change;
};

} // namespace brisnel
