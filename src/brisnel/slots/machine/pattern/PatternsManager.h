#pragma once

#include "brisnel/slots/machine/MachineModeModel.h"
#include "brisnel/slots/machine/pattern/PatternView.h"
#include "brisnel/slots/machine/reel/symbol/SymbolState.h"
#include "platform/tween/Tween.h"
#include "sorbel/core/TickingTimer.h"

#include <map>

namespace sorbel {
class AnchorView;
}

namespace brisnel {

class MachineModeView;
class SymbolBasicView;
class SymbolView;

/// Shows what a spin has won: the lines of its patterns, and over the reels the symbols that made them.
///
/// All of that is made beforehand, and prepared for each result while the reels turn. A reel that stops shows its
/// special symbols. Then the presentation shows and hides one pattern after another.
class PatternsManager : public Described<PatternsManager, Object> {
public:
    /// The lines are drawn in that view, which has the place of the machine's own element. The manager belongs to the
    /// machine. Throws when there is nothing to say how a line is drawn.
    PatternsManager(MachineModeView& machine, std::shared_ptr<MachineModeModel> model, View& lines);

    /// Prepares what a result won.
    void addWinAnimations(std::shared_ptr<const Result> result);
    /// Shows the special symbols of a reel, counted from 1, that has come to rest.
    void animateSymbolsOnReelLanding(int reelNumber);
    /// Whether a wild still grows over its reel, or has only just done so.
    bool isWildGrowing() const { return _growth.isRunning(); }

    /// Fades the pattern in, and then has its symbols do that. Nothing happens when the result has no such win, or one
    /// that isn't shown.
    void showPattern(std::string_view patternId, SymbolState::Ptr state, bool showWinSymbolFrame);
    /// Its symbols come to rest. They stay in the light until those of another pattern do, or it is light everywhere.
    void hidePattern(std::string_view patternId);
    /// The lines of all wins at once.
    void showSplat();
    void hideSplat();

    /// Takes everything back, before the next spin.
    void clear();
    void dispose();

private:
    /// Why a symbol lies over a window.
    enum class Role { ofPattern, experience, collectible, bonus, transformingWild, expandingWild };

    struct Placed {
        Role role;
        const WindowValue* window;
        /// That the award gave the symbol, for its sound.
        std::string_view awardId;
        std::shared_ptr<SymbolBasicView> symbol;
    };
    using Symbols = std::vector<std::shared_ptr<SymbolBasicView>>;

    void makeSymbols();
    std::shared_ptr<SymbolBasicView> makeSymbol(const std::string& symbolId) const;
    void makePatterns(View& lines);

    void placeExpandingWilds();
    void placeWin(const WinningCombination& win);
    void placeExperience(const WinningCombination& win);
    void placeSpecial(const WinningCombination& win, Role role);
    void placeSymbolsOfPattern(const WinningCombination& win);
    /// None when the symbol has no picture, or is of another kind than its role takes.
    SymbolBasicView* place(Role role, const WindowValue& window, std::string_view awardId = {});

    void animate(const Placed& placed);
    void soundBonus(const Placed& landed);
    void showSymbolsOf(const WinningCombination& win, const SymbolState::Ptr& state, bool showWinSymbolFrame);
    void flyLuckyPackOf(const WinningCombination& win);
    void hideFormerWinners();
    void setReelSymbolsVisible(const WinningCombination& win, bool isVisible);
    /// What the reel itself shows where a symbol is placed. A reel that still turns keeps it.
    void setReelSymbolVisible(const Placed& placed, bool isVisible);

    /// The symbol that is seen there: the last one, where several wins have placed theirs.
    const Placed* placedAt(std::string_view windowId) const;
    bool canShowBonus(int reelNumber) const;
    bool hasOnReel(Role role, int reelNumber) const;
    const WinningCombination* shownWin(std::string_view patternId) const;
    /// Darkens the reels, so that what lies over them stands out.
    void shadeReels(double alpha, TweenOptions options = {});
    void lightenReels();

    MachineModeView& _machine;
    std::shared_ptr<MachineModeModel> _model;
    std::shared_ptr<IDisplayElement> _shade;
    /// The winners of the next line, or of the same one again, come half a second after the last ones. While a dialog
    /// is open, all wait.
    TickingTimer _patience{700, 1, bound<&PatternsManager::lightenReels>(this)};
    /// From its landing, a wild takes 0.55 seconds to fill its reel. Then it is seen for a moment.
    TickingTimer _growth{850, 1};
    std::map<std::string, std::shared_ptr<AnchorView>, std::less<>> _anchors;
    std::map<std::string, std::shared_ptr<PatternView>, std::less<>> _patterns;
    /// Those that wait to be used, by their ids.
    std::map<std::string, Symbols, std::less<>> _symbols;

    std::shared_ptr<const Result> _result;
    std::vector<Placed> _placed;
    /// The wins of the result whose patterns can be shown.
    std::vector<const WinningCombination*> _shownWins;
    /// Those of hidden patterns that still lie over the reels.
    std::vector<SymbolView*> _formerWinners;
    /// The wins are shown again and again, but there is only one pack.
    bool _hasPackFlown = false;
};

} // namespace brisnel
