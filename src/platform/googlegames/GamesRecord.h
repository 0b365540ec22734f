#pragma once

#include "platform/extension/SimulatedAccounts.h"

#include <string>
#include <vector>

namespace platform {

/// What the simulated games service knows: the achievements and quests that the developer has registered, in the
/// application's folder "googlegames", and how far each player is, on any device. The latter is on the disk before
/// anybody is told of it.
class GamesRecord {
public:
    GamesRecord();

    /// Those who have an account on this device.
    static const std::vector<std::string>& people();
    /// Finds out who has been signed in since an earlier run. Throws Unreadable.
    void resume() { _accounts.resume(); }
    /// Who is signed in; empty for nobody.
    const std::string& player() const { return _accounts.player(); }
    void signIn(const std::string& person) { _accounts.signIn(person); }
    void signOut() { signIn(""); }

    struct Achievement {
        std::string id;
        std::string name;
        std::string description;
        int steps;
        int totalSteps;
        bool isHidden;

        bool isUnlocked() const { return steps >= totalSteps; }
    };
    /// As they are registered.
    std::vector<Achievement> achievements() const;
    /// False when there is no such achievement. One step unlocks those that have no more.
    bool addSteps(const std::string& achievementId, int steps);
    bool reveal(const std::string& achievementId) { return addSteps(achievementId, 0); }

    /// A quest renews itself: each time it has another id, and another end.
    struct Quest {
        enum class State { open, accepted, completed, claimed, failed };

        std::string id;
        std::string name;
        std::string description;
        /// In milliseconds since the epoch.
        double start;
        double end;
        std::string event;
        int progress;
        int target;
        std::string reward;
        State state;
    };
    /// Those that can be taken on now, and those that the player has taken on within the last month.
    std::vector<Quest> quests() const;
    void accept(const std::string& questId) { change("quests", questId, "progress", 0); }
    /// False unless the quest is completed, and not claimed yet.
    bool claim(const std::string& questId);
    /// Counts for all quests that were taken on and go by that event. Returns those that this completes.
    std::vector<std::string> addProgress(const std::string& event, int steps);

private:
    using json = nlohmann::json;

    /// What the player has of all achievements or quests, by their ids.
    json own(const char* kind) const { return _accounts.read(player()).value(kind, json::object()); }
    void change(const char* kind, const std::string& id, const char* key, const json& value);

    json _achievements;
    json _quests;
    SimulatedAccounts _accounts{"simulated-games"};
};

} // namespace platform
