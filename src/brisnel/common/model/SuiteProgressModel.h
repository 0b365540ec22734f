#pragma once

#include "brisnel/common/model/SlotModel.h"

#include <limits>

namespace brisnel {

/// The player's state of a suite and its slots.
class SuiteProgressModel : public Described<SuiteProgressModel, Object> {
public:
    /// None when all are unlocked.
    std::shared_ptr<SlotModel> getNextSlotToBeUnlocked() const;
    /// The last slot whose stars are all lit; none when there is no such slot.
    std::shared_ptr<SlotModel> getRecentProgressUnlockedSlot() const;

    static constexpr double neverCollected = std::numeric_limits<double>::quiet_NaN();

    std::string id;
    std::string avatarPack;
    /// In the order of their unlocking.
    std::vector<std::shared_ptr<SlotModel>> slots;
    /// Announces the suite's next slot; mostly none.
    std::shared_ptr<SlotModel> comingSoonElement;
    /// When the timed bonuses were last collected, by the server's clock.
    double majorTimeStamp = neverCollected;
    double minorTimeStamp = neverCollected;
};

} // namespace brisnel
