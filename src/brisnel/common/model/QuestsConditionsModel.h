#pragma once

#include "brisnel/common/PlayersOwn.h"
#include "platform/core/Class.h"
#include "sorbel/googlegames/Quest.h"

#include <string>

namespace brisnel {

/// The player's quests, and what the player has just done for them to go by.
class QuestsConditionsModel : public Described<QuestsConditionsModel, Object> {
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
    void updateWinStreak(bool didWin) { winStreak = didWin ? *winStreak + 1 : 0; }
    /// Forgets what counts for one evaluation only.
    void resetModelPostAward();

    void clearQuests();
    /// Also when its reward still waits.
    bool isQuestCompleted(std::string_view questId) const;

    std::string slotName;
    /// The bonus game that was entered last; empty for none.
    std::string minigameName;
    bool spin = false;
    double earnXp = 0;
    double coinsEarned = 0;
    std::size_t simultaneousPaylineWins = 0;
    /// Spins in a row that have won something.
    PlayersOwn<std::size_t> winStreak;
    /// The machines whose collection was just completed, or traded in.
    std::string collectionComplete;
    std::string collectionTraded;
    bool winBig = false;
    bool winMega = false;
    /// The tournament that the player is in; empty for none.
    std::string tournamentName;
    /// Where the player was in the end of one that has just been decided; 0 when none has.
    std::uint32_t tournamentRank = 0;

    // Each in the order of the games service, which fills them at each load. A quest can be in several.
    Quests completedQuests;
    Quests questsInProgress;
    Quests questsWithPendingRewards;
    Quests failedQuests;
    /// Those that the player is still to be told of.
    Quests pendingFailedQuests;
};

} // namespace brisnel
