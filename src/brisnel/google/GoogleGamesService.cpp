/*
 * Turns the answers of the games library into login, achievement and quest state, and tells the
 * game about it on the bus. Requests go out through _games, and the answers come back as events to
 * the handlers that listen() attaches, so setup() has to come before init(). A sign-in runs from
 * load() through the token to the achievements, and GoogleLoggedIn is told once the achievements
 * were answered, well or badly. Flags record what an answer is for, and logOut() resets those of a
 * sign-in under way, so that a late answer doesn't complete it.
 */
#include "brisnel/google/GoogleGamesService.h"

#include "brisnel/common/events/AchievementEvents.h"
#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/QuestEvents.h"
#include "brisnel/login/LoginEvents.h"
#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/core/Numbers.h"

#include <algorithm>

namespace brisnel {

// ---- Signing in

void GoogleGamesService::init() {
    // The game starts without the service when that takes longer. Whoever plays with the account there is asked then.
    constexpr double longestStart = 10'000, longestStartOfPlayer = 20'000;
    // Set before connect(), which can end the start at once. The time limit then finds the flag
    // cleared and tells nothing.
    _isStarting = true;
    after(_logins->isEndpointEnabled(LoginEndpointType::GOOGLE) ? longestStartOfPlayer : longestStart,
          bound<&GoogleGamesService::endStart>(this));
    listen();
    connect();
}

// Looks again after a pause for as long as the library is still connecting. After that, a
// signed-in player is loaded, and without one the start ends with no login.
void GoogleGamesService::connect() {
    if (_games->isConnecting())
        connectSoon();
    else if (isLoggedIn())
        load();
    else
        endStart();
}

void GoogleGamesService::connectSoon() {
    constexpr double pauseMs = 1000;
    // logIn() and logOut() stop this alarm, so that an old look doesn't start a load beside
    // theirs.
    _nextLook.set(pauseMs, bound<&GoogleGamesService::connect>(this));
}

void GoogleGamesService::listen() {
    const auto on = [this](const EventType& type, EventDispatcher::Listener listener) {
        _games->addEventListener(type, std::move(listener));
    };
    on(Answer::SIGN_IN_SUCCEEDED, bound<&GoogleGamesService::onSignedIn>(this));
    on(Answer::SIGN_IN_FAILED, bound<&GoogleGamesService::failLogIn>(this));
    on(Answer::LOAD_AUTH_TOKEN_SUCCEEDED, bound<&GoogleGamesService::onToken>(this));
    on(Answer::LOAD_AUTH_TOKEN_FAILED, bound<&GoogleGamesService::onTokenFailed>(this));
    on(Answer::LOAD_ACHIEVEMENTS_SUCCEEDED, bound<&GoogleGamesService::onAchievementsLoaded>(this));
    on(Answer::LOAD_ACHIEVEMENTS_FAILED, bound<&GoogleGamesService::onAchievementsFailed>(this));

    on(Answer::UNLOCK_ACHIEVEMENT_SUCCEEDED, bound<&GoogleGamesService::onUnlocked>(this));
    on(Answer::INCREMENT_ACHIEVEMENT_SUCCEEDED, bound<&GoogleGamesService::onIncremented>(this));
    on(Answer::REVEAL_ACHIEVEMENT_SUCCEEDED, bound<&GoogleGamesService::onRevealed>(this));
    // A failed change to an achievement is just logged; the known state moves on success alone.
    for (const EventType& type :
         {Answer::UNLOCK_ACHIEVEMENT_FAILED, Answer::INCREMENT_ACHIEVEMENT_FAILED, Answer::REVEAL_ACHIEVEMENT_FAILED})
        on(type, [](const Answer& answer) { logWarn("{}: {}", answer.type().text(), answer.text); });
    on(Answer::ACHIEVEMENTS_VIEW_DISMISSED, bound<&GoogleGamesService::onAchievementsClosed>(this));

    on(Answer::LOAD_QUESTS_SUCCEEDED, bound<&GoogleGamesService::onQuestsLoaded>(this));
    on(Answer::LOAD_QUESTS_FAILED, bound<&Wish::refused>(_questsWish.get()));
    // A completed quest changes the lists, so they are all asked for again.
    on(Answer::QUEST_COMPLETED, bound<&GoogleGamesService::loadQuests>(this));
    on(Answer::CLAIM_MILESTONE_SUCCEEDED, bound<&GoogleGamesService::onClaimed>(this));
    on(Answer::QUESTS_VIEW_DISMISSED, bound<&GoogleGamesService::onQuestsClosed>(this));
    bus().on<PlayerReady>(bound<&GoogleGamesService::filterQuests>(this));
}

void GoogleGamesService::endStart() {
    // The time limit, connect(), a login and a failed login all end up here, and the first one
    // clears the flag. GoogleInitComplete is therefore told once for each init().
    if (std::exchange(_isStarting, false))
        bus().tell(GoogleInitComplete{});
}

bool GoogleGamesService::checkDevice() {
    if (!BuildGlobalProperties::isIOS5())
        return true;
    bus().tell(ShowInGameAlert{
        {.title = "google_ios5_error_title", .message = "google_ios5_error_message", .buttonLabel = "label_ok"}});
    return false;
}

void GoogleGamesService::logIn() {
    logInfo("Signing in");
    _nextLook.stop();
    _isSignInUnwanted = false;
    _games->signIn();
}

void GoogleGamesService::onSignedIn() {
    // The player has signed out while the sign-in was under way, so the late success is undone
    // instead of loaded.
    if (_isSignInUnwanted)
        _games->signOut();
    else
        load();
}

void GoogleGamesService::logOut() {
    _nextLook.stop();
    // Has to come before signOut() and before the map is cleared, since the unsent steps are kept
    // in the map and belong to this player.
    flushAchievementProgress();
    _games->signOut();
    _achievementsById.clear();
    _quests->clearQuests();
    _accessToken.clear();
    // With these cleared, a token that still arrives doesn't ask for the lists, and a late
    // achievements answer doesn't tell of a login.
    _isLoading = _isLogInDue = false;
    _achievementsWish->end();
    _questsWish->end();
    _isShowingAchievements = false;
    _isSignInUnwanted = true;
    logInfo("Signed out");
    bus().tell(GoogleLoggedOut{});
}

void GoogleGamesService::load() {
    bus().tell(GoogleLoadStart{});
    _isLoading = true;
    _games->loadAuthToken();
}

void GoogleGamesService::refreshAccessToken() {
    logInfo("Refreshing the access token");
    // Kept apart from _isLoading, so that a refresh doesn't run through the login again. If both
    // are set, one token serves both.
    _isRefreshingToken = true;
    _games->loadAuthToken();
}

void GoogleGamesService::onToken(const Answer& answer) {
    _accessToken = answer.text;
    if (std::exchange(_isLoading, false)) {
        // Set before the wish begins, because the answer to it is what ends the login.
        _isLogInDue = true;
        _achievementsWish->beginAnew();
        loadQuests();
    }
    if (std::exchange(_isRefreshingToken, false))
        bus().tell(GoogleTokenRefreshed{});
}

void GoogleGamesService::onTokenFailed(const Answer& answer) {
    if (std::exchange(_isRefreshingToken, false)) {
        logWarn("The access token can't be refreshed: {}", answer.text);
        bus().tell(GoogleTokenRefreshFailed{});
    }
    if (!std::exchange(_isLoading, false))
        return;
    // The service may only be away for a moment, and whoever plays with the account there waits for it.
    if (_isStarting && _logins->isEndpointEnabled(LoginEndpointType::GOOGLE))
        connectSoon();
    else
        failLogIn(answer);
}

void GoogleGamesService::onAchievementsLoaded(const Answer& answer) {
    _achievementsWish->granted();
    _achievementsById.clear();
    for (const GPGAchievement& achievement : answer.achievements)
        _achievementsById[achievement.achievementId] = {.known = achievement};
    bus().tell(GoogleLoadComplete{});
    endLogIn();
}

/// Who plays is known all the same, and the list is asked for until it comes.
void GoogleGamesService::onAchievementsFailed() {
    _achievementsWish->refused();
    endLogIn();
}

void GoogleGamesService::endLogIn() {
    // The achievements may be refused several times before they come, and are also answered after
    // that. The flag lets the first answer after a token tell of the login, and the others pass
    // silently.
    if (!std::exchange(_isLogInDue, false))
        return;
    bus().tell(GoogleLoggedIn{});
    endStart();
}

void GoogleGamesService::failLogIn(const Answer& answer) {
    logWarn("{}: {}", answer.type().text(), answer.text);
    _isLoading = false;
    bus().tell(GoogleLogInFailed{});
    endStart();
    // If the achievements screen was opened and hasn't been reported closed, the failure also
    // starts a logout in the game.
    if (std::exchange(_isShowingAchievements, false))
        bus().tell(StartLogout{LoginEndpointType::GOOGLE});
}

// ---- Achievements

GoogleGamesService::Achievement* GoogleGamesService::find(const std::string& id) {
    return findIn(_achievementsById, id);
}

void GoogleGamesService::showAchievements() {
    flushAchievementProgress();
    _isShowingAchievements = true;
    _games->showAchievements();
}

void GoogleGamesService::unlockAchievement(const std::string& id) {
    if (const Achievement* achievement = find(id);
        achievement && achievement->known.state != GPGAchievement::State::UNLOCKED)
        _games->unlockAchievement(id);
}

void GoogleGamesService::revealAchievement(const std::string& id) {
    if (const Achievement* achievement = find(id);
        achievement && achievement->known.state == GPGAchievement::State::HIDDEN)
        _games->revealAchievement(id);
}

// Collects steps and sends them in bundles, or at once when they reach the total. With 30 of 50
// known, 10 pending steps wait, as 10 isn't above 10 and 40 is below 50; one more makes 11 and
// sends them. With 45 of 50 known, 5 steps are sent straight away. Unknown and finished
// achievements are left alone.
void GoogleGamesService::incrementAchievement(const std::string& id, double steps) {
    constexpr double MAX_ACHIEVEMENT_STEPS_BEFORE_SEND = 10;
    Achievement* const achievement = find(id);
    if (!achievement || achievement->known.currentSteps >= achievement->known.totalSteps)
        return;
    achievement->pendingSteps += steps;
    if (achievement->pendingSteps > MAX_ACHIEVEMENT_STEPS_BEFORE_SEND ||
        achievement->known.currentSteps + achievement->pendingSteps >= achievement->known.totalSteps)
        send(*achievement);
}

void GoogleGamesService::flushAchievementProgress() {
    for (auto& [id, achievement] : _achievementsById)
        if (achievement.pendingSteps > 0)
            send(achievement);
}

void GoogleGamesService::send(Achievement& achievement) {
    // The count is set to zero as it is handed over, so a later flush doesn't send the same steps
    // again.
    _games->incrementAchievement(achievement.known.achievementId, toInt32(std::exchange(achievement.pendingSteps, 0)));
}

void GoogleGamesService::onUnlocked(const Answer& answer) {
    Achievement* const achievement = find(answer.text);
    // The exchange sets the state and yields the former one, so a repeated answer isn't told as a
    // second unlock.
    if (achievement &&
        std::exchange(achievement->known.state, GPGAchievement::State::UNLOCKED) != GPGAchievement::State::UNLOCKED)
        bus().tell(AchievementUnlocked{answer.text});
}

/// Each answer counts its own steps, so that only one of them reaches the end.
void GoogleGamesService::onIncremented(const Answer& answer) {
    Achievement* const achievement = find(answer.text);
    if (!achievement || achievement->known.currentSteps >= achievement->known.totalSteps)
        return;
    // With 8 of 20 known, two answers of 11 steps give 19 and then 30. The second tells of the
    // unlock, and a third would stop at the check above.
    achievement->known.currentSteps += answer.numSteps;
    if (achievement->known.currentSteps >= achievement->known.totalSteps)
        bus().tell(AchievementUnlocked{answer.text});
}

void GoogleGamesService::onRevealed(const Answer& answer) {
    // An answer that comes late doesn't turn an unlocked achievement back into a revealed one.
    if (Achievement* const achievement = find(answer.text);
        achievement && achievement->known.state == GPGAchievement::State::HIDDEN)
        achievement->known.state = GPGAchievement::State::REVEALED;
}

// ---- Quests

void GoogleGamesService::loadQuests() {
    if (_switches->questsEnabled)
        _questsWish->beginAnew();
}

/// One may have ended since they were last loaded.
void GoogleGamesService::showQuests() {
    loadQuests();
    _games->showQuests();
}

void GoogleGamesService::onQuestsLoaded(const Answer& answer) {
    _questsWish->granted();
    // The lists are rebuilt from scratch, and a quest can be in two of them: an accepted one whose
    // milestone is completed but not claimed is both in progress and waiting for its reward.
    _quests->clearQuests();
    for (const auto& quest : answer.quests) {
        if (quest->state == Quest::State::COMPLETED && quest->isAt(Milestone::State::CLAIMED))
            _quests->completedQuests.push_back(quest);
        if (quest->state == Quest::State::ACCEPTED || quest->state == Quest::State::OPEN)
            _quests->questsInProgress.push_back(quest);
        if (quest->isAt(Milestone::State::COMPLETED_NOT_CLAIMED))
            _quests->questsWithPendingRewards.push_back(quest);
        if (quest->state == Quest::State::FAILED)
            _quests->failedQuests.push_back(quest);
    }
    filterQuests();
}

void GoogleGamesService::onClaimed(const Answer& answer) {
    // The answer's text is the quest's id. A claim for a quest that isn't waiting for its reward
    // gives nothing.
    const auto waiting = std::ranges::find(_quests->questsWithPendingRewards, answer.text,
                                           [](const auto& quest) -> const std::string& { return quest->questId; });
    if (waiting != _quests->questsWithPendingRewards.end())
        bus().tell(GiveQuestReward{*waiting});
}

/// Rewards of these quests are for nobody else.
void GoogleGamesService::filterQuests() {
    // Called when the player is ready and again when quests are loaded, so it doesn't matter which
    // comes first.
    if (isAvailable() && _switches->questsEnabled)
        bus().tell(FilterFailedQuests{});
}

// ---- The service's own screens

void GoogleGamesService::onAchievementsClosed() {
    _isShowingAchievements = false;
    if (!isLoggedIn())
        checkSignInSoon();
}

void GoogleGamesService::onQuestsClosed(const Answer& answer) {
    // A sign-out inside the screen comes first: no quest of that player is shown or rewarded after
    // it.
    if (!isLoggedIn()) {
        checkSignInSoon();
        return;
    }
    bus().tell(ShowFailedQuests{});
    if (answer.quests.empty())
        return;
    const auto& quest = answer.quests.front();
    if (quest->state == Quest::State::COMPLETED) {
        bus().tell(ApplyQuestReward{quest});
    } else {
        bus().tell(ShowQuestAccepted{quest});
        // Accepting a quest changes its state, so the lists are loaded anew.
        loadQuests();
    }
}

void GoogleGamesService::checkSignInSoon() {
    constexpr double patienceMs = 2000;
    // A check that is already set keeps its time, so closing another screen doesn't put it off.
    if (_signInCheck.isSet())
        return;
    _signInCheck.set(patienceMs, bound(this, [this] {
                         // Asked again after the 2000 ms, because the player may be signed in by
                         // then, and no logout is needed.
                         if (!isLoggedIn())
                             bus().tell(StartLogout{LoginEndpointType::GOOGLE});
                     }));
}

} // namespace brisnel
