#include "brisnel/push/PushSetupCommand.h"

#include "brisnel/push/PushService.h"

namespace brisnel {

void PushSetupCommand::execute() {
    start<PushService>();
}

} // namespace brisnel
