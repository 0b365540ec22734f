#include "brisnel/slots/bonus/MapBonusModeEvents.h"

#include "brisnel/slots/bonus/BonusChangeCommands.h"

namespace brisnel {

template <class... Change>
void MapBonusModeEvents::saveEach() {
    (on<BonusChangeCommand<Change>>(), ...);
}

void MapBonusModeEvents::execute() {
    saveEach<BonusEntry, BonusDiceRoll, BonusSpin, BonusPick, BonusExit, BonusClear>();
}

} // namespace brisnel
