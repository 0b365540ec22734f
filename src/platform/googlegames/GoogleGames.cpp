/*
 * Offers the games service to the game as named functions, which the constructor registers in
 * three groups, and answers through reports such as a function's name with "_SUCCEEDED" or
 * "_FAILED". The screens come in from the other side: `open` makes this object the one shown, and
 * `signIn`, `signOut`, `choose` and `close` hide it again and report what came of it. The static
 * `_shown` and `changed` are what the two sides share. Both the player's sign-in and the resumed
 * one end in `endSignIn`, where a course says whether they fail.
 */
#include "platform/googlegames/GoogleGames.h"

#include "platform/extension/PlatformSignature.h"

namespace platform {
namespace {

using Achievement = GamesRecord::Achievement;
using Quest = GamesRecord::Quest;

// The service's own numbers for the states.

int achievementState(const Achievement& achievement) {
    constexpr int unlocked = 0, revealed = 1, hidden = 2;
    return achievement.isUnlocked() ? unlocked : achievement.isHidden ? hidden : revealed;
}

// Claimed falls under the default and so reads as completed; only the state of the milestone tells
// the two apart.
int questState(Quest::State state) {
    constexpr int open = 2, accepted = 3, completed = 4, failed = 6;
    switch (state) {
    case Quest::State::open:
        return open;
    case Quest::State::accepted:
        return accepted;
    case Quest::State::failed:
        return failed;
    default:
        return completed;
    }
}

// Accepted and failed quests both come out as not completed here, and `questState` tells them
// apart.
int milestoneState(Quest::State state) {
    constexpr int notStarted = 1, notCompleted = 2, notClaimed = 3, claimed = 4;
    switch (state) {
    case Quest::State::open:
        return notStarted;
    case Quest::State::completed:
        return notClaimed;
    case Quest::State::claimed:
        return claimed;
    default:
        return notCompleted;
    }
}

Value describe(const Achievement& achievement) {
    return record({{"achievementId", achievement.id},
                   {"name", achievement.name},
                   {"description", achievement.description},
                   {"state", achievementState(achievement)},
                   {"currentSteps", achievement.steps},
                   {"totalSteps", achievement.totalSteps}});
}

Value describe(const Quest& quest) {
    // A quest has a single milestone, whose id is derived: "daily-3" gets "daily-3-milestone".
    return record({{"questId", quest.id},
                   {"name", quest.name},
                   {"description", quest.description},
                   {"startTimestamp", quest.start},
                   {"endTimestamp", quest.end},
                   {"state", questState(quest.state)},
                   {"currentMilestone", record({{"eventId", quest.event},
                                                {"milestoneId", quest.id + "-milestone"},
                                                {"state", milestoneState(quest.state)},
                                                {"currentProgress", quest.progress},
                                                {"targetProgress", quest.target},
                                                {"rewardData", quest.reward}})}});
}

Value describeAll(const auto& all) {
    const auto list = create<List>();
    // The type of the elements picks the overload of `describe`, so one template serves both
    // lists.
    for (const auto& one : all)
        list->values.push_back(describe(one));
    return list;
}

} // namespace

GoogleGames::GoogleGames() {
    addAccount();
    addAchievements();
    addQuests();
}

GoogleGames::~GoogleGames() {
    // Another service may be the one shown, and its screen must stay. The pointer is cleared
    // before the signal, so that listeners no longer find an object that is being destroyed.
    if (_shown == this) {
        _shown = nullptr;
        changed.dispatch();
    }
}

void GoogleGames::addAccount() {
    add("AttemptAutoSignIn", [this] {
        // As long as this is set, `IsSignedIn` says no, even if the record already names a player.
        // The end of the attempt resets it, and so does a call of `SignIn`.
        _isConnecting = true;
        _resumption->begin();
    });
    add("IsConnecting", [this] { return _isConnecting; });
    add("IsSignedIn", [this] { return !_isConnecting && !_record.player().empty(); });
    add("GetCurrentPlayerId", [this] { return _record.player(); });
    add("SignIn", [this] {
        // The player's own sign-in takes the place of the attempt at the start. If somebody is
        // signed in already, success is reported without a screen.
        _isConnecting = false;
        _resumption->end();
        if (_record.player().empty())
            open(Screen::signIn);
        else
            report("SIGN_IN_SUCCEEDED");
    });
    add("SignOut", [this] { _record.signOut(); });
    add("LoadAuthToken", [this] {
        // An empty token is a failure too, even when somebody is signed in and the service can be
        // reached.
        const std::string token = signAccess("google", _record.player());
        answer("LOAD_AUTH_TOKEN", isThere() && !token.empty(), token);
    });
}

void GoogleGames::resume() {
    // Comes first because it may throw: the wish isn't marked as granted then, and no sign-in
    // ends.
    _record.resume();
    _resumption->granted();
    // The record may name the earlier player by now, so a course that fails has to sign that
    // player out again.
    endSignIn([this](bool hasSucceeded) {
        _isConnecting = false;
        if (!hasSucceeded)
            _record.signOut();
    });
}

void GoogleGames::addAchievements() {
    add("LoadAchievements", [this] { answer("LOAD_ACHIEVEMENTS", isThere(), ""); });
    add("GetLoadedAchievements", [this] { return describeAll(_record.achievements()); });
    // Unlike loading, this and the next two don't ask `isThere`: steps count offline as well, and
    // an id that isn't registered is a failure.
    add("UnlockAchievement",
        [this](const std::string& id) { answer("UNLOCK_ACHIEVEMENT", _record.addSteps(id, 1), id); });
    add("IncrementAchievement", [this](const std::string& id, int steps) {
        answer("INCREMENT_ACHIEVEMENT", _record.addSteps(id, steps), id + "," + std::to_string(steps));
    });
    add("RevealAchievement", [this](const std::string& id) { answer("REVEAL_ACHIEVEMENT", _record.reveal(id), id); });
    add("ShowAchievements", [this] { open(Screen::achievements); });
}

void GoogleGames::addQuests() {
    add("LoadQuests", [this] { answer("LOAD_QUESTS", isThere(), ""); });
    add("GetLoadedQuests", [this] { return describeAll(_record.quests()); });
    add("GetLastClaimedOrAcceptedQuest", [this] {
        std::vector<Quest> quests = _record.quests();
        // Leaves the quest of the last choice. `open` forgets that choice, so a visit without one
        // doesn't bring back an earlier quest.
        std::erase_if(quests, [this](const Quest& quest) { return quest.id != _chosenQuest; });
        return describeAll(quests);
    });
    add("ShowQuests", [this] { open(Screen::quests); });
    add("UpdateMilestone", [this](const std::string& event, int steps) {
        // The update is reported as a success even if no quest goes by that event. The quests that
        // it completes follow after it, each with a report of its own.
        const std::vector<std::string> completed = _record.addProgress(event, steps);
        report("UPDATE_MILESTONE_SUCCEEDED", event + "," + std::to_string(steps));
        for (const std::string& quest : completed)
            report("QUEST_COMPLETED", quest);
    });
    add("ClaimMilestone",
        [this](const std::string& quest) { answer("CLAIM_MILESTONE", isThere() && _record.claim(quest), quest); });
}

void GoogleGames::answer(const std::string& function, bool hasSucceeded, const std::string& level) {
    // On failure, a reason takes the place of `level`, so the game doesn't get the id back.
    if (hasSucceeded)
        report(function + "_SUCCEEDED", level);
    else
        report(function + "_FAILED", _record.player().empty() ? "Nobody is signed in" : "Can't be done");
}

bool GoogleGames::isThere() const {
    return !isOffline && !_record.player().empty();
}

void GoogleGames::open(Screen screen) {
    // Everything is set before `turnTo` sends the signal, since listeners read the screen and its
    // page.
    _screen = screen;
    _shown = this;
    _chosenQuest.clear();
    turnTo(0);
}

void GoogleGames::turnTo(int page) {
    _page = page;
    changed.dispatch();
}

void GoogleGames::hide() {
    _shown = nullptr;
    changed.dispatch();
}

void GoogleGames::close() {
    // `hide` leaves `_screen` as it is, so the lines below still know which screen has been left.
    // The game hears of it when the screen is gone already.
    hide();
    if (_screen == Screen::signIn)
        answer("SIGN_IN", !_record.player().empty(), "");
    else
        report(_screen == Screen::quests ? "QUESTS_VIEW_DISMISSED" : "ACHIEVEMENTS_VIEW_DISMISSED");
}

void GoogleGames::signIn(const std::string& person) {
    hide();
    // `isOffline` is asked when the sign-in ends, not when the button is pressed. On failure the
    // record keeps whom it had.
    endSignIn([this, person](bool hasSucceeded) {
        if (hasSucceeded && !isOffline)
            _record.signIn(person);
        answer("SIGN_IN", isThere(), "");
    });
}

void GoogleGames::endSignIn(const std::function<void(bool hasSucceeded)>& end) {
    // A course serves one sign-in: the exchange puts the default back for the one after it.
    const Course course = std::exchange(nextCourse, {});
    course.follow(bound(this, [end, course] { end(!course.fails); }));
}

void GoogleGames::signOut() {
    // `close` then reports that the list was dismissed; there is no report of its own for signing
    // out.
    _record.signOut();
    close();
}

void GoogleGames::choose(const std::string& questId) {
    // Only an open quest changes in the record here. A completed one is merely remembered: the
    // game finds it through "GetLastClaimedOrAcceptedQuest" and claims it with "ClaimMilestone".
    // The choice must be noted before `close`, whose report may make the game ask for it.
    for (const Quest& quest : _record.quests())
        if (quest.id == questId && quest.state == Quest::State::open)
            _record.accept(questId);
    _chosenQuest = questId;
    close();
}

} // namespace platform
