/*
 * Plays the game by commands in text: one line in, one line of JSON out. The constructor registers
 * the commands by name, run reads the lines, and execute carries one out and turns an exception
 * into the error of its answer. Time moves in frames through step, and a command that looks for
 * something throws NotYet until it is there, which patiently answers with another frame. Errors
 * that the bus reports in the meantime gather in _errors and leave with the next answer.
 */
#include "brisnel/driver/Driver.h"

#include "brisnel/Program.h"
#include "brisnel/common/events/DirectionConstants.h"
#include "brisnel/common/events/RideEvents.h"
#include "brisnel/driver/FlashWatch.h"
#include "brisnel/driver/PlayerSettings.h"
#include "brisnel/slots/machine/MachineModeModel.h"
#include "platform/ads/AdNetwork.h"
#include "platform/billing/Billing.h"
#include "platform/context/Injector.h"
#include "platform/core/Find.h"
#include "platform/display/SimulatedInput.h"
#include "platform/display/TextField.h"
#include "platform/extension/PushMessages.h"
#include "platform/facebook/Facebook.h"
#include "platform/googlegames/GoogleGames.h"
#include "platform/runtime/Application.h"
#include "sorbel/assets/AssetManager.h"
#include "sorbel/core/JsonUtils.h"
#include "sorbel/core/TextUtils.h"
#include "sorbel/display/element/VitrelDisplayElement.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/display/widget/UIButton.h"
#include "sorbel/game/GameEvents.h"
#include "sorbel/game/MainVitrelSprite.h"
#include "sorbel/game/ScreenNavigationContext.h"

#include <fmt/format.h>
#include <poll.h>
#include <unistd.h>

#include <cctype>
#include <iostream>

