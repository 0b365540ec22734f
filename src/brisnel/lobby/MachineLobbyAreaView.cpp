/*
 * Builds the board of one suite, moves it sideways and plays the progress made since the last
 * visit. First the board is shown as it was last seen; then revealProgress() starts a chain in
 * which stars light up, a machine opens, the mascot arrives and the next stars follow. The links
 * of that chain are callbacks between revealStarsAfter() and openMachine(). Movement comes from
 * onTick(), which follows either the finger or a destination, and both keep to the bounds that
 * listenToFinger() records.
 */
#include "brisnel/lobby/MachineLobbyAreaView.h"

#include "platform/runtime/Error.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace brisnel {
namespace {

/// The share of the screen that the end of the board can be drawn to.
constexpr double endOfBoard = 0.95;
/// From the middle of a longer one, so that the mascot on the last machine stays clear of the suite's sign.
constexpr double endOnLongScreens = 300;

} // namespace

MachineLobbyAreaView::MachineLobbyAreaView(const std::string& suiteId,
                                           std::shared_ptr<const proto::MachineLobbyConfig> config)
    : Described(nullptr, suiteId), _config(std::move(config)), _suite(_playerStats->getSuiteProgress(suiteId)) {
    // Has to come before the suite's avatar pack is read below.
    if (!_suite)
        throw Error("The catalogue has no suite " + suiteId);
    _boardSymbol = create<AssetReference>(suiteId, "Screen");
    _avatarSymbol = create<AssetReference>(_suite->avatarPack, "MrQuandrel");
}

void MachineLobbyAreaView::onInitialize() {
    addMachines();
    addFriendRows();
    startLife();
    showProgress();
    linkNeighbour("btnPreviousSuite", -1);
    linkNeighbour("btnNextSuite", 1);
    listenToFinger();
    // Needs the bounds from listenToFinger() and the locks from showProgress(). With no machine
    // open, the index is one past the last machine, and the board stays put if it has no such
    // point.
    if (const auto place =
            placeFor(static_cast<std::size_t>(std::ranges::find(_machines, newestMachine()) - _machines.begin())))
        moveBy(*place - element()->x());
    revealProgress();
}

// ---- The machines

void MachineLobbyAreaView::addMachines() {
    for (const auto& slot : _suite->slots) {
        const std::string name = "anchorGame" + std::to_string(_machines.size() + 1);
        const auto anchor = std::dynamic_pointer_cast<AnchorView>(getChildViewByName(name));
        // Anchors are numbered from 1 without gaps: the first one missing ends the board, and
        // later slots get no entry.
        if (!anchor)
            break;
        // The meter is added before its machine, so meter 1 stands between the first and second
        // machines. Thus _meters[i] leads from _machines[i] to _machines[i + 1].
        if (!_machines.empty())
            addMeter(slot, _machines.size());
        _machines.push_back(create<LobbySlotEntryView>(slot));
        anchor->setView(_machines.back());
    }
    if (_suite->comingSoonElement)
        addMeter(_suite->comingSoonElement, _machines.size());
}

void MachineLobbyAreaView::addMeter(const std::shared_ptr<SlotModel>& slot, std::size_t number) {
    const std::string name = "componentProgressionContainer" + std::to_string(number);
    const auto garland = element()->getChildElementByName(name);
    if (!garland)
        throw Error("The board of " + _suite->id + " has no " + name);
    _meters.push_back(create<StarsProgressionView>(garland, slot));
    addChildView(_meters.back());
    // Counted from 1, the meter's number is also the index from 0 of the machine behind it. A
    // transition element has none to open.
    if (!slot->isTransitionElement)
        _meters.back()->newSlotMachineUnlocked.add(bound(this, [this, number] { openMachine(number); }));
}

void MachineLobbyAreaView::addFriendRows() {
    // Names count from 1, so lobbyFriend_1_1 belongs to _machines[0]. The last machine gets no
    // row, and a row ends at the first number missing.
    for (std::size_t machine = 1; machine < _machines.size(); ++machine) {
        FriendRow& row = _friendRows.emplace_back();
        const auto next = [&] {
            return element()->getChildElementByName(fmt::format("lobbyFriend_{}_{}", machine, row.size() + 1));
        };
        for (auto place = next(); place; place = next()) {
            row.push_back(create<LobbyFriendEntryView>(place));
            addChildView(row.back());
        }
    }
}

