/*
 * Passes calls to the device's extension by the function's name, and turns each status that comes
 * back into a GoogleGamesEvent, with the code as its type and the level as its text. For
 * achievements and quests the status carries no data, so the lists are fetched by a second call
 * before the event is dispatched. Without the extension, calls give an empty value and no status
 * arrives.
 */
#include "sorbel/googlegames/SorbelGoogleGames.h"

#include "platform/runtime/Loop.h"
#include "sorbel/core/Numbers.h"
#include "sorbel/core/TextUtils.h"

namespace sorbel {
namespace {

/// The service tells states by their numbers, and lists as records.
template <class T, class Read>
std::vector<T> readAll(const Value& list, const Read& read) {
    std::vector<T> all;
    // A value that is no list gives an empty vector. An entry that is no record is left out, so
    // the result can be shorter than the list.
    if (const auto records = list.object<List>())
        for (const Value& entry : records->values)
            if (const auto record = entry.object<Record>())
                all.push_back(read(*record));
    return all;
}

GPGAchievement readAchievement(const Record& record) {
    return {.achievementId = record.get("achievementId").text(),
            .state = record.get("state").as<GPGAchievement::State>(),
            .currentSteps = record.get("currentSteps").as<std::int32_t>(),
            .totalSteps = record.get("totalSteps").as<std::int32_t>()};
}

Milestone readMilestone(const Record& record) {
    Milestone milestone;
    milestone.eventId = record.get("eventId").text();
    milestone.milestoneId = record.get("milestoneId").text();
    milestone.state = record.get("state").as<Milestone::State>();
    milestone.currentProgress = record.get("currentProgress").as<std::int32_t>();
    milestone.targetProgress = record.get("targetProgress").number();
    // A JSON text within the record. When it can't be read, the milestone is kept all the same,
    // without rewards or conditions.
    milestone.setRewardData(record.get("rewardData").text());
    return milestone;
}

std::shared_ptr<const Quest> readQuest(const Record& record) {
    Quest quest{.questId = record.get("questId").text(),
                .name = record.get("name").text(),
                .description = record.get("description").text(),
                .startTimestamp = record.get("startTimestamp").number(),
                .endTimestamp = record.get("endTimestamp").number(),
                .state = record.get("state").as<Quest::State>(),
                .currentMilestone = {}};
    // Otherwise the optional stays empty, and isAt is false for whichever state is asked.
    if (const auto milestone = record.get("currentMilestone").object<Record>())
        quest.currentMilestone = readMilestone(*milestone);
    return std::make_shared<const Quest>(std::move(quest));
}

/// The text is an id and the number of its steps, with a comma between them.
void readSteps(GoogleGamesEvent& event) {
    // From "abc,5" the text becomes "abc" and numSteps 5; from "abc" the text stays and numSteps
    // is 0.
    const std::vector<std::string> parts = split(event.text, ',');
    event.text = parts[0];
    event.numSteps = parts.size() > 1 ? toInt32(parseNumber(parts[1])) : 0;
}

} // namespace

SorbelGoogleGames::SorbelGoogleGames() : _extension(Extension::open("com.ombrix.sorbel.googlegames")) {}

void SorbelGoogleGames::onCreated() {
    // The listener is added before the sign-in is resumed, so that no answer to it is missed.
    if (_extension)
        _extension->status.add(bound<&SorbelGoogleGames::onStatus>(this));
    resumeSignIn();
}

void SorbelGoogleGames::signIn() {
    if (_extension)
        ask("SignIn");
    else
        Loop::current().post(Callback<void()>(
            bound(this, [this] { dispatchEvent(GoogleGamesEvent(GoogleGamesEvent::SIGN_IN_FAILED)); })));
}

Value SorbelGoogleGames::ask(std::string_view function, std::initializer_list<Value> arguments) const {
    return _extension ? _extension->call(function, arguments) : Value();
}

void SorbelGoogleGames::onStatus(const std::string& code, const std::string& level) {
    // The code is taken as it is, so one that has no constant in GoogleGamesEvent is dispatched
    // too.
    GoogleGamesEvent event(code);
    event.text = level;
    if (event.type() == GoogleGamesEvent::INCREMENT_ACHIEVEMENT_SUCCEEDED)
        readSteps(event);
    else if (event.type() == GoogleGamesEvent::LOAD_ACHIEVEMENTS_SUCCEEDED)
        event.achievements = readAll<GPGAchievement>(ask("GetLoadedAchievements"), readAchievement);
    else if (event.type() == GoogleGamesEvent::LOAD_QUESTS_SUCCEEDED)
        event.quests = readAll<std::shared_ptr<const Quest>>(ask("GetLoadedQuests"), readQuest);
    else if (event.type() == GoogleGamesEvent::QUESTS_VIEW_DISMISSED)
        event.quests = readAll<std::shared_ptr<const Quest>>(ask("GetLastClaimedOrAcceptedQuest"), readQuest);
    // Comes last, because listeners find the lists and steps in the event itself.
    dispatchEvent(event);
}

} // namespace sorbel
