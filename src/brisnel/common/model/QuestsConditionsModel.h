#pragma once

#include "platform/core/Class.h"

#include <string>

namespace brisnel {

/// What the player has just done, for the quests to go by.
class QuestsConditionsModel : public platform::Described<QuestsConditionsModel, platform::Object> {
public:
    // Names of the bonus games.
    static constexpr const char* MINIGAME_RAINING_MONEY = "irmb";
    static constexpr const char* MINIGAME_PICKER = "picker";
    static constexpr const char* MINIGAME_FREESPINS = "freespins";

    /// Forgets what the last spin has brought.
    void startSpin() {
        spin = true;
        earnXp = coinsEarned = 0;
        simultaneousPaylineWins = 0;
    }
    void endSpin() { spin = false; }
    void updateWinStreak(bool didWin) { winStreak = didWin ? winStreak + 1 : 0; }

    std::string slotName;
    /// The bonus game that was entered last; empty for none.
    std::string minigameName;
    bool spin = false;
    double earnXp = 0;
    double coinsEarned = 0;
    std::size_t simultaneousPaylineWins = 0;
    /// Spins in a row that have won something.
    std::size_t winStreak = 0;
};

} // namespace brisnel
