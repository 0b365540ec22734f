#pragma once

#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/model/QuestsConditionsModel.h"
#include "brisnel/login/GoogleEvents.h"
#include "brisnel/login/IGoogleGamesService.h"
#include "platform/context/Command.h"
#include "platform/runtime/Alarm.h"
#include "platform/runtime/Wish.h"
#include "sorbel/googlegames/SorbelGoogleGames.h"

#include <unordered_map>

namespace brisnel {

/// Plays the parts that Google Play Games has in the game: an account to sign in with, and the keeper of achievements
/// and quests. Where the device hasn't got it, nobody is ever signed in.
class GoogleGamesService
    : public Described<GoogleGamesService, Actor, IGoogleGamesService, IAchievementsService, IQuestsService> {
public:
    /// What answers from then on.
    void setup(std::shared_ptr<SorbelGoogleGames> games) { _games = std::move(games); }

    void init() override;
    bool isLoggedIn() const override { return _games && _games->isSignedIn(); }
    std::string accountId() const override { return _games ? _games->getCurrentPlayerId() : ""; }
    std::string accessToken() const override { return _accessToken; }
    bool isGooglePlusAppInstalled() const override { return _games && _games->isInstalled(); }
    bool isLoginAvailable() const override {
        return isGooglePlusAppInstalled() || (_games && _switches->googleGamesBrowserLoginEnabled);
    }
    LoginOutcomes outcomes() const override {
        return {GoogleInitComplete::TYPE, GoogleLoggedIn::TYPE, GoogleLogInFailed::TYPE, GoogleLoggedOut::TYPE};
    }
    bool checkDevice() override;
    void logIn() override;
    void logOut() override;
    void refreshAccessToken() override;

    bool isAvailable() const override { return Shared<AuthService>()->isOpenedBy(LoginEndpointType::GOOGLE); }
    void showAchievements() override;
    void unlockAchievement(const std::string& id) override;
    void incrementAchievement(const std::string& id, double steps) override;
    void flushAchievementProgress() override;
    void revealAchievement(const std::string& id) override;

    void showQuests() override;
    void claimMilestone(const std::string& questId, const std::string& milestoneId) override {
        _games->claimMilestone(questId, milestoneId);
    }
    void incrementMilestone(const std::string& eventId, double progress) override {
        if (isAvailable())
            _games->updateMilestone(eventId, progress);
    }

private:
    using Answer = GoogleGamesEvent;
    struct Achievement {
        GPGAchievement known;
        /// Steps that the service hasn't been told of.
        double pendingSteps = 0;
    };

    /// Waits until it is known whether a player of an earlier run is still signed in.
    void connect();
    void connectSoon();
    void listen();
    /// The game waits for the service no longer.
    void endStart();

    void onSignedIn();
    void load();
    void onToken(const Answer& answer);
    void onTokenFailed(const Answer& answer);
    void onAchievementsLoaded(const Answer& answer);
    void onAchievementsFailed();
    void endLogIn();
    void failLogIn(const Answer& answer);

    /// None for one that the service doesn't know.
    Achievement* find(const std::string& id);
    void send(Achievement& achievement);
    void onUnlocked(const Answer& answer);
    void onIncremented(const Answer& answer);
    void onRevealed(const Answer& answer);

    void loadQuests();
    void onQuestsLoaded(const Answer& answer);
    void onClaimed(const Answer& answer);
    void filterQuests();

    void onAchievementsClosed();
    void onQuestsClosed(const Answer& answer);
    /// Players can sign out in the screens of the service, which tells nobody.
    void checkSignInSoon();

    std::shared_ptr<SorbelGoogleGames> _games;
    std::string _accessToken;
    std::unordered_map<std::string, Achievement> _achievementsById;

    bool _isStarting = false;
    Alarm _nextLook;
    /// Whether the player has signed out since, or given up waiting for an answer.
    bool _isSignInUnwanted = false;
    /// Who waits for the next token.
    bool _isLoading = false;
    /// Whether the player is signed in, and the game doesn't know it yet.
    bool _isLogInDue = false;
    bool _isRefreshingToken = false;
    bool _isShowingAchievements = false;
    Alarm _signInCheck;
    /// The lists that the service keeps.
    const std::shared_ptr<Wish> _achievementsWish = create<Wish>(bound(this, [this] { _games->loadAchievements(); }));
    const std::shared_ptr<Wish> _questsWish = create<Wish>(bound(this, [this] { _games->loadQuests(); }));

    Shared<QuestsConditionsModel> _quests;
    Shared<KillSwitchService> _switches;
    Shared<AuthPersistentExternalLoginFlags> _logins;
};

} // namespace brisnel
