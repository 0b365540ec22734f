#pragma once

#include "brisnel/common/SaveService.h"
#include "brisnel/common/model/BasePlayerModel.h"

namespace brisnel {

/// Records what changes in the player's state, for the server. The wallet follows by itself; what else has changed is
/// up to whoever records it:
///
///     _changes->record(proto::CollectBonusChange{.bonusType = "minor", .award = {proto::coins(500)}});
///
/// SaveChange.h has all kinds of changes.
class SaveDeltaHelper : public Described<SaveDeltaHelper, Object> {
public:
    explicit SaveDeltaHelper(std::shared_ptr<SaveService> service = Shared<SaveService>(),
                             std::shared_ptr<BasePlayerModel> wallet = Shared<BasePlayerModel>())
        : _service(std::move(service)), _wallet(std::move(wallet)) {}

    /// When the wallet gets and pays what the change says: with it, or at another moment, which the caller sees to. So
    /// the gamble pays when it ends.
    enum class Payment { now, apart };
    /// Only who records has to know the kinds of changes: whatever includes this header doesn't.
    template <class Details, class Change = proto::Change>
    void record(Details details, Payment payment = Payment::now) {
        batch(Change(std::move(details)), payment);
    }

    /// Has everything sent now.
    void flush() { _service->commitToServer(); }

private:
    void batch(proto::Change change, Payment payment);
    std::uint64_t nextTimestamp();

    std::shared_ptr<SaveService> _service;
    std::shared_ptr<BasePlayerModel> _wallet;
    std::uint64_t _lastTimestamp = 0;
};

} // namespace brisnel
