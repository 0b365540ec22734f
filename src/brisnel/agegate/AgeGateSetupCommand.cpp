/*
 * Starts the age gate, whose constructor subscribes to its events.
 */
#include "brisnel/agegate/AgeGate.h"
#include "brisnel/common/Features.h"

namespace brisnel {

void AgeGateSetupCommand::execute() {
    start<AgeGate>();
}

} // namespace brisnel
