/*
 * Draws a whole picker game in advance from its configuration. generatePickerModel copies the
 * limits and then has getRandomPicker choose one row of awards for each level by weight, turn it
 * into results and shuffle them. What is won therefore depends on the weighted draw, and the
 * shuffle only settles where it lies.
 */
#include "brisnel/common/picker/PickerGenerator.h"

#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "platform/core/Log.h"
#include "platform/runtime/Error.h"
#include "platform/runtime/Random.h"

#include <algorithm>

namespace brisnel {
namespace {

/// The game's own generator has no part in this: it decides what there is to win, not where it lies.
void shuffle(std::vector<PickerResult>& results) {
    // Moves each result to a random place among those up to its own and shifts the ones between
    // back by one. With i = 2 the place is 0, 1 or 2.
    for (std::size_t i = 0; i < results.size(); ++i) {
        const auto place = static_cast<std::size_t>(Random::next() * static_cast<double>(i + 1));
        std::rotate(results.begin() + place, results.begin() + i, results.begin() + i + 1);
    }
}

// Without a configured value the model's own default stays.
template <class T>
void take(T& limit, const proto::Optional<T>& configured) {
    if (configured.has())
        limit = *configured;
}

} // namespace

std::shared_ptr<PickerModel> PickerGenerator::generatePickerModel(std::uint32_t betLevel) {
    if (!_config)
        throw Error("A picker game without a configuration");
    if (!_config->retryCost.has())
        throw Error("The picker game " + _config->id + " has no retryCost");
    const auto model = create<PickerModel>();
    model->betLevel = betLevel;
    model->betMultiplier = betMultiplier(betLevel);
    model->retryCost = _config->retryCost->delta;
    model->retryCostType = _config->retryCost->costType;
    take(model->picksAvailable, _config->picksAvailable);
    take(model->matchesRequired, _config->matchesRequired);
    take(model->matchesAllowed, _config->matchesAllowed);
    take(model->whammysAllowed, _config->whammysAllowed);
    take(model->retriesAllowed, _config->retriesAllowed);
    model->generator = sharedFrom(this);
    for (std::uint32_t level = 0; level < _config->pickerLevels.size(); ++level)
        model->pickers.push_back(getRandomPicker(level));
    return model;
}

// Levels count from 0: with three multipliers, level 2 gets the last one, and level 3 gets 1 and a
// warning.
double PickerGenerator::betMultiplier(std::uint32_t betLevel) const {
    if (betLevel < _config->betMultipliers.size())
        return _config->betMultipliers[betLevel];
    logWarn("{0} has no multiplier for the bet level {1}.", _config->id, betLevel);
    return 1;
}

Picker PickerGenerator::getRandomPicker(std::uint32_t level) const {
    const proto::PickerLevelDescription& description = _config->pickerLevels.at(level);
    const auto isWhole = [&](const auto& row) { return row.awards.size() == description.numChoices; };
    // Checks all rows and not just the drawn one, so a wrong configuration fails each time instead
    // of by chance.
    if (description.pickers.empty() || !std::ranges::all_of(description.pickers, isWhole))
        throw Error("The picker game " + _config->id + " doesn't have as many awards as items");

    Picker picker{.level = level};
    // A single row needs no draw and so takes no number from the game's generator.
    if (description.pickers.size() > 1) {
        std::vector<std::uint32_t> weights;
        for (const proto::PickerSelectionDescription& row : description.pickers)
            weights.push_back(row.weight);
        picker.index = static_cast<std::uint32_t>(RandomNumberGeneratorUtil::getRandomIndexWithUintWeight(weights));
    }
    const proto::PickerSelectionDescription& row = description.pickers[picker.index];
    // The index is the place in the configured row, given before the shuffle, so it still names
    // the award afterwards.
    for (const proto::AwardDescription& award : row.awards)
        picker.awards.push_back(makeResult(static_cast<std::uint32_t>(picker.awards.size()), award));
    if (row.fallbackAward.has())
        picker.fallbackAward = makeResult(0, *row.fallbackAward);
    shuffle(picker.awards);
    return picker;
}

PickerResult PickerGenerator::makeResult(std::uint32_t index, const proto::AwardDescription& award) const {
    const auto isAmong = [&](const std::vector<std::string>& ids) {
        return std::ranges::count(ids, award.awardId) > 0;
    };
    PickerResult result{.index = index, .name = award.awardId, .count = static_cast<double>(award.delta)};
    result.applyMultiplier = isAmong(_config->betMultiplierAwards);
    // A whammy comes first: an id that is also an advance, or a game that advances by itself,
    // doesn't change it.
    if (isAmong(_config->whammyIds)) {
        result.type = PickerResult::Type::WHAMMY;
        result.awardable = false;
    } else if (_config->autoAdvance || isAmong(_config->advanceIds)) {
        result.type = PickerResult::Type::ADVANCE;
        // With autoAdvance the award is won as well as leading on; an id from advanceIds alone
        // only leads on.
        result.awardable = _config->autoAdvance;
    }
    return result;
}

} // namespace brisnel
