#include "brisnel/init/CheckMinSpaceCommand.h"

#include "brisnel/common/FileUtils.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/error/ErrorHandlingService.h"

namespace brisnel {

void CheckMinSpaceCommand::execute() {
    const std::uint64_t needed = _paths->minSpaceRequiredBytes();
    if (FileUtils::hasSpaceAvailable(files::storageDirectory(), needed)) {
        bus().tell(SpaceChecked{});
        return;
    }
    // Twice as much, so that the player need not come back soon.
    const auto self = sharedFrom(this);
    injector().get<ErrorHandlingService>()->displayNotEnoughSpaceError(2 * needed, [self] { self->execute(); });
}

} // namespace brisnel
