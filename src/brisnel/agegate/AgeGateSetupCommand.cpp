#include "brisnel/agegate/AgeGateSetupCommand.h"

#include "brisnel/agegate/AgeGate.h"

namespace brisnel {

void AgeGateSetupCommand::execute() {
    start<AgeGate>();
}

} // namespace brisnel