namespace brisnel {
namespace {

// About 16.7 milliseconds, the time that one step moves the game on.
constexpr double frame = 1000.0 / 60;
// The limit of wait in milliseconds when the command names none.
constexpr double longestWait = 60'000;
/// How long a player looks for what is to be touched or seen, in milliseconds.
constexpr double longestPatience = 20'000;
// Each of these moves takes a frame, so that the game sees a path and not a jump.
constexpr int dragSteps = 10;

/// Something can't be done or seen yet.
struct NotYet : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// The last child is in front.
template <class Function>
Node* findFrontmost(Node& node, const Function& isWanted) {
    // Asks the children before the node itself, so a match deep inside wins over an ancestor that
    // matches as well. The pointer owns nothing and is good only until the display changes.
    if (const auto* container = dynamic_cast<const Container*>(&node))
        for (auto child = container->children().rbegin(); child != container->children().rend(); ++child)
            if (Node* found = findFrontmost(**child, isWanted))
                return found;
    return isWanted(node) ? &node : nullptr;
}

/// Whether the node's name and those of its ancestors end the path. Other nodes may lie between them.
bool isAt(const Node& node, const std::vector<std::string>& path) {
    // The path must not be empty, which search makes sure of.
    if (node.name() != path.back())
        return false;
    // Counts the names still to be found, from the end of the path. For "shop/buy" and a node buy
    // in a row in shop, 1 is left; the row changes nothing and shop brings it to 0. Taking the
    // nearest ancestor that fits is enough, since those above it remain for the names before.
    std::size_t left = path.size() - 1;
    for (const Node* ancestor = node.parent(); ancestor && left > 0; ancestor = ancestor->parent())
        if (ancestor->name() == path[left - 1])
            --left;
    return left == 0;
}

// Looks at the node alone. Walks from the top down use this, as they have dealt with the ancestors
// already; isShown asks the ancestors too.
bool isSeen(const Node& node) {
    return node.isVisible() && node.alpha() > 0;
}

bool isShown(const Node& node) {
    return isSeen(node) && (!node.parent() || isShown(*node.parent()));
}

bool isIn(const Node& part, const Node& whole) {
    return &part == &whole || (part.parent() && isIn(*part.parent(), whole));
}

/// All that there is to read in a node, one text after another.
std::string shownText(const Node& node) {
    // Returns the text even if the field is hidden, because only children are tested for being
    // seen. So the command text can read a hidden node.
    if (const auto* field = dynamic_cast<const TextField*>(&node))
        return field->text();
    std::string all;
    // Children without text add no space: "Win", "" and "50" become "Win 50".
    if (const auto* container = dynamic_cast<const Container*>(&node))
        for (const auto& child : container->children())
            if (const std::string text = isSeen(*child) ? shownText(*child) : ""; !text.empty())
                all += (all.empty() ? "" : " ") + text;
    return all;
}

/// Whether standard input has something to read, or has ended.
bool hasInput() {
    pollfd input{STDIN_FILENO, POLLIN, 0};
    // Asks the stream's buffer first, since one read may have taken in several lines that poll can
    // no longer see. A timeout of 0 keeps poll from blocking, and a result other than 0 also
    // covers the end of input, which getline then finds.
    return std::cin.rdbuf()->in_avail() > 0 || poll(&input, 1, 0) != 0;
}

Driver::Answer describe(const Node& node) {
    const Rect box = node.bounds(node.root());
    // Keeps one decimal, so 12.34 becomes 12.3.
    const auto round = [](double value) { return std::round(value * 10) / 10; };
    Driver::Answer answer{{"class", std::string(node.objectClass().name())},
                          {"name", node.name()},
                          {"box", {round(box.x), round(box.y), round(box.width), round(box.height)}},
                          {"visible", node.isVisible()}};
    if (const auto* field = dynamic_cast<const TextField*>(&node))
        answer["text"] = field->text();
    // The key "children" is there only if the node has some.
    if (const auto* container = dynamic_cast<const Container*>(&node); container && container->numChildren() > 0)
        for (const auto& child : container->children())
            answer["children"].push_back(describe(*child));
    return answer;
}

/// All that a player can read there, from the back to the front.
void addTexts(const Node& node, Driver::Answer& texts) {
    if (!isSeen(node))
        return;
    if (const auto* field = dynamic_cast<const TextField*>(&node); field && !field->text().empty())
        texts.push_back(field->text());
    if (const auto* container = dynamic_cast<const Container*>(&node))
        for (const auto& child : container->children())
            addTexts(*child, texts);
}

/// The names of the buttons there that can be pressed.
Driver::Answer buttonsIn(const Node& node) {
    // Made an array at once, so that no buttons read as [] and not as null.
    Driver::Answer names = Driver::Answer::array();
    if (!Injector::current().has<MainVitrelSprite>())
        return names;
    for (const auto& button : Injector::current().get<MainVitrelSprite>()->rootView()->getChildViewsByClass<UIButton>())
        if (const auto* const element = dynamic_cast<const VitrelDisplayElement*>(button->element().get());
            element && button->isEnabled() && isShown(*element->displayObject()) &&
            isIn(*element->displayObject(), node))
            names.push_back(button->name());
    return names;
}

/// Whether the node belongs to a button that ignores its player.
bool isDisabled(const Node& node) {
    if (!Injector::current().has<MainVitrelSprite>())
        return false;
    const auto& views = Injector::current().get<MainVitrelSprite>()->rootView();
    // A node deep inside the button counts too, such as its label.
    return std::ranges::any_of(views->getChildViewsByClass<UIButton>(), [&](const auto& button) {
        const auto* const element = dynamic_cast<const VitrelDisplayElement*>(button->element().get());
        return element && !button->isEnabled() && isIn(node, *element->displayObject());
    });
}

/// Whether the result has a win that pays that award, or is made of that symbol.
bool hasWin(const Result& result, const std::string& awardOrSymbol) {
    return std::ranges::any_of(result.wins, [&](const WinningCombination& win) {
        return findIn(win.awards, awardOrSymbol, &ActualAward::awardId) ||
               findIn(win.symbolCombination->symbols, awardOrSymbol);
    });
}

/// Spins the reels in secret until they have such a win. Returns where they stopped.
proto::Gaffe drawWin(MachineModeEvaluator& machine, const std::string& awardOrSymbol) {
    constexpr int mostSpins = 3'000'000;
    // The search spins the real evaluator, so the result that the player sees is set aside and put
    // back afterwards, also when nothing was found.
    const std::shared_ptr<const Result> shown = machine.lastResult();
    proto::Gaffe stops;
    // Ends with the first win that fits. The limit keeps a word that this machine doesn't know
    // from searching forever.
    for (int spin = 0; spin < mostSpins && stops.reelPositions.empty(); ++spin)
        if (machine.compute({}) && hasWin(*machine.lastResult(), awardOrSymbol))
            stops.reelPositions = machine.lastResult()->reelPositions;
    machine.setLastResult(shown);
    if (stops.reelPositions.empty())
        throw std::runtime_error("This machine has no win with " + awardOrSymbol);
    return stops;
}

/// How something goes that a simulated service does: "late MS", or as one of the words says.
template <class Course>
Course courseOf(const Driver::Words& words, const std::map<std::string, Course>& named) {
    // "late 1500" gives a delay of 1500 ms. "late" without a number goes on to the named courses
    // and is refused there.
    if (words[0] == "late" && words.size() > 1)
        return {.delayMs = std::stod(words[1])};
    const auto course = named.find(words[0]);
    if (course == named.end())
        throw std::invalid_argument("It doesn't go like that");
    return course->second;
}

void goTo(const std::string& machine) {
    Injector& shared = Injector::current();
    const auto screens = shared.has<ScreenNavigationContext>() ? shared.get<ScreenNavigationContext>() : nullptr;
    // Throws NotYet so that the caller, which runs this in patiently, tries again after a frame,
    // for instance once a change of screens is over.
    if (!screens || !screens->hasScreen() || screens->isChangingScreen())
        throw NotYet("There is no screen to leave");
    screens->goToScreen({{}, DirectionConstants::FROM_LOBBY_TO_BASE_MODE, machine});
}

Course atNetwork(const Driver::Words& words) {
    return courseOf<Course>(words, {{"fails", {.fails = true}}, {"never", {.delayMs = std::nullopt}}});
}

/// What becomes of what the player asks of the simulated services next.
void addCourses(Driver& driver) {
    using Words = Driver::Words;
    driver.add("purchase", 1, [](const Words& words) {
        // Sets only how a purchase will go; the purchase itself has to come from the game. "twice"
        // makes for 2 answers and "never" for 0.
        Billing::nextCourse = courseOf<Billing::Course>(
            words, {{"fails", {.isPaid = false}}, {"twice", {.answers = 2}}, {"never", {.answers = 0}}});
    });
    driver.add("advertisement", 1, [](const Words& words) {
        using Course = AdNetwork::Course;
        AdNetwork::next = courseOf<AdNetwork::Next>(
            words, {{"shows", {}}, {"fails", {.course = Course::fails}}, {"never", {.course = Course::never}}});
    });
    driver.add("facebook", 1, [](const Words& words) {
        if (!Facebook::current())
            throw std::invalid_argument("This device has no Facebook");
        // These two words act on the session at once, the others set the course of a later
        // request.
        if (words[0] == "expires")
            Facebook::current()->expireSession();
        else if (words[0] == "forgets")
            Facebook::current()->forgetSession();
        else
            Facebook::nextCourse = atNetwork(words);
    });
    driver.add("games", 1, [](const Words& words) { GoogleGames::nextCourse = atNetwork(words); });
}

} // namespace

Driver::Driver(const Program& program) : Driver(program.stage(), program.bus()) {}

// Registers the commands and the listeners for errors before the first step, so that an error in
// that frame is kept for the first answer.
Driver::Driver(std::shared_ptr<NativeStage> stage, std::shared_ptr<Bus> bus)
    : _stage(std::move(stage)), _bus(std::move(bus)) {
    addTimes();
    addMoves();
    addDevice();
    addLooks();
    addCourses(*this);
    addPlayerSettings(*this);
    _bus->on(bound(_life.get(), [this](const ErrorLogged& error) { _errors.push_back(error.message); }));
    _bus->on(bound(_life.get(), [this](const UncaughtErrorReported& error) { _errors.push_back(error.message); }));
    // What the game does by itself at its start is not up to the commands.
    step();
}

Driver::Answer Driver::execute(const std::string& line) {
    // A line such as "! tap shop/buy" is to fail: the two leading characters are dropped, and an
    // exception of whatever kind leaves "ok", while success becomes an error. Patience is 0 then,
    // so that patiently looks just once and doesn't wait for what shouldn't come.
    const bool isToFail = line.starts_with("! ");
    _patience = isToFail ? 0 : longestPatience;
    Answer answer{{"ok", true}};
    try {
        const Answer more = carryOut(splitAndTrim(line.substr(isToFail ? 2 : 0), ' '));
        // Commands with nothing to tell give null, which is left out.
        if (isToFail)
            answer = {{"error", "This should have failed"}};
        else if (more.is_object())
            answer.update(more);
    } catch (const std::exception& error) {
        if (!isToFail)
            answer = {{"error", error.what()}};
    }
    // These don't change "ok": a command can succeed while the game logs errors. The exchange
    // empties the list, so each is told once.
    if (!_errors.empty())
        answer["errors"] = std::exchange(_errors, {});
    if (Loop::current().isStopped())
        answer["over"] = true;
    return answer;
}

// Takes the words by value, as the command's name is removed before the rest is passed on.
Driver::Answer Driver::carryOut(Words words) {
    const auto entry = words.empty() ? _commands.end() : _commands.find(words[0]);
    if (entry == _commands.end())
        throw std::invalid_argument("There is no such command");
    words.erase(words.begin());
    // Counts without the name: "drag reel 10" has 2 words where 3 are needed. Further words are
    // passed on for the command to use.
    if (words.size() < entry->second.fewestWords)
        throw std::invalid_argument("The command needs more words");
    return entry->second.command(words);
}

void Driver::run() {
    // Otherwise nobody could tell what has been read already.
    std::ios::sync_with_stdio(false);
    const Loop& loop = Loop::current();
    while (!loop.isStopped()) {
        std::string line;
        // If the loop isn't stepped, the game runs on frame by frame while no line is there. If it
        // is, getline blocks and the game's time stands still between commands. The end of input
        // ends the run. Text that isn't valid UTF-8 is replaced in the answer, where dump would
        // otherwise throw.
        if (!loop.isStepped() && !hasInput())
            step();
        else if (std::getline(std::cin, line))
            std::cout << execute(line).dump(-1, ' ', false, Answer::error_handler_t::replace) << std::endl;
        else
            return;
    }
}

// Gives the result of the first look that doesn't throw NotYet. Looks at least once, even with a
// patience of 0, and passes the last NotYet on when the time is up or the loop has stopped. Other
// exceptions leave at once. Time is the clock's, which step has to move, or the end would never
// come.
template <class Look>
auto Driver::patiently(const Look& look) {
    for (const double end = Clock::current().sinceStart() + _patience;; step()) {
        try {
            return look();
        } catch (const NotYet&) {
            if (Clock::current().sinceStart() >= end || Loop::current().isStopped())
                throw;
        }
    }
}

template <class Function>
Node* Driver::search(const std::string& path, const Function& isWanted) const {
    const std::vector<std::string> names = splitAndTrim(path, '/');
    // An empty path matches nothing, which also keeps isAt from reading the last of no names.
    const auto isIt = [&](const Node& node) { return !names.empty() && isAt(node, names) && isWanted(node); };
    Node* found = findFrontmost(*_stage, isIt);
    // The stage of the display list is searched only when the native stage has no match.
    return found || !DisplayList::current() ? found : findFrontmost(*DisplayList::current()->stage(), isIt);
}

Node& Driver::find(const std::string& path) const {
    // A shown node goes before a hidden one of the same path. Whoever needs it to be visible must
    // check that, as a hidden node is found too.
    if (Node* shown = search(path, isShown))
        return *shown;
    if (Node* hidden = search(path, [](const Node&) { return true; }))
        return *hidden;
    throw NotYet("There is no node " + path);
}

void Driver::addTimes() {
    add("advance", 1, [this](const Words& words) { Loop::current().advance(std::stod(words[0])); });
    add("wait", 1, [this](const Words& words) { return wait(words); });
    // The words of the text are joined again with single spaces. Without any the text is empty,
    // and it is enough that the node is shown.
    add("expect", 1, [this](const Words& words) {
        patiently([&] { expect(words[0], fmt::to_string(fmt::join(words.begin() + 1, words.end(), " "))); });
    });
    add("gone", 1, [this](const Words& words) {
        patiently([&] {
            // A node that doesn't exist passes just as a hidden one does.
            if (search(words[0], isShown))
                throw NotYet(words[0] + " is still shown");
        });
    });
}

void Driver::addMoves() {
    add("tap", 1, [this](const Words& words) { tap(words[0], words.size() > 1 ? std::stoi(words[1]) : 1); });
    add("drag", 3, [this](const Words& words) { drag(words[0], {std::stod(words[1]), std::stod(words[2])}); });
    add("rest", 1, [this](const Words& words) { rest(words[0]); });
    add("lift", 0, [this](const Words&) { lift(); });
    add("go", 1, [this](const Words& words) { patiently([&] { goTo(words[0]); }); });
    add("next", 1, [this](const Words& words) { return orderNextSpin(words); });
    add("ride", 1, [this](const Words& words) { startRide(words[0]); });
    // The data has to be one word, so JSON without spaces; without it an empty object is sent.
    add("send", 1,
        [this](const Words& words) { patiently([&] { send(words[0], words.size() > 1 ? words[1] : "{}"); }); });
}

void Driver::addDevice() {
    const auto addInput = [this](const std::string& name, std::size_t fewestWords, auto input) {
        // The frame after the input lets the game act on it before the answer is written.
        add(name, fewestWords, [this, input](const Words& words) {
            input(words);
            step();
        });
    };
    addInput("back", 0, [](const Words&) { simulated::key(KeyEvent::back); });
    addInput("pause", 0, [](const Words&) { simulated::focus(false); });
    addInput("resume", 0, [](const Words&) { simulated::focus(true); });
    addInput("quit", 0, [](const Words&) { simulated::closeWindow(); });
    addInput("resize", 2,
             [this](const Words& words) { simulated::resize(*_stage, std::stoi(words[0]), std::stoi(words[1])); });
    addInput("link", 1, [](const Words& words) { Application::current().openLink(words[0]); });
    addInput("message", 1, [](const Words& words) {
        if (!PushMessages::current())
            throw NotYet("Nobody waits for messages");
        PushMessages::current()->receive(true, words[0]);
    });
}

void Driver::addLooks() {
    add("tree", 0, [this](const Words& words) { return Answer{{"tree", describe(findOrAll(words))}}; });
    add("text", 1, [this](const Words& words) { return Answer{{"text", shownText(find(words[0]))}}; });
    add("seen", 0, [this](const Words& words) {
        const Node& node = findOrAll(words);
        Answer texts = Answer::array();
        addTexts(node, texts);
        return Answer{{"texts", texts}, {"buttons", buttonsIn(node)}};
    });
    add("shot", 1, [this](const Words& words) { _stage->picture()->save(words[0]); });
    add("watch", 0, [this](const Words&) { watchForFlashes(*_stage); });
    add("packs", 0, [](const Words&) {
        const auto* assets = AssetManager::current();
        if (!assets)
            throw std::invalid_argument("There are no assets yet");
        assets->printReport();
        return Answer{{"used", assets->getPackUsage()}, {"times", assets->getCSVReport()}};
    });
}

// Needs a display list when no path is given. The looks don't wait, so a missing node is an error
// at once.
const Node& Driver::findOrAll(const Words& words) const {
    return words.empty() ? *DisplayList::current()->stage() : find(words[0]);
}

void Driver::step() {
    Loop::current().advance(frame);
}

Driver::Answer Driver::wait(const Words& words) {
    const double limit = words.size() > 1 ? std::stod(words[1]) : longestWait;
    // Only events from here on count, not one that came before the command. The limit is in
    // milliseconds and doesn't depend on patience, so a wait that is to fail still takes its full
    // time.
    bool hasCome = false;
    const EventDispatcher::Listener listener = [&] { hasCome = true; };
    _bus->addEventListener(words[0], listener);
    Loop::current().runUntil([&] { return hasCome; }, limit);
    // Removed on success and on timeout alike, because the listener refers to a local variable.
    _bus->removeEventListener(words[0], listener);
    if (!hasCome)
        throw std::runtime_error(words[0] + " has not come");
    return {};
}

Driver::Answer Driver::orderNextSpin(const Words& words) {
    patiently([] {
        // A bet of 0 is taken as no machine being ready.
        if (Shared<MachineModeModel>()->evaluator().bet() == 0)
            throw NotYet("There is no machine to spin");
    });
    MachineModeEvaluator& machine = Shared<MachineModeModel>()->evaluator();
    proto::Gaffe stops;
    // "3 17 5" sets these stops, while a word that doesn't begin with a digit names an award or a
    // symbol to search for. An award whose name begins with a digit can't be asked for this way.
    if (std::isdigit(static_cast<unsigned char>(words[0][0])))
        for (const std::string& word : words)
            stops.reelPositions.push_back(static_cast<std::uint32_t>(std::stoul(word)));
    else
        stops = drawWin(machine, words[0]);
    // Only prepares the stops; the spin has to be started by another command.
    machine.rides()->setNextStops(stops);
    return {{"stops", stops.reelPositions}};
}

void Driver::startRide(const std::string& rideId) {
    const Shared<RideModel> rides;
    // Shared with the callback, which may come after this method has given up and thrown.
    const auto hasStarted = std::make_shared<bool>();
    _bus->tell(RequestRideConfig{rideId, "", [=, this, rides = rides.get()] {
                                     *hasStarted = rides->assign(rideId);
                                     _bus->tell(RideAssigned{});
                                 }});
    patiently([&] {
        if (!*hasStarted)
            throw NotYet("There is no ride " + rideId);
    });
}

void Driver::send(const std::string& type, const std::string& data) const {
    Injector& shared = Injector::current();
    const auto screen = shared.has<MainViewManager>() ? shared.get<MainViewManager>()->currentScreenView() : nullptr;
    const View* hearer = screen.get();
    // Walks up from the screen to see whether anyone has bound the event. The hearer only answers
    // that question: the event itself is triggered on the screen.
    while (hearer && !hearer->hasBoundEvent(type))
        hearer = hearer->parentView();
    if (!hearer)
        throw NotYet("Nobody hears " + type + " from a button");
    screen->triggerEvent(type, parseJson(data).object<Record>());
}

/// A pixel where the node, or what is below it, would get the touch: the middle, or else one of some others.
Point Driver::touchablePixel(Node& node) const {
    const Rect box = node.stage()->toPixels() * node.bounds(*node.stage());
    // Goes across before it goes down. In a box at 100 that is 50 wide, the pixels tried are 125,
    // 115, 135, 105 and 145, first at half the height. The stage is asked what lies there, so a
    // node that something else covers entirely throws NotYet.
    for (const double down : {0.5, 0.3, 0.7, 0.1, 0.9})
        for (const double across : {0.5, 0.3, 0.7, 0.1, 0.9}) {
            const Point pixel{std::floor(box.x + box.width * across), std::floor(box.y + box.height * down)};
            if (const Node* const hit = _stage->nodeAt(pixel); hit && isIn(*hit, node))
                return pixel;
        }
    throw NotYet(node.name() + " cannot be touched");
}

void Driver::expect(const std::string& path, const std::string& text) const {
    const Node* node = search(path, isShown);
    // For a node that doesn't exist, find throws its own message, so "is hidden" is said only of
    // one that does.
    if (!node)
        throw NotYet(find(path).name() + " is hidden");
    // Part of the text is enough, with upper and lower case as given.
    if (const std::string shown = shownText(*node); shown.find(text) == std::string::npos)
        throw NotYet(fmt::format("{} shows \"{}\"", path, shown));
}

/// Several taps come as quickly as fingers can. Whatever lies there by then gets the next one.
void Driver::tap(const std::string& path, int times) {
    const Point pixel = patiently([&] {
        Node& node = find(path);
        // A disabled button may become enabled, so this waits as for a missing one.
        if (isDisabled(node))
            throw NotYet(path + " is disabled");
        return touchablePixel(node);
    });
    // The pixel stays the same for all taps, even if the node moves or goes. Each tap takes two
    // frames.
    for (int done = 0; done < times; ++done) {
        touch(TouchPhase::began, pixel);
        touch(TouchPhase::ended, pixel);
    }
}

/// The distance is in units of the node's stage.
void Driver::drag(const std::string& path, Point distance) {
    // Start and scale are taken together before the first touch, since the node may move or vanish
    // during the drag.
    const auto [start, scale] = patiently([&] {
        Node& node = find(path);
        return std::pair(touchablePixel(node), node.stage()->toPixels());
    });
    touch(TouchPhase::began, start);
    Point pixel = start;
    for (int done = 1; done <= dragSteps; ++done) {
        // Measured from the start each time, so that no rounding adds up. With a scale of 2 and a
        // distance of 100, the third move is 60 pixels from the start and the tenth 200.
        const double share = static_cast<double>(done) / dragSteps;
        pixel = {start.x + scale.a * distance.x * share, start.y + scale.d * distance.y * share};
        touch(TouchPhase::moved, pixel);
    }
    touch(TouchPhase::ended, pixel);
}

void Driver::touch(TouchPhase phase, Point pixel) {
    simulated::mouse(phase, pixel);
    // A frame for each phase, so that the game handles it before the next one comes.
    step();
}

void Driver::rest(const std::string& path) {
    // Only one finger rests at a time, so the former one goes first. If the new node isn't found,
    // none is left resting.
    lift();
    _resting = patiently([&] { return touchablePixel(find(path)); });
    simulated::finger(*_stage, 0, TouchPhase::began, *_resting);
    step();
}

void Driver::lift() {
    // Emptied by the exchange, so a second lift does nothing and takes no frame. The finger leaves
    // at the pixel where it came down, wherever the node is by now.
    if (const auto pixel = std::exchange(_resting, {})) {
        simulated::finger(*_stage, 0, TouchPhase::ended, *pixel);
        step();
    }
}

} // namespace brisnel
