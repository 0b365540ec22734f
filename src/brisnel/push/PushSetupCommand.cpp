#include "brisnel/push/PushSetupCommand.h"

#include "brisnel/common/rest/GameServerCommand.h"
#include "brisnel/push/PushService.h"

namespace brisnel {

void PushSetupCommand::execute() {
    start<PushService>();
    on<NonCriticalGameServerCommand, RestServiceCommandEvent>(RestServiceCommandEvent::SEND_PUSH_NOTIFICATION);
}

} // namespace brisnel
