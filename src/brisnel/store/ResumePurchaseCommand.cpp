/*
 * Asks for the store only once the dialogs are free, and does nothing without a pending receipt.
 */
#include "brisnel/store/ResumePurchaseCommand.h"

#include "brisnel/common/events/StoreEvents.h"

namespace brisnel {

void ResumePurchaseCommand::execute() {
    if (_store->pendingPurchasesReceiptsExists())
        _dialogs->whenFree(bound(&bus(), [&bus = bus()] { bus.tell(ShowStore{}); }));
}

} // namespace brisnel
