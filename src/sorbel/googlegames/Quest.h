#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace sorbel {

/// A line of what a quest asks for, or gives: its kind, and how much or which.
struct RewardData {
    RewardData(std::string type, std::string value);

    std::string type;
    std::string value;
    /// The value as a number; not-a-number for any other text.
    double amount;
};

/// What the player has to reach next in a quest. The numbers of the states are those of Google Play Games.
class Milestone {
public:
    enum class State { NOT_STARTED = 1, NOT_COMPLETED, COMPLETED_NOT_CLAIMED, CLAIMED };

    /// What the game itself has registered with the quest, as a JSON text. One that can't be read is as good as none.
    void setRewardData(const std::string& json);

    /// Progress is counted for an event, which can move several quests.
    std::string eventId;
    std::string milestoneId;
    State state = State::NOT_STARTED;
    std::int32_t currentProgress = 0;
    double targetProgress = 0;

    const std::vector<RewardData>& rewards() const { return _rewards; }
    const std::vector<RewardData>& conditions() const { return _conditions; }
    /// Whether it tells a story.
    bool isNarrativeQuest() const { return _isNarrativeQuest; }
    const std::string& iconName() const { return _iconName; }
    /// The fact whose amount is the progress.
    const std::string& updateCondition() const { return _updateCondition; }

private:
    std::vector<RewardData> _rewards;
    std::vector<RewardData> _conditions;
    bool _isNarrativeQuest = false;
    std::string _iconName;
    std::string _updateCondition;
};

/// A task that the games service sets the player for some time. Times are in milliseconds since the epoch.
struct Quest {
    enum class State { UPCOMING = 1, OPEN, ACCEPTED, COMPLETED, EXPIRED, FAILED };
    /// Stands for every state.
    static constexpr int ALL = -1;

    bool isAt(Milestone::State milestone) const { return currentMilestone && currentMilestone->state == milestone; }

    std::string questId;
    std::string name;
    std::string description;
    double startTimestamp = 0;
    double endTimestamp = 0;
    State state = State::UPCOMING;
    std::optional<Milestone> currentMilestone;
};

/// Those that know the same quest hold the same object.
using Quests = std::vector<std::shared_ptr<const Quest>>;

/// What the player can achieve once and for all, in one step or in several.
struct GPGAchievement {
    enum class State { UNLOCKED, REVEALED, HIDDEN };

    std::string achievementId;
    State state = State::REVEALED;
    std::int32_t currentSteps = 0;
    std::int32_t totalSteps = 0;
};

} // namespace sorbel
