/*
 * Looks up quest statuses and writes new ones. Saving a status records a change, flushes it and
 * then appends the status to the list in the stats, which is the list that the lookup searches.
 */
#include "brisnel/quests/QuestStatuses.h"

#include "proto/SaveChange.h"

#include <algorithm>

namespace brisnel {
namespace {

proto::QuestStatus statusOf(const Quest& quest, const char* status) {
    return {.questId = quest.questId, .endTime = static_cast<std::uint64_t>(quest.endTimestamp), .status = status};
}

} // namespace

bool QuestStatuses::know(const Quest& quest) const {
    return std::ranges::any_of(_stats->questStatuses,
                               [&](const proto::QuestStatus& status) { return *status.questId == quest.questId; });
}

// The award goes out first, under "in_progress", and the claim follows as a second change. Only
// the claim enters the list.
void QuestStatuses::saveReward(const Quest& quest, proto::Awards awards) {
    _changes->record(
        proto::QuestAwardChange{.questStatus = statusOf(quest, "in_progress"), .award = std::move(awards)});
    _changes->flush();
    save(quest, "claimed");
}

void QuestStatuses::save(const Quest& quest, const char* status) {
    _changes->record(proto::QuestStatusUpdateChange{.questStatus = statusOf(quest, status)});
    _changes->flush();
    _stats->questStatuses.push_back(statusOf(quest, status));
}

} // namespace brisnel