/// What moves in the sky, on the hills and in front, on a board that has it.
void MachineLobbyAreaView::startLife() {
    for (const char* name : {"skyLife", "hillLife", "life"})
        if (const auto life =
                std::dynamic_pointer_cast<IDisplayElementContainer>(element()->getChildElementByName(name))) {
            life->playDisplayState("anim", {}, endless);
            addTickHandler(life);
        }
}

/// As the player last saw the board.
void MachineLobbyAreaView::showProgress() {
    _playerStats->updateModelsRevealedStatusToCurrent();
    _playerStats->updateModelsBasedOffXP();
    for (const auto& meter : _meters)
        meter->unlockStarsWithoutAnimation();
    // Comes after the stars, since isOpen() also asks whether their progress is complete.
    for (const auto& machine : _machines)
        machine->updateSlotState();
    showFriendRows();
    if (const auto newest = newestMachine())
        newest->setAvatar(_avatar);
}

/// Those beside the machines that are open. An empty place invites friends, who come from Facebook.
void MachineLobbyAreaView::showFriendRows() {
    const bool canInvite = _logins->endpoint(LoginEndpointType::FACEBOOK) != nullptr;
    for (std::size_t machine = 0; machine < _friendRows.size(); ++machine)
        for (const auto& place : _friendRows[machine])
            place->element()->setVisible(canInvite && _machines[machine]->model().isUnlocked());
}

std::shared_ptr<LobbySlotEntryView> MachineLobbyAreaView::newestMachine() const {
    // Searches from the end, so the open machine furthest along the board wins. Null when none is
    // open.
    const auto newest =
        std::find_if(_machines.rbegin(), _machines.rend(), [](const auto& machine) { return machine->isOpen(); });
    return newest == _machines.rend() ? nullptr : *newest;
}

// ---- What has happened since

void MachineLobbyAreaView::revealProgress() {
    _playerStats->updateModelsBasedOffXP();
    for (std::size_t machine = 0; machine < _meters.size(); ++machine)
        if (_meters[machine]->model().progressToUnlock > 0) {
            // Only the first meter with news starts. The later ones get their turn through
            // openMachine(), once the mascot has arrived.
            revealStarsAfter(machine);
            return;
        }
}

void MachineLobbyAreaView::revealStarsAfter(std::size_t machine) {
    // Ends the chain when there is no meter after the machine just opened.
    if (machine >= _meters.size())
        return;
    const SlotModel& next = _meters[machine]->model();
    // With 3 of 5 stars lit and 2 to come, the next machine will open, so the mascot leaves ahead
    // of the stars. With 1 to come it stays.
    const bool willBeComplete = next.progressUnlocked + next.progressToUnlock >= static_cast<int>(next.totalProgress);
    if (willBeComplete && next.progressToUnlock > 0 && !next.isTransitionElement)
        _machines[machine]->playAvatarDuckingAnimation();
    _meters[machine]->revealProgress();
}

void MachineLobbyAreaView::openMachine(std::size_t machine) {
    // From here onTick() takes the board there while the lock opens, unless the player's finger
    // stops it. Without a set point, the board stays where it is.
    _destination = placeFor(machine);
    _machines[machine]->playLockAnimation(bound(this, [this, machine] {
        // The lock animation is over, so the lock can go and the way in can open before the mascot
        // arrives.
        _machines[machine]->updateSlotState();
        showFriendRows();
        _machines[machine]->setAvatar(_avatar, bound(this, [this, machine] { revealStarsAfter(machine); }));
    }));
}

// ---- The ways from here

/// The suite before or after this one, if there is one.
void MachineLobbyAreaView::linkNeighbour(const char* buttonName, int step) {
    const auto element = this->element()->getChildElementByName(buttonName);
    if (!element)
        return;
    const std::vector<std::string>& suites = _catalogue->suiteIds();
    // The difference is signed, so the suite before the first gives -1 and the button is hidden.
    const auto neighbour = std::ranges::find(suites, _suite->id) - suites.begin() + step;
    const bool isThere = neighbour >= 0 && neighbour < std::ssize(suites);
    element->setVisible(isThere);
    if (!isThere)
        return;
    const auto button = create<UIButton>(element);
    button->setClickEvent(GOTO_SUITE, record({{"suiteId", suites[neighbour]}}));
    addChildView(button);
}

// ---- How it moves

