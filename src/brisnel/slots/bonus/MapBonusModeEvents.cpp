#include "brisnel/common/Features.h"
#include "brisnel/slots/bonus/BonusChangeCommands.h"

namespace brisnel {

void MapBonusModeEvents::execute() {
    on<BonusChangeCommand<BonusEntry>>();
    on<BonusChangeCommand<BonusDiceRoll>>();
    on<BonusChangeCommand<BonusSpin>>();
    on<BonusChangeCommand<BonusPick>>();
    on<BonusChangeCommand<BonusExit>>();
    on<BonusChangeCommand<BonusClear>>();
}

} // namespace brisnel
