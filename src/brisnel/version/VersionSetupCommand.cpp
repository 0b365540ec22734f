#include "brisnel/common/Features.h"
#include "brisnel/version/CheckVersionCommand.h"

namespace brisnel {

void VersionSetupCommand::execute() {
    on<CheckVersionCommand>();
}

} // namespace brisnel
