/*
 * Joins the registered achievements and quests, read once at construction, with what the signed-in
 * player has reached, read from the accounts each time. The lists are built anew on every call, so
 * the ids, states and ends of quests follow the clock. Changes go the other way: `addSteps`,
 * `claim` and `addProgress` first look the entry up in such a list and then write a single key
 * through `change`, which the next list takes into account.
 */
#include "platform/googlegames/GamesRecord.h"

#include "platform/runtime/Clock.h"
#include "platform/runtime/Translation.h"

#include <algorithm>
#include <cmath>

namespace platform {
namespace {

using nlohmann::json;

constexpr double dayMs = 86'400'000;

json readRegistered(const char* name) {
    const files::Path file = files::applicationDirectory() / "googlegames" / name;
    // Parsing without exceptions gives a discarded value for a damaged text. That is no array, so
    // it counts as nothing registered, just like a missing file.
    const json content = exists(file) ? json::parse(files::read(file), nullptr, false) : json::array();
    return content.is_array() ? content : json::array();
}

/// Which time round it is. A quest without days is there once, for as long as it takes.
int roundOf(const json& quest, double time) {
    const double days = quest.value("days", 0);
    // Rounds count from the epoch, not from the first use: with 7 days, day 15 falls into round 2,
    // as 15 / 7 is 2.14.
    return days > 0 ? static_cast<int>(std::floor(time / (days * dayMs))) : 0;
}

std::string idOf(const json& quest, int round) {
    const std::string id = quest.at("id");
    // Each round has an id of its own, such as "daily-3", so what was reached in one round doesn't
    // count in the next.
    return quest.value("days", 0) > 0 ? id + "-" + std::to_string(round) : id;
}

/// What the player has of it is an empty object for nothing.
GamesRecord::Quest makeQuest(const json& registered, int round, const json& reached) {
    using State = GamesRecord::Quest::State;
    constexpr double never = 4'102'444'800'000;
    // Without days the length is 0, so the quest starts at 0 and ends at `never`. With 7 days,
    // round 2 goes from day 14 to day 21.
    const double lengthMs = registered.value("days", 0) * dayMs;
    const double end = lengthMs > 0 ? (round + 1) * lengthMs : never;
    const int progress = reached.value("progress", 0), target = registered.at("target");
    // The first condition that holds gives the state, so a completed quest doesn't fail when its
    // end passes. `accept` writes a progress of 0, which is enough to make `reached` not empty and
    // the quest accepted instead of open.
    return {.id = idOf(registered, round),
            .name = translated(registered.at("name")),
            .description = translated(registered.at("description")),
            .start = round * lengthMs,
            .end = end,
            .event = registered.at("event"),
            .progress = progress,
            .target = target,
            .reward = registered.at("reward").dump(),
            .state = reached.value("claimed", false)     ? State::claimed
                     : progress >= target                ? State::completed
                     : reached.empty()                   ? State::open
                     : end > Clock::current().wallTime() ? State::accepted
                                                         : State::failed};
}

} // namespace

GamesRecord::GamesRecord()
    : _achievements(readRegistered("achievements.json")), _quests(readRegistered("quests.json")) {}

const std::vector<std::string>& GamesRecord::people() {
    static const std::vector<std::string> people = {"Robin", "Kim", "Sasha"};
    return people;
}

void GamesRecord::change(const char* kind, const std::string& id, const char* key, const json& value) {
    // Indexing creates the objects for the kind and the id if they are missing, so the first key
    // that is written makes the entry.
    _accounts.change([&](json& player) { player[kind][id][key] = value; });
}

std::vector<GamesRecord::Achievement> GamesRecord::achievements() const {
    const json own = this->own("achievements");
    std::vector<Achievement> all;
    for (const json& registered : _achievements) {
        const std::string id = registered.at("id");
        // Without an entry there are 0 steps, and a hidden achievement stays hidden. Any entry
        // reveals it, even one with 0 steps.
        const json reached = own.value(id, json::object());
        all.push_back({.id = id,
                       .name = translated(registered.at("name")),
                       .description = translated(registered.at("description")),
                       .steps = reached.value("steps", 0),
                       .totalSteps = registered.value("steps", 1),
                       .isHidden = registered.value("hidden", false) && reached.empty()});
    }
    return all;
}

bool GamesRecord::addSteps(const std::string& achievementId, int steps) {
    for (const Achievement& achievement : achievements())
        if (achievement.id == achievementId) {
            // Cut at the total: 8 of 10 steps and 5 more give 10. For 0 steps the entry is written
            // all the same, which is what `reveal` relies on.
            change("achievements", achievementId, "steps", std::min(achievement.steps + steps, achievement.totalSteps));
            return true;
        }
    return false;
}

std::vector<GamesRecord::Quest> GamesRecord::quests() const {
    constexpr double memoryMs = 30 * dayMs;
    const double now = Clock::current().wallTime();
    const json own = this->own("quests");
    std::vector<Quest> all;
    for (const json& registered : _quests) {
        const int current = roundOf(registered, now);
        // Starts with the round of 30 days ago, which for 7 days makes 5 or 6 rounds. Past ones
        // are listed only if the player has an entry for them, the current one in any case. A
        // quest without days has just round 0.
        for (int round = roundOf(registered, now - memoryMs); round <= current; ++round)
            if (const json reached = own.value(idOf(registered, round), json::object());
                round == current || !reached.empty())
                all.push_back(makeQuest(registered, round, reached));
    }
    return all;
}

bool GamesRecord::claim(const std::string& questId) {
    const std::vector<Quest> all = quests();
    const auto quest = std::ranges::find(all, questId, &Quest::id);
    // A claimed quest is no longer in the state completed, so a second claim fails here.
    if (quest == all.end() || quest->state != Quest::State::completed)
        return false;
    change("quests", questId, "claimed", true);
    return true;
}

std::vector<std::string> GamesRecord::addProgress(const std::string& event, int steps) {
    std::vector<std::string> completed;
    for (const Quest& quest : quests())
        if (quest.event == event && quest.state == Quest::State::accepted && steps > 0) {
            // Adds no more than what is missing, so 5 steps at 7 of 10 add 3. Taking the minimum
            // before the sum also keeps a huge number of steps from overflowing.
            const int progress = quest.progress + std::min(steps, quest.target - quest.progress);
            change("quests", quest.id, "progress", progress);
            if (progress == quest.target)
                completed.push_back(quest.id);
        }
    return completed;
}

} // namespace platform
