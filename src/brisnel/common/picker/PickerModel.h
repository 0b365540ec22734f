#pragma once

#include "platform/core/Class.h"
#include "platform/core/Signal.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace brisnel {

class PickerGenerator;

/// Something that was won in a picker game.
struct PickerAward {
    std::string name;
    /// Coins in hundredths.
    double count;
};

/// What is hidden behind an item.
struct PickerResult {
    /// A whammy wins nothing, and may end the game. An advance leads on to the next level.
    enum class Type { STAY, ADVANCE, WHAMMY };

    /// Its place in the configuration, which shuffling doesn't change.
    std::uint32_t index = 0;
    Type type = Type::STAY;
    std::string name;
    double count = 1;
    bool awardable = true;
    /// Whether it is worth more with a higher bet.
    bool applyMultiplier = false;
    bool isPicked = false;

    /// The same for results that match each other.
    std::string indexIndependentHash() const;
};

/// The items of a level.
struct Picker {
    std::uint32_t level = 0;
    /// Which of the level's configured rows was drawn.
    std::uint32_t index = 0;
    /// In the order in which the items lie on the screen.
    std::vector<PickerResult> awards;
    PickerResult fallbackAward;
};

/// A picker game that is being played: level by level, the player picks items, and this decides what each has won and
/// when the game is over. A PickerGenerator makes it; the screen that plays it takes it from the injector.
class PickerModel : public Described<PickerModel, Object> {
public:
    std::string modeId;
    /// The kind of a pick-a-prize game, such as "match".
    std::string modeType;
    std::uint32_t betLevel = 0;
    double betMultiplier = 1;
    std::uint32_t retryCost = 0;
    /// "diamonds" or "coins".
    std::string retryCostType;
    /// Retries that were paid for before the game began anew.
    std::uint32_t paidTries = 0;
    std::shared_ptr<PickerGenerator> generator;

    // What ends a level.
    /// How many equal items have to be picked before the next one wins.
    std::uint32_t matchesRequired = 0;
    /// No limit at 0 or less.
    std::int32_t matchesAllowed = -1;
    std::uint32_t whammysAllowed = 1;
    /// No limit at 0 or less.
    std::int32_t picksAvailable = -1;
    /// No limit at -1.
    std::int32_t retriesAllowed = -1;

    /// From 0. After the last one it is the number of levels.
    std::uint32_t pickerLevel = 0;
    /// One for each level. A screen may change what lies on the current one between two picks.
    std::vector<Picker> pickers;
    /// What was won on the levels that are done.
    std::vector<PickerAward> awards;

    const Picker& pickerForLevel() const { return pickers.at(pickerLevel); }
    bool completedAllLevels() const { return pickerLevel >= pickers.size(); }

    /// Picks the item at that place of the current level. Gives the result's place in the configuration; none, and
    /// nothing has changed, when that item can't be picked now.
    std::optional<std::uint32_t> pick(std::size_t position);
    /// What the result is worth with this bet; none for one that can't be won.
    std::optional<PickerAward> generateAwardFrom(const PickerResult& result) const;
    /// Settles what was won on the current level, when the game has ended there.
    void handleLevelAwards();

    bool canRetry() const;
    /// Begins the level again, without what was won on it. Throws when no retry is left.
    void useRetry();
    /// Draws the current level anew.
    void redrawLevel();

    // How the current level stands.
    bool isPickerOver() const { return _isPickerOver; }
    std::uint32_t picksMade() const { return _level.picksMade; }
    std::uint32_t matchesMade() const { return _level.matchesMade; }
    std::uint32_t whammysMade() const { return _level.whammysMade; }
    std::uint32_t retriesUsed() const { return _retriesUsed; }
    /// Whether the last pick made a match, and what it has won.
    bool matchWasMade() const { return _level.matchWasMade; }
    const std::optional<PickerAward>& pickedAward() const { return _pickedAward; }
    const std::vector<PickerAward>& awardedThisLevel() const { return _level.awards; }
    std::uint32_t totalWhammys() const;

    /// What is done to the limits then counts for this pick already.
    Signal<const PickerAward&> pickerAwarded;
    Signal<> pickerAdvance;
    Signal<> pickerComplete;

private:
    struct Level {
        /// How often each kind of result was picked.
        std::map<std::string, std::uint32_t> picks;
        std::vector<PickerAward> awards;
        std::uint32_t picksMade = 0;
        std::uint32_t matchesMade = 0;
        std::uint32_t whammysMade = 0;
        bool matchWasMade = false;
        /// Counted once, whatever a screen does with the items later.
        mutable std::optional<std::uint32_t> totalWhammys;
    };

    bool canPick(std::size_t position) const;
    void award(const PickerResult& result);
    void advance();
    bool endsWith(const PickerResult& result);

    Level _level;
    std::uint32_t _retriesUsed = 0;
    std::optional<PickerAward> _pickedAward;
    bool _isPickerOver = false;
};

} // namespace brisnel
