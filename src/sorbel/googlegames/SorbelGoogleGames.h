#pragma once

#include "platform/core/EventDispatcher.h"
#include "platform/extension/Extension.h"
#include "sorbel/googlegames/Quest.h"

namespace sorbel {

/// What the games service answers. The type of the event is the service's own code.
class GoogleGamesEvent : public Described<GoogleGamesEvent, Event> {
public:
    static inline const EventType SIGN_IN_SUCCEEDED = "SIGN_IN_SUCCEEDED";
    static inline const EventType SIGN_IN_FAILED = "SIGN_IN_FAILED";
    static inline const EventType LOAD_AUTH_TOKEN_SUCCEEDED = "LOAD_AUTH_TOKEN_SUCCEEDED";
    static inline const EventType LOAD_AUTH_TOKEN_FAILED = "LOAD_AUTH_TOKEN_FAILED";
    static inline const EventType LOAD_ACHIEVEMENTS_SUCCEEDED = "LOAD_ACHIEVEMENTS_SUCCEEDED";
    static inline const EventType LOAD_ACHIEVEMENTS_FAILED = "LOAD_ACHIEVEMENTS_FAILED";
    static inline const EventType UNLOCK_ACHIEVEMENT_SUCCEEDED = "UNLOCK_ACHIEVEMENT_SUCCEEDED";
    static inline const EventType UNLOCK_ACHIEVEMENT_FAILED = "UNLOCK_ACHIEVEMENT_FAILED";
    static inline const EventType INCREMENT_ACHIEVEMENT_SUCCEEDED = "INCREMENT_ACHIEVEMENT_SUCCEEDED";
    static inline const EventType INCREMENT_ACHIEVEMENT_FAILED = "INCREMENT_ACHIEVEMENT_FAILED";
    static inline const EventType REVEAL_ACHIEVEMENT_SUCCEEDED = "REVEAL_ACHIEVEMENT_SUCCEEDED";
    static inline const EventType REVEAL_ACHIEVEMENT_FAILED = "REVEAL_ACHIEVEMENT_FAILED";
    static inline const EventType ACHIEVEMENTS_VIEW_DISMISSED = "ACHIEVEMENTS_VIEW_DISMISSED";
    static inline const EventType LOAD_QUESTS_SUCCEEDED = "LOAD_QUESTS_SUCCEEDED";
    static inline const EventType LOAD_QUESTS_FAILED = "LOAD_QUESTS_FAILED";
    static inline const EventType CLAIM_MILESTONE_SUCCEEDED = "CLAIM_MILESTONE_SUCCEEDED";
    static inline const EventType QUEST_COMPLETED = "QUEST_COMPLETED";
    static inline const EventType QUESTS_VIEW_DISMISSED = "QUESTS_VIEW_DISMISSED";

    using Described::Described;

    /// Why something has failed, the token, or the id of what the answer is about.
    std::string text;
    std::int32_t numSteps = 0;
    std::vector<GPGAchievement> achievements;
    Quests quests;
};

/// The games service of the device: who plays, and what that player achieves in all games. What a function doesn't
/// return comes later, as a GoogleGamesEvent. Without the device's extension there is never a player.
class SorbelGoogleGames : public Described<SorbelGoogleGames, EventDispatcher> {
public:
    SorbelGoogleGames();

    /// Signs in a player who was signed in before. Has been begun once already.
    void resumeSignIn() { ask("AttemptAutoSignIn"); }
    bool isInstalled() const { return _extension != nullptr; }
    /// Whether it is still open if a player is signed in.
    bool isConnecting() const { return ask("IsConnecting").boolean(); }
    bool isSignedIn() const { return ask("IsSignedIn").boolean(); }
    std::string getCurrentPlayerId() const { return ask("GetCurrentPlayerId").text(); }
    void signIn();
    void signOut() { ask("SignOut"); }
    void loadAuthToken() { ask("LoadAuthToken"); }

    void loadAchievements() { ask("LoadAchievements"); }
    void revealAchievement(const std::string& id) { ask("RevealAchievement", {id}); }
    void unlockAchievement(const std::string& id) { ask("UnlockAchievement", {id}); }
    void incrementAchievement(const std::string& id, std::int32_t steps) { ask("IncrementAchievement", {id, steps}); }
    void showAchievements() { ask("ShowAchievements"); }

    void loadQuests() { ask("LoadQuests", {Quest::ALL}); }
    void showQuests() { ask("ShowQuests"); }
    void updateMilestone(const std::string& eventId, double steps) { ask("UpdateMilestone", {eventId, steps}); }
    void claimMilestone(const std::string& questId, const std::string& milestoneId) {
        ask("ClaimMilestone", {questId, milestoneId});
    }

protected:
    void onCreated() override;

private:
    Value ask(std::string_view function, std::initializer_list<Value> arguments = {}) const;
    void onStatus(const std::string& code, const std::string& level);

    std::shared_ptr<Extension> _extension;
};

} // namespace sorbel
