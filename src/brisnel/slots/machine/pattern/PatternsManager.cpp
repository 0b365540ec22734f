/*
 * Turns the result of a spin into symbols laid over the reels and lines drawn across them. The
 * constructor collects the window anchors, fills pools of symbols by id and draws the lines.
 * addWinAnimations takes symbols from the pools, hides them and hangs them on the anchors, noting
 * them in _placed and the wins to present in _shownWins. Landing reels wake the special symbols,
 * and showPattern and hidePattern work on the noted wins. Both lists point into _result, so clear
 * empties them before it lets the result go.
 */
#include "brisnel/slots/machine/pattern/PatternsManager.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/slots/machine/DefaultedConfig.h"
#include "brisnel/slots/machine/MachineModeView.h"
#include "brisnel/slots/machine/reel/symbol/CollectibleSymbolView.h"
#include "brisnel/slots/machine/reel/symbol/XPSymbolView.h"
#include "platform/core/Find.h"
#include "sorbel/display/view/ScreenUtils.h"

#include <algorithm>
#include <ranges>

namespace brisnel {
namespace {

// "r2w3" is the third window from the top of the second reel.
int reelOf(std::string_view windowId) {
    // Takes a single digit, so reels go up to 9. An id that is too short gives 0, which is no
    // reel, as they count from 1.
    return windowId.size() > 1 ? windowId[1] - '0' : 0;
}
int rowOf(std::string_view windowId) {
    return windowId.size() > 3 ? windowId[3] - '0' : 0;
}

// Null for a symbol that isn't a SymbolView. Callers test for that, except where the role already
// proves the type, because place has checked it.
SymbolView* animated(const std::shared_ptr<SymbolBasicView>& symbol) {
    return dynamic_cast<SymbolView*>(symbol.get());
}

} // namespace

PatternsManager::PatternsManager(MachineModeView& machine, std::shared_ptr<MachineModeModel> model, View& lines)
    : _machine(machine), _model(std::move(model)),
      _shade(machine.symbolContainer().element()->getChildElementByName("shade")) {
    // Has to come before makePatterns, which looks up the middle of each window here.
    for (const auto& anchor : _machine.symbolContainer().winSymbolAnchors())
        _anchors.emplace(anchor->name(), anchor);
    _machine.addTickHandler(_patience);
    _machine.addTickHandler(_growth);
    makeSymbols();
    makePatterns(lines);
}

/// As many as nearly every spin can do with.
void PatternsManager::makeSymbols() {
    // By the first letter of the id: "b1" gets two, "x1" six, "c1" four and anything else eight.
    // These are no limits, since place makes one more when a pool is empty. An empty id has no
    // first letter and gets none.
    const auto countFor = [](char kind) { return kind == 'b' ? 2 : kind == 'x' ? 6 : kind == 'c' ? 4 : 8; };
    for (const proto::SymbolDescription& symbol : _model->description()->symbolSet) {
        Symbols& symbols = _symbols[symbol.id];
        for (int count = symbol.id.empty() ? 0 : countFor(symbol.id[0]); count > 0; --count)
            symbols.push_back(makeSymbol(symbol.id));
    }
}

/// The first letter of a symbol's id is its kind.
std::shared_ptr<SymbolBasicView> PatternsManager::makeSymbol(const std::string& symbolId) const {
    const std::string& symbolLibrary = _machine.slotConfig().resourcesPack;
    const std::string& gameLibrary = _machine.slotConfig().layoutPack;
    switch (symbolId[0]) {
    case 'x':
        return create<XPSymbolView>(symbolLibrary, symbolId);
    case 'c':
        return create<CollectibleSymbolView>(symbolLibrary, gameLibrary, symbolId);
    case 'b':
        return create<SymbolView>(symbolLibrary, gameLibrary, symbolId);
    // Only the ordinary symbols are made with their frame shown.
    default:
        return create<SymbolView>(symbolLibrary, gameLibrary, symbolId, SymbolView::Frame::shown);
    }
}

// Each pattern gets a view, but only one with "line" in its id gets a line drawn. The others still
// need theirs, because showPattern starts the symbols from the end of the view's fade.
void PatternsManager::makePatterns(View& lines) {
    for (const proto::PatternDescription& pattern : _model->description()->patterns) {
        const auto view = create<PatternView>(pattern.id);
        lines.addChildView(view);
        _patterns[pattern.id] = view;
        if (pattern.id.find("line") == std::string::npos)
            continue;
        // The origin of each anchor, brought by way of global coordinates into those of the
        // machine's element. A window without an anchor is left out, and the line goes through the
        // rest.
        std::vector<Point> windows;
        for (const std::string& windowId : pattern.windowIds)
            if (const auto anchor = _anchors.find(windowId); anchor != _anchors.end())
                windows.push_back(ScreenUtils::globalToLocalCoords(
                    ScreenUtils::localToGlobalCoords({}, *anchor->second->element()), *_machine.element()));
            else
                logWarn("The window {} of {} has no anchor", windowId, pattern.id);
        view->drawLine(windows, getDefaultedConfig(_model->reelConfigs->patternConfigs, pattern.id, "pattern"),
                       getPatternColor(pattern.id), _machine.slotConfig().layoutPack);
    }
}

// ---- Preparing a result

void PatternsManager::addWinAnimations(std::shared_ptr<const Result> result) {
    // What is still placed points into the former result, so it has to go back to the pools before
    // that result is replaced.
    clear();
    _result = std::move(result);
    // Wilds come first, so that placeSymbolsOfPattern finds their windows taken and leaves them
    // alone.
    placeExpandingWilds();
    for (const WinningCombination& win : _result->wins)
        if (!win.awards.empty())
            placeWin(win);
}

void PatternsManager::placeExpandingWilds() {
    // A window without a symbol is passed over, as is one whose overlay has already been applied.
    for (const WindowValue& window : _result->windows)
        if (!window.overlayApplied && window.symbol && MachineModeRules::isExpandingWild(*window.symbol))
            place(Role::expandingWild, window);
}

void PatternsManager::placeWin(const WinningCombination& win) {
    using namespace CommonIdentifiers;
    // The first award alone decides how a win is treated, so addWinAnimations has to keep out wins
    // without awards. Those that go into _shownWins can be found by showPattern later; the others
    // only place symbols for the landing, or do nothing.
    const std::string_view award = win.awards.front().awardId;
    const std::string_view pattern = win.pattern->id;
    if (award == AWARD_XP) {
        placeExperience(win);
    } else if (award == AWARD_COLLECTIBLE) {
        _shownWins.push_back(&win);
        placeSpecial(win, Role::collectible);
    } else if (award == AWARD_ANTICIPATION || award == AWARD_ALMOST_ANTICIPATION) {
        if (pattern == "anticipation") {
            placeSpecial(win, Role::bonus);
        } else if (pattern == "collectible_anticipation") {
            // An almost anticipation places its packs for the landing, but showPattern won't find
            // it.
            if (award == AWARD_ANTICIPATION)
                _shownWins.push_back(&win);
            placeSpecial(win, Role::collectible);
        }
    } else if (award == AWARD_RAINMONEY || award == AWARD_FREESPINS) {
        _shownWins.push_back(&win);
        placeSpecial(win, Role::bonus);
    } else if (award == AWARD_SPARK_WILD || award == AWARD_FOUNTAIN_WILD || award == AWARD_GENERIC_WILD_1 ||
               award == AWARD_GENERIC_WILD_2) {
        // Not added to _shownWins: these symbols act when their reel lands, and no pattern is
        // presented for them.
        placeSpecial(win, Role::transformingWild);
    } else if (win.symbolCombination->winCycler) {
        _shownWins.push_back(&win);
        placeSymbolsOfPattern(win);
    }
}

void PatternsManager::placeExperience(const WinningCombination& win) {
    const ActualAward& award = win.awards.front();
    // With a bet level of 5, an award multiplier of 2 and a bet multiplier of 3, each symbol shows
    // 30. The value isn't divided among the windows.
    const double value = static_cast<double>(_model->getXPSymbolBetLevel()) * award.multiplier *
                         _model->evaluator().getBetMultiplierForAward(CommonIdentifiers::AWARD_XP);
    for (const std::string_view windowId : win.windowIds)
        if (SymbolBasicView* const symbol = place(Role::experience, *_result->window(windowId)))
            static_cast<XPSymbolView*>(symbol)->setXpValue(value);
}

/// One a reel.
void PatternsManager::placeSpecial(const WinningCombination& win, Role role) {
    // For windows r1w1, r1w3 and r2w2, the first and the last get a symbol. A reel also counts as
    // taken when an earlier win has placed the same role there. If place refuses a window, the
    // next one on that reel is tried.
    for (const std::string_view windowId : win.windowIds)
        if (!hasOnReel(role, reelOf(windowId)))
            place(role, *_result->window(windowId), win.awards.front().awardId);
}

/// A window that a wild has grown over shows that.
void PatternsManager::placeSymbolsOfPattern(const WinningCombination& win) {
    // placedAt also finds what earlier wins have placed, so two lines that cross in a window share
    // one symbol there.
    for (const std::string_view windowId : win.windowIds)
        if (const WindowValue& window = *_result->window(windowId); !window.overlayApplied && !placedAt(windowId))
            place(Role::ofPattern, window);
}

SymbolBasicView* PatternsManager::place(Role role, const WindowValue& window, std::string_view awardId) {
    const auto anchor = _anchors.find(window.windowId);
    if (anchor == _anchors.end()) {
        logWarn("The window {} has no anchor", window.windowId);
        return nullptr;
    }
    // The symbol is only looked at here, and leaves the pool after the checks. One that is refused
    // thus stays available, and nothing has to be undone.
    Symbols& waiting = _symbols[window.symbol->id];
    if (waiting.empty())
        waiting.push_back(makeSymbol(window.symbol->id));
    // A wild can stand in for experience or a pack, and has nothing of theirs to show.
    const auto symbol = waiting.back();
    // Later casts rely on this check: placeExperience and animate turn an experience symbol into
    // an XPSymbolView without testing, and animate uses the symbols of the other special roles as
    // SymbolView without a null test.
    const bool fits = role == Role::experience    ? dynamic_cast<XPSymbolView*>(symbol.get()) != nullptr
                      : role == Role::collectible ? dynamic_cast<CollectibleSymbolView*>(symbol.get()) != nullptr
                                                  : animated(symbol) != nullptr;
    if (!fits || !symbol->isInitialized())
        return nullptr;
    waiting.pop_back();
    // Hidden while the reels still turn. The landing or the presentation brings it out.
    symbol->hide();
    anchor->second->setView(symbol, AnchorView::FormerView::keep);
    // The window is kept as a pointer into _result, so the entry must not outlive that result.
    _placed.push_back({role, &window, awardId, symbol});
    return symbol.get();
}

// ---- Reels that come to rest

void PatternsManager::animateSymbolsOnReelLanding(int reelNumber) {
    for (const Placed& placed : _placed)
        if (reelOf(placed.window->windowId) == reelNumber)
            animate(placed);
    // The bonus symbols before it wait no longer. A reel that has none on its strip decides nothing.
    if (canShowBonus(reelNumber) && !hasOnReel(Role::bonus, reelNumber))
        for (const Placed& placed : _placed)
            if (placed.role == Role::bonus) {
                // With bonus symbols on reels 1 and 2, a third reel that could have brought one
                // but didn't sends both back to the reel's own picture. The type needs no test, as
                // place takes only a SymbolView for this role.
                animated(placed.symbol)->setState(SymbolState::IDLE);
                placed.symbol->hide();
                setReelSymbolVisible(placed, true);
            }
}

void PatternsManager::animate(const Placed& placed) {
    using namespace CommonIdentifiers;
    // The symbols of ordinary patterns wait for showPattern, so the reel keeps showing its own
    // until then. For the others this works only once the reel's phase is stopped.
    if (placed.role != Role::ofPattern)
        setReelSymbolVisible(placed, false);
    // May be null for experience, which is why that case goes through placed.symbol instead.
    SymbolView* const symbol = animated(placed.symbol);
    switch (placed.role) {
    case Role::ofPattern:
        break;
    case Role::experience:
        placed.symbol->show();
        static_cast<XPSymbolView&>(*placed.symbol).animateSymbol();
        break;
    case Role::collectible:
        symbol->setState(SymbolState::LANDING);
        break;
    case Role::bonus:
        symbol->setState(SymbolState::LANDING);
        soundBonus(placed);
        break;
    case Role::transformingWild:
        symbol->hideFrame();
        symbol->setState(SymbolState::LANDING_NOLOOP);
        // Both generic wilds share the last event, as does whatever other award comes with this
        // role.
        symbol->triggerNodeEvent(placed.awardId == AWARD_SPARK_WILD      ? "spark_wild"
                                 : placed.awardId == AWARD_FOUNTAIN_WILD ? "fountain_wild"
                                                                         : "generic_wild_transform_1",
                                 "reel");
        break;
    case Role::expandingWild: {
        // The wild grows away from the edge it lands at: in "r2w1" it is in row 1 and grows down,
        // in row 2 it grows from the middle, and from any other row it grows up.
        const int row = rowOf(placed.window->windowId);
        symbol->setState(row == 1   ? SymbolState::LANDING_EXPAND_DOWN
                         : row == 2 ? SymbolState::LANDING_EXPAND_MID
                                    : SymbolState::LANDING_EXPAND_UP);
        // Keeps isWildGrowing true. A further wild that lands meanwhile starts the time anew, so
        // the last one counts.
        _growth.restart();
        break;
    }
    }
}

/// The first and the second are heard as they land, each higher. The third wins, and that has its own sound.
void PatternsManager::soundBonus(const Placed& landed) {
    // Counted by reel and not by time of landing. With bonus symbols on reels 1, 3 and 5, the one
    // on reel 3 is number 2 and triggers "bonus_2", while the one on reel 5 is number 3 and
    // triggers nothing here.
    const auto number = std::ranges::count_if(_placed, [&](const Placed& placed) {
        return placed.role == Role::bonus && reelOf(placed.window->windowId) <= reelOf(landed.window->windowId);
    });
    if (number <= 2)
        landed.symbol->triggerNodeEvent("bonus_" + std::to_string(number), "reel");
}

// ---- The presentation

void PatternsManager::showPattern(std::string_view patternId, SymbolState::Ptr state, bool showWinSymbolFrame) {
    const WinningCombination* const win = shownWin(patternId);
    const auto pattern = _patterns.find(patternId);
    if (!win || pattern == _patterns.end())
        return;
    // The symbols start only when the line has faded in. The captured win points into _result, so
    // it is good only as long as that result is kept.
    pattern->second->fadeIn(bound(this, [this, win, state = std::move(state), showWinSymbolFrame] {
        showSymbolsOf(*win, state, showWinSymbolFrame);
    }));
}

void PatternsManager::showSymbolsOf(const WinningCombination& win, const SymbolState::Ptr& state,
                                    bool showWinSymbolFrame) {
    // Not before the winners are in front of it.
    constexpr double darkness = 0.4;
    // Otherwise the timer that hidePattern started could lighten the reels in the middle of this
    // win.
    _patience.reset();
    shadeReels(darkness);
    // Before the new states are set: a symbol that belongs to both the former win and this one
    // would otherwise be hidden again right after it had started.
    hideFormerWinners();
    for (const std::string_view windowId : win.windowIds) {
        const Placed* const placed = placedAt(windowId);
        SymbolView* const symbol = placed ? animated(placed->symbol) : nullptr;
        // A wild that is expanding keeps its own animation and gets neither a new state nor a
        // frame.
        if (!symbol || symbol->isExpanding())
            continue;
        // A caller that passes no state gets the usual one for a win.
        symbol->setState(state ? state : SymbolState::WIN);
        if (showWinSymbolFrame)
            symbol->showFrame(getPatternColor(win.pattern->id));
        else
            symbol->hideFrame();
    }
    flyLuckyPackOf(win);
    setReelSymbolsVisible(win, false);
}

/// That of the middle reel, if it is packs that have won. Two aren't enough.
void PatternsManager::flyLuckyPackOf(const WinningCombination& win) {
    if (win.awards.front().awardId != CommonIdentifiers::AWARD_COLLECTIBLE)
        return;
    // The lowest and the highest reel of the win, which must have at least one window.
    const auto [first, last] = std::ranges::minmax(win.windowIds, {}, reelOf);
    // With packs on reels 1, 2 and 3, the outer ones are 1 and 3, and the pack on reel 2 is taken.
    // With more reels between, it is the first such window in the order of the win. If there is
    // none between, the first window of the win serves.
    const auto middle = std::ranges::find_if(
        win.windowIds, [&, outer = std::pair(reelOf(first), reelOf(last))](std::string_view windowId) {
            return reelOf(windowId) != outer.first && reelOf(windowId) != outer.second;
        });
    const Placed* const placed = placedAt(middle == win.windowIds.end() ? win.windowIds.front() : *middle);
    auto* const pack = placed ? dynamic_cast<CollectibleSymbolView*>(placed->symbol.get()) : nullptr;
    // The flag is set only when there is a pack to play. A call that finds none leaves the flight
    // to a later one.
    if (pack && !std::exchange(_hasPackFlown, true))
        pack->playLastSymbolWinAnimation();
}

void PatternsManager::hidePattern(std::string_view patternId) {
    const WinningCombination* const win = shownWin(patternId);
    const auto pattern = _patterns.find(patternId);
    if (!win || pattern == _patterns.end())
        return;
    // The reel's own symbols come back beneath the winners, so no gap shows when those are hidden
    // later.
    setReelSymbolsVisible(*win, true);
    for (const std::string_view windowId : win->windowIds) {
        const Placed* const placed = placedAt(windowId);
        SymbolView* const symbol = placed ? animated(placed->symbol) : nullptr;
        if (!symbol || symbol->isExpanding())
            continue;
        symbol->setState(SymbolState::IDLE);
        symbol->hideFrame();
        _formerWinners.push_back(symbol);
    }
    pattern->second->fadeOut();
    // If the next pattern shows its symbols before this runs out, the reels stay dark in between
    // instead of flickering.
    _patience.restart();
}

void PatternsManager::lightenReels() {
    // The winners are hidden only after the shade has faded, so they don't vanish while it is
    // still dark.
    shadeReels(0, {.onComplete = bound<&PatternsManager::hideFormerWinners>(this)});
}

void PatternsManager::hideFormerWinners() {
    for (SymbolView* const symbol : std::exchange(_formerWinners, {}))
        symbol->hide();
}

/// A wild that has grown over its reel stays there.
void PatternsManager::setReelSymbolsVisible(const WinningCombination& win, bool isVisible) {
    for (const std::string_view windowId : win.windowIds)
        if (const Placed* const placed = placedAt(windowId); placed && placed->role != Role::expandingWild)
            setReelSymbolVisible(*placed, isVisible);
}

void PatternsManager::setReelSymbolVisible(const Placed& placed, bool isVisible) {
    const ReelView* const reel = _machine.reelOfWindow(placed.window->windowId);
    // Hiding needs a stopped reel, because the rows of a turning one hold symbols that are only
    // passing. Showing is allowed at any time, so clear can restore a reel in whatever phase it
    // is.
    if (!reel || (!isVisible && reel->spinPhase() != ReelView::Phase::stopped))
        return;
    // A grown wild covers the whole reel, so all of its symbols go. Otherwise it is just the row
    // of the window, such as row 3 for "r2w3".
    if (placed.role == Role::expandingWild)
        reel->symbolHolder().setAllSymbolsVisible(isVisible);
    else
        reel->symbolHolder().setSymbolsVisible(rowOf(placed.window->windowId), isVisible);
}

void PatternsManager::shadeReels(double alpha, TweenOptions options) {
    constexpr double seconds = 0.2;
    if (_shade)
        Tween::to(_shade, seconds, {{"alpha", alpha}}, std::move(options));
}

void PatternsManager::showSplat() {
    // makePatterns has made a view for each pattern of the description. A win with a pattern from
    // elsewhere would make at() throw.
    for (const WinningCombination* win : _shownWins)
        _patterns.at(win->pattern->id)->setShown(true);
}

void PatternsManager::hideSplat() {
    for (const WinningCombination* win : _shownWins)
        _patterns.at(win->pattern->id)->setShown(false);
}

void PatternsManager::clear() {
    // Needs _shownWins and the patterns they point to, so it comes before those are emptied.
    hideSplat();
    _patience.reset();
    _growth.reset();
    shadeReels(0);
    // Can be called when nothing is placed, as before the first result.
    for (const Placed& placed : std::exchange(_placed, {})) {
        setReelSymbolVisible(placed, true);
        if (SymbolView* const symbol = animated(placed.symbol))
            symbol->setState(SymbolState::IDLE);
        // The view is kept, because the same symbol goes back to its pool for another result. The
        // anchor is certain to be found, as place enters nothing without one.
        _anchors.find(placed.window->windowId)->second->clear(AnchorView::FormerView::keep);
        _symbols[placed.symbol->symbolId()].push_back(placed.symbol);
    }
    _shownWins.clear();
    // These are bare pointers to symbols that _placed held. Left over, they would have the next
    // presentation hide symbols that may be in use again.
    _formerWinners.clear();
    _hasPackFlown = false;
    _result = nullptr;
}

void PatternsManager::dispose() {
    // First of all, as it returns the placed symbols to the pools, where the loop below finds them
    // for disposal. It also starts a last tween of the shade, so the tweens are killed after it.
    clear();
    if (_shade)
        Tween::killAllOf(*std::dynamic_pointer_cast<Object>(_shade));
    for (const auto& [id, symbols] : std::exchange(_symbols, {}))
        for (const auto& symbol : symbols)
            symbol->dispose();
}

// ---- What is where

const PatternsManager::Placed* PatternsManager::placedAt(std::string_view windowId) const {
    // Searched from the end, as the symbol placed last is the one in front.
    return findIn(std::views::reverse(_placed), windowId, [](const Placed& placed) { return placed.window->windowId; });
}

bool PatternsManager::canShowBonus(int reelNumber) const {
    // A reel may still land while the player leaves the machine.
    const proto::MachineModeDescription* const machine = _model->description();
    return machine && std::ranges::any_of(machine->reels.at(reelNumber - 1).strip,
                                          [](const proto::ReelPositionDescription& position) {
                                              return position.symbolId.starts_with('b');
                                          });
}

// Asks what was really placed. A symbol that place refused doesn't count.
bool PatternsManager::hasOnReel(Role role, int reelNumber) const {
    return std::ranges::any_of(_placed, [&](const Placed& placed) {
        return placed.role == role && reelOf(placed.window->windowId) == reelNumber;
    });
}

const WinningCombination* PatternsManager::shownWin(std::string_view patternId) const {
    // If several wins have the same pattern, the first one noted is found.
    const auto found =
        std::ranges::find(_shownWins, patternId, [](const WinningCombination* win) { return win->pattern->id; });
    return found == _shownWins.end() ? nullptr : *found;
}

} // namespace brisnel
