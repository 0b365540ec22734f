/*
 * Starts the PushService when the push feature is set up.
 */
#include "brisnel/common/Features.h"
#include "brisnel/push/PushService.h"

namespace brisnel {

void PushSetupCommand::execute() {
    start<PushService>();
}

} // namespace brisnel
