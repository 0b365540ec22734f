/*
 * Registers the timing policy, the service that others get as SaveService, and the helper that
 * records changes.
 */
#include "brisnel/common/Features.h"
#include "brisnel/save/ChangelistSaveService.h"
#include "brisnel/save/SaveDeltaHelper.h"

namespace brisnel {

void MapSaveCommands::execute() {
    share<SaveServiceAwareBehavior>();
    share<SaveService, ChangelistSaveService>();
    share<SaveDeltaHelper>();
}

} // namespace brisnel
