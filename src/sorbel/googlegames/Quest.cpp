/*
 * Parses the JSON text that comes with a milestone into lines of rewards and conditions and a few
 * single values. Each call replaces all of them, so nothing stays from an earlier text.
 */
#include "sorbel/googlegames/Quest.h"

#include "platform/core/Log.h"
#include "sorbel/core/JsonUtils.h"
#include "sorbel/core/Numbers.h"

namespace sorbel {
namespace {

std::string textOf(const Value& value) {
    return value.isNone() ? "" : value.toText();
}

std::vector<RewardData> readLines(const Value& value) {
    std::vector<RewardData> lines;
    if (const auto list = value.object<List>())
        for (const Value& entry : list->values)
            if (const auto line = entry.object<Record>())
                lines.emplace_back(textOf(line->get("type")), textOf(line->get("value")));
    return lines;
}

std::shared_ptr<Record> readRecord(const std::string& json) {
    try {
        // An empty text, or JSON that is no object at its top, such as [1], gives the empty record
        // without a warning.
        if (auto record = json.empty() ? nullptr : parseJson(json).object<Record>())
            return record;
    } catch (const std::exception& error) {
        logWarn("The data of a quest's reward can't be read: {}", error.what());
    }
    return record();
}

} // namespace

// The amount is read from the member, since the parameter of the same name has been moved from by
// then.
RewardData::RewardData(std::string type, std::string value)
    : type(std::move(type)), value(std::move(value)), amount(parseNumber(this->value)) {}

void Milestone::setRewardData(const std::string& json) {
    const auto data = readRecord(json);
    _rewards = readLines(data->get("rewards"));
    _conditions = readLines(data->get("conditions"));
    _isNarrativeQuest = textOf(data->get("isNarrativeQuest")) == "true";
    _iconName = textOf(data->get("iconName"));
    _updateCondition = textOf(data->get("updateCondition"));
}

} // namespace sorbel