void MachineLobbyAreaView::listenToFinger() {
    // The board's place before any move is its furthest to the right. Recorded later, it would
    // shift the bounds.
    _lobbyAreaStart = element()->x();
    _lobbyAreaEnd = element()->getChildElementByName("bottomRightScreenBound")->x();
    _finger = element()->addGesture<PanGesture>(&Point::x);
    _momentum->follow(*_finger);
    // A finger takes over from the journey to a machine, which isn't resumed.
    _finger->began.add(bound(this, [this] { _destination.reset(); }));
}

std::optional<double> MachineLobbyAreaView::placeFor(std::size_t machine) const {
    const auto point = element()->getChildElementByName("screenSetPointGame" + std::to_string(machine + 1));
    if (!point)
        return std::nullopt;
    // Brings the machine's set point to the left edge of the view, as far as the bounds allow.
    const double wanted = DisplayGlobalContext::screenManager().viewport().x - point->x();
    return std::clamp(wanted, endOfWay(), _lobbyAreaStart);
}

/// The board's place when its end is in view.
double MachineLobbyAreaView::endOfWay() const {
    const Rect& screen = DisplayGlobalContext::screenManager().viewport();
    // A view from -240 that is 480 wide gives -240 + 456 = 216. One from -400 that is 800 wide
    // would give 360, so 300 is taken.
    const double end = std::min(screen.x + endOfBoard * screen.width, endOnLongScreens);
    // Never more than the start, even on a board shorter than the view. std::clamp needs its lower
    // bound to be no greater than the upper one.
    return std::min(_lobbyAreaStart, end - _lobbyAreaEnd);
}

void MachineLobbyAreaView::moveBy(double distance) {
    constexpr double foregroundScrollingFactor = 0.3;
    // Each move of the board has to go through here, or the layers lose their places relative to
    // it. A move of 100 shifts the foreground by a further 30 of its own.
    element()->setX(element()->x() + distance);
    _foreground->setX(_foreground->x() + distance * foregroundScrollingFactor);
    _background->setX(_background->x() + distance * _config->backgroundScrollingFactor);
    _middleground->setX(_middleground->x() + distance * _config->middlegroundScrollingFactor);
}

void MachineLobbyAreaView::onTick(std::uint32_t deltaMs) {
    Described::onTick(deltaMs);
    // The momentum is updated on each tick, even while a destination leads and its result is
    // dropped.
    const double fingersWay = followFinger(deltaMs);
    if (const double way = _destination ? followMachine(deltaMs) : fingersWay)
        moveBy(way);
}

/// Where the board was may lie beyond its end now.
void MachineLobbyAreaView::onStageResize() {
    Described::onStageResize();
    // Without _finger, the bounds haven't been recorded yet.
    if (_finger)
        moveBy(std::clamp(element()->x(), endOfWay(), _lobbyAreaStart) - element()->x());
}

double MachineLobbyAreaView::followFinger(std::uint32_t deltaMs) {
    const ScreenManager& screen = DisplayGlobalContext::screenManager();
    const Rect& seen = screen.viewport();
    // The finger's way is in pixels.
    const double way = _momentum->update(deltaMs) / screen.calculateScaleToFitStage(seen.width, seen.height);
    const double x = element()->x();
    // The bounds are widened to the present place, so a board beyond its end isn't pulled back at
    // once. At -1800 with the end at -1700, a way of -50 gives 0, and 30 gives 30.
    return std::clamp(x + way, std::min(x, endOfWay()), std::max(x, _lobbyAreaStart)) - x;
}

double MachineLobbyAreaView::followMachine(std::uint32_t deltaMs) {
    constexpr double easeMs = 250;
    const double way = *_destination - element()->x();
    if (std::abs(way) >= 1)
        return way * (1 - std::exp(-static_cast<double>(deltaMs) / easeMs));
    _destination.reset();
    return way;
}

void MachineLobbyAreaView::dispose() {
    // The level is noted once only, so a second call can't overwrite it with a later one.
    if (!isDisposed())
        for (const auto& meter : _meters)
            meter->model().xpLevelOnSlotExit = static_cast<std::int32_t>(_playerStats->xp()->level());
    // Between leaving one machine and reaching the next, the mascot is in no anchor, so it is
    // disposed of here by itself.
    if (_avatar)
        _avatar->dispose();
    Described::dispose();
}

} // namespace brisnel
