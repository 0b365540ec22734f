#pragma once

#include "brisnel/common/picker/PickerModel.h"

namespace brisnel {

/// How the bonus games end that pay all they have won at once.
namespace BonusEnd {

/// Pays what was won, and saves in the same step that the game is over. Whatever happens to its results from then on,
/// the player has the win, and has it once. The subtype is the kind of a pick-a-prize game.
void settle(const std::string& bonusModeId, const std::vector<PickerAward>& won, const std::string& modeSubtype = {});

/// Brings the player from a settled game back to the machine.
void leave(const std::string& bonusModeId);

} // namespace BonusEnd

} // namespace brisnel
