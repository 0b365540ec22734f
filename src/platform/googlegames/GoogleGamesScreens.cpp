/*
 * Builds the screens of the games service: a page with the people who can sign in, and paged lists
 * of achievements and quests. `makeGamesScreens` hands a NativePanel the signal, the service that
 * is shown and `fillScreen`, which fills the panel from the record as it is at that moment. Both
 * kinds of entries become a Row first, so `addRows` and `makeRow` lay them out without knowing
 * what they are. The buttons keep no state here: they call the shown GoogleGames, which changes
 * its own and sends the signal.
 */
#include "platform/googlegames/GoogleGamesScreens.h"

#include "platform/display/NativeLook.h"
#include "platform/display/Rectangle.h"
#include "platform/display/Sprite.h"
#include "platform/googlegames/GoogleGames.h"
#include "platform/runtime/Clock.h"
#include "platform/runtime/Translation.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace platform {
namespace {

using Quest = GamesRecord::Quest;

constexpr double screenWidth = 800, screenHeight = 590, screenMargin = 24;
constexpr std::uint32_t barColor = 0x2E7D4F, rowColor = 0xFFFFFF, doneColor = 0x2E7D4F;

/// A line of one of the lists.
struct Row {
    std::string title;
    std::string text;
    std::string state;
    /// None for a line that nothing can be done about.
    std::string button = {};
    // Takes effect only together with a label in `button`, as `makeRow` adds no button without
    // one.
    std::function<void()> onPressed = {};
    // Gives the row a coloured edge and its state the same colour; among achievements it also
    // decides the order.
    bool isDone = false;
};

Row rowOf(const GamesRecord::Achievement& achievement) {
    // A hidden achievement gives away neither its name nor how many steps it takes.
    if (achievement.isHidden)
        return {.title = translated("Secret"), .text = translated("Play on to find out"), .state = ""};
    // A count such as "3 of 10" appears only while steps are missing. An achievement of a single
    // step shows no state until it is unlocked.
    const bool hasSteps = achievement.totalSteps > 1 && !achievement.isUnlocked();
    return {.title = achievement.name,
            .text = achievement.description,
            .state = achievement.isUnlocked() ? translated("Unlocked")
                     : hasSteps               ? translated("{} of {}", achievement.steps, achievement.totalSteps)
                                              : "",
            .isDone = achievement.isUnlocked()};
}

std::string timeLeft(const Quest& quest) {
    constexpr double hourMs = 3'600'000, hoursOfDay = 24, longestDays = 100;
    // Rounded up, so the last 10 minutes read as 1 h. Up to 24 hours are told in hours, and 25
    // hours become 2 days.
    const double hours = std::ceil((quest.end - Clock::current().wallTime()) / hourMs);
    const double days = std::ceil(hours / hoursOfDay);
    // An end that is further away isn't worth telling; this also covers quests without days, whose
    // end is a distant constant.
    if (days > longestDays)
        return "";
    return ", " + (hours <= hoursOfDay ? translated("{} h left", std::lround(hours))
                                       : translated("{} days left", std::lround(days)));
}

Row rowOf(const Quest& quest) {
    // The callback copies the id, since the quest belongs to a list that is gone by the time
    // somebody presses the button.
    Row row{.title = quest.name,
            .text = quest.description,
            .state = translated("{} of {}", quest.progress, quest.target) + timeLeft(quest),
            .onPressed = [id = quest.id] { GoogleGames::shown()->choose(id); }};
    // An accepted quest gets no button, as only the game can move it on. For a claimed one,
    // "Completed" takes the place of both the count and the time left.
    if (quest.state == Quest::State::open)
        row.button = translated("Accept");
    else if (quest.state == Quest::State::completed)
        row.button = translated("Claim");
    else if (quest.state == Quest::State::claimed)
        row.state = translated("Completed");
    row.isDone = quest.state == Quest::State::claimed;
    return row;
}

std::vector<Row> achievementRows(const GamesRecord& record) {
    std::vector<Row> rows;
    for (const auto& achievement : record.achievements())
        rows.push_back(rowOf(achievement));
    // Brings the unlocked ones to the front. Being stable, it keeps the order of registration
    // within either part.
    std::ranges::stable_partition(rows, &Row::isDone);
    return rows;
}

/// What can be claimed comes first, then what is under way, and what is over last.
std::vector<Row> questRows(const GamesRecord& record) {
    using State = Quest::State;
    std::vector<Row> rows;
    const std::vector<Quest> quests = record.quests();
    // A failed quest is in none of these states and so isn't shown. Within one state the record's
    // order stays: by registration, then by round.
    for (const State state : {State::completed, State::accepted, State::open, State::claimed})
        for (const Quest& quest : quests)
            if (quest.state == state)
                rows.push_back(rowOf(quest));
    return rows;
}

void addBar(Container& panel, const std::string& title, const std::string& player) {
    constexpr double height = 56, buttonWidth = 130, buttonHeight = 40, top = (height - buttonHeight) / 2;
    constexpr std::uint32_t barTextColor = 0xFFFFFF;
    native::add(panel, create<Rectangle>(screenWidth, height, barColor), 0, 0);
    // The title's box ends at 24 + 400 = 424, clear of the sign-out button, which begins at 800 -
    // 24 - 2 * 130 - 12 = 504.
    const auto text = native::makeText(screenWidth / 2, height, title, 24, barTextColor);
    text->setVAlign("center");
    native::add(panel, text, screenMargin, 0, "gamesTitle");
    native::add(
        panel,
        native::makeButton(buttonWidth, buttonHeight, translated("Close"), [] { GoogleGames::shown()->close(); }),
        screenWidth - screenMargin - buttonWidth, top, "gamesClose");
    // The page for signing in passes an empty name, as there is nobody to sign out.
    if (!player.empty())
        native::add(panel,
                    native::makeButton(buttonWidth, buttonHeight, translated("Sign out"),
                                       [] { GoogleGames::shown()->signOut(); }),
                    screenWidth - screenMargin - 2 * buttonWidth - 12, top, "gamesSignOut");
}

std::shared_ptr<Container> makeRow(const Row& row, double width, double height) {
    constexpr double inset = 16, stateWidth = 230, buttonWidth = 110, buttonHeight = 42;
    const auto box = create<Sprite>();
    native::add(*box, create<Rectangle>(width, height, rowColor), 0, 0);
    if (row.isDone)
        native::add(*box, create<Rectangle>(6, height, doneColor), 0, 0);
    // Where the texts end. In a row of 752, that is 752 - 16 - 126 = 610 beside a button, and 736
    // without one.
    const double right = width - inset - (row.button.empty() ? 0 : buttonWidth + inset);
    const double fullWidth = right - inset;
    const auto addText = [&](const std::string& text, double x, double y, double textBox, double size,
                             std::uint32_t color, const char* align) {
        const auto field = native::makeText(textBox, height / 2, text, size, color);
        field->setHAlign(align);
        field->setVAlign("center");
        field->setAutoScale(true);
        native::add(*box, field, x, y);
    };
    // The title and the state share the upper half: the title's box ends at `right - stateWidth`,
    // just where that of the state begins. The description has the full width below them.
    addText(row.title, inset, 3, fullWidth - stateWidth, 19, native::textColor, "left");
    addText(row.text, inset, height / 2 - 3, fullWidth, 15, native::faintColor, "left");
    addText(row.state, right - stateWidth, 3, stateWidth, 16, row.isDone ? doneColor : native::faintColor, "right");
    if (!row.button.empty())
        native::add(*box, native::makeButton(buttonWidth, buttonHeight, row.button, row.onPressed),
                    width - inset - buttonWidth, (height - buttonHeight) / 2, "gamesDo");
    return box;
}

void addRows(Container& panel, const std::vector<Row>& rows, int page) {
    constexpr int rowsOnPage = 6;
    // Six rows end at 72 + 5 * 74 + 66 = 508, and the buttons below begin at 590 - 44 - 14 = 532.
    // Whoever changes one of these numbers must check that sum again.
    constexpr double top = 72, step = 74, height = 66, buttonWidth = 160, buttonHeight = 44;
    // Rounded up: 13 rows give 18 / 6 = 3 pages, and no rows give 0.
    const int numPages = (static_cast<int>(rows.size()) + rowsOnPage - 1) / rowsOnPage;
    const auto first = static_cast<std::size_t>(page * rowsOnPage);
    // For a page past the end, `first` is beyond the size and no row is added. The names count
    // through all pages, so the second page begins with "gamesRow6".
    for (std::size_t index = first; index < std::min(rows.size(), first + rowsOnPage); ++index)
        native::add(panel, makeRow(rows[index], screenWidth - 2 * screenMargin, height), screenMargin,
                    top + static_cast<double>(index - first) * step, fmt::format("gamesRow{}", index).c_str());
    const double bottom = screenHeight - buttonHeight - 14;
    const auto addTurn = [&](const std::string& label, int target, double x, const char* name) {
        // Without a page to turn to there is no button, so `turnTo` is called from here only with
        // pages that exist.
        if (target >= 0 && target < numPages)
            native::add(panel,
                        native::makeButton(buttonWidth, buttonHeight, label,
                                           [target] { GoogleGames::shown()->turnTo(target); }),
                        x, bottom, name);
    };
    addTurn(translated("Back"), page - 1, screenMargin, "gamesBack");
    addTurn(translated("More"), page + 1, screenWidth - screenMargin - buttonWidth, "gamesMore");
    // An empty list has 0 pages, but reads as "1 of 1".
    native::add(panel,
                native::makeCentredText(200, buttonHeight, translated("{} of {}", page + 1, std::max(numPages, 1)), 16,
                                        native::faintColor),
                screenWidth / 2 - 100, bottom);
}

void addPeople(Container& panel) {
    // Each person takes 80, from 190 on. Five would end at 190 + 4 * 80 + 60 = 570, still within
    // the height of 590; a sixth would not.
    constexpr double width = 320, height = 60, step = 80, top = 190;
    native::add(panel, native::makeCentredText(screenWidth, 60, translated("Who is playing?"), 28), 0, 90);
    double y = top;
    for (const std::string& person : GamesRecord::people()) {
        native::add(panel,
                    native::makeButton(width, height, person, [person] { GoogleGames::shown()->signIn(person); }),
                    (screenWidth - width) / 2, y, ("gamesPlayer" + person).c_str());
        y += step;
    }
}

void fillScreen(Container& panel) {
    using Screen = GoogleGames::Screen;
    // Needs a service that is shown, as the pointer isn't checked here.
    const GoogleGames& games = *GoogleGames::shown();
    const GamesRecord& record = games.record();
    if (games.screen() == Screen::signIn) {
        addBar(panel, translated("Sign in to Games"), "");
        addPeople(panel);
    } else {
        const bool hasQuests = games.screen() == Screen::quests;
        addBar(panel,
               hasQuests ? translated("Quests of {}", record.player())
                         : translated("Achievements of {}", record.player()),
               record.player());
        addRows(panel, hasQuests ? questRows(record) : achievementRows(record), games.page());
    }
}

} // namespace

std::shared_ptr<NativePanel> makeGamesScreens(std::shared_ptr<NativeStage> stage) {
    // The panel gets the function `shown` and not an object, so one panel serves whichever service
    // has its screen open.
    return create<NativePanel>(
        std::move(stage), NativePanel::Content{"gamesScreen", screenWidth, screenHeight, GoogleGames::changed,
                                               GoogleGames::shown, fillScreen, [] { GoogleGames::shown()->close(); }});
}

} // namespace platform
