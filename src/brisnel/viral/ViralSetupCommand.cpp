#include "brisnel/viral/ViralSetupCommand.h"

#include "brisnel/common/events/ViralEvents.h"
#include "brisnel/viral/OpenAppStoreCommand.h"

namespace brisnel {

void ViralSetupCommand::execute() {
    on<OpenAppStoreCommand, OpenAppStore>();
}

} // namespace brisnel
