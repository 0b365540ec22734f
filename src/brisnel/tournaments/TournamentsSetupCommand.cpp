#include "brisnel/tournaments/TournamentsSetupCommand.h"

#include "brisnel/tournaments/TournamentsOnMachine.h"

namespace brisnel {

void TournamentsSetupCommand::execute() {
    start<TournamentsOnMachine>();
}

} // namespace brisnel
