#pragma once

#include "brisnel/login/LoginModel.h"

namespace brisnel {

/// The player's account at Google Play Games. GoogleEvents.h has what it tells of itself.
class IGoogleGamesService : public ILoginEndpoint {
public:
    virtual void refreshAccessToken() = 0;
    /// Without the service's application, players sign in by the browser, if they can.
    virtual bool isGooglePlusAppInstalled() const = 0;
};

/// Keeps what the player has achieved, by the ids of the service. It ignores those that it doesn't know.
class IAchievementsService {
public:
    virtual ~IAchievementsService() = default;
    /// Whether the service may hear of the player who is there.
    virtual bool isAvailable() const = 0;
    virtual void showAchievements() = 0;
    virtual void unlockAchievement(const std::string& id) = 0;
    /// Steps are sent several at a time.
    virtual void incrementAchievement(const std::string& id, double steps) = 0;
    /// Sends the steps that wait.
    virtual void flushAchievementProgress() = 0;
    virtual void revealAchievement(const std::string& id) = 0;
};

/// Sets the player's quests, and counts how far they are.
class IQuestsService {
public:
    virtual ~IQuestsService() = default;
    virtual void showQuests() = 0;
    virtual void claimMilestone(const std::string& questId, const std::string& milestoneId) = 0;
    virtual void incrementMilestone(const std::string& eventId, double progress) = 0;
};

} // namespace brisnel
