/*
 * Plays a picker game one pick at a time. pick() marks the item, counts its kind, gives the award
 * if one is due, moves up a level on an advance and then decides whether the game is over. What
 * belongs to the current level gathers in _level, which advance() and useRetry() replace with a
 * fresh one; handleLevelAwards() carries its awards over to the lasting list. Listeners run in the
 * midst of a pick, so each signal goes out after the state it speaks of is set.
 */
#include "brisnel/common/picker/PickerModel.h"

#include "brisnel/common/picker/PickerGenerator.h"
#include "platform/core/Value.h"
#include "platform/runtime/Error.h"

#include <algorithm>
#include <array>

namespace brisnel {

std::string PickerResult::indexIndependentHash() const {
    constexpr std::array types{"STAY", "ADVANCE", "WHAMMY"};
    return std::string(types[static_cast<std::size_t>(type)]) + ":" + name + ":" + Value(count).toText();
}

/// Once the game is over, only a new draw gives something to pick again.
bool PickerModel::canPick(std::size_t position) const {
    // The levels are checked first, since pickerForLevel() throws past the last one.
    if (completedAllLevels() || position >= pickerForLevel().awards.size())
        return false;
    const std::vector<PickerResult>& items = pickerForLevel().awards;
    return !items[position].isPicked && !(_isPickerOver && std::ranges::any_of(items, &PickerResult::isPicked));
}

std::optional<std::uint32_t> PickerModel::pick(std::size_t position) {
    if (!canPick(position))
        return std::nullopt;
    pickers[pickerLevel].awards[position].isPicked = true;
    // A copy, because listeners and advance() may change the items or the level before endsWith()
    // needs it.
    const PickerResult result = pickers[pickerLevel].awards[position];
    ++_level.picksMade;
    _level.matchWasMade = false;
    _pickedAward.reset();

    // With matchesRequired at 2, the third equal item brings the count to 3 and wins; at 0 the
    // first one wins, without counting as a match.
    if (++_level.picks[result.indexIndependentHash()] > matchesRequired) {
        if (matchesRequired > 0 && result.awardable) {
            ++_level.matchesMade;
            _level.matchWasMade = true;
        }
        award(result);
    }
    if (result.type == PickerResult::Type::ADVANCE)
        advance();
    _isPickerOver = endsWith(result);
    if (_isPickerOver)
        pickerComplete.dispatch();
    return result.index;
}

std::optional<PickerAward> PickerModel::generateAwardFrom(const PickerResult& result) const {
    if (!result.awardable)
        return std::nullopt;
    return PickerAward{result.name, result.count * (result.applyMultiplier ? betMultiplier : 1)};
}

void PickerModel::award(const PickerResult& result) {
    _pickedAward = generateAwardFrom(result);
    if (!_pickedAward)
        return;
    _level.awards.push_back(*_pickedAward);
    pickerAwarded.dispatch(*_pickedAward);
}

void PickerModel::handleLevelAwards() {
    awards.insert(awards.end(), _level.awards.begin(), _level.awards.end());
    _level.awards.clear();
}

void PickerModel::advance() {
    // Has to come before _level is replaced, or the awards of the level would be lost.
    handleLevelAwards();
    _level = {};
    _retriesUsed = 0;
    ++pickerLevel;
    pickerAdvance.dispatch();
}

/// A whammy counts only when nothing else has ended the game before.
bool PickerModel::endsWith(const PickerResult& result) {
    const auto isReached = [](std::int32_t limit, std::uint32_t made) {
        return limit > 0 && made >= std::uint32_t(limit);
    };
    if (isReached(matchesAllowed, _level.matchesMade) || isReached(picksAvailable, _level.picksMade))
        return true;
    if (result.type == PickerResult::Type::WHAMMY)
        ++_level.whammysMade;
    if (_level.whammysMade >= whammysAllowed || completedAllLevels())
        return true;
    // Of 5 items with 2 whammys, 3 others end the level: 4 picks with 1 whammy give 4 - 1 >= 5 -
    // 2. After an advance these are the numbers of the new level.
    return _level.picksMade - _level.whammysMade >= pickerForLevel().awards.size() - totalWhammys();
}

std::uint32_t PickerModel::totalWhammys() const {
    if (!_level.totalWhammys)
        _level.totalWhammys = static_cast<std::uint32_t>(
            std::ranges::count(pickerForLevel().awards, PickerResult::Type::WHAMMY, &PickerResult::type));
    return *_level.totalWhammys;
}

bool PickerModel::canRetry() const {
    return retriesAllowed == -1 || std::int64_t(_retriesUsed) < retriesAllowed;
}

void PickerModel::useRetry() {
    if (!canRetry())
        throw Error("Retries exhausted.");
    ++_retriesUsed;
    // Drops the count of whammys too, so that it is taken again from the items when next needed.
    _level = {};
    _isPickerOver = false;
    if (!completedAllLevels())
        for (PickerResult& result : pickers[pickerLevel].awards)
            result.isPicked = false;
}

void PickerModel::redrawLevel() {
    pickers.at(pickerLevel) = generator->getRandomPicker(pickerLevel);
}

} // namespace brisnel
