#include "brisnel/version/VersionSetupCommand.h"

#include "brisnel/version/VersionCheck.h"

namespace brisnel {

void VersionSetupCommand::execute() {
    on<VersionCheckServerCommand, RestServiceCommandEvent>(RestServiceCommandEvent::VERSION_CHECK);
}

} // namespace brisnel
