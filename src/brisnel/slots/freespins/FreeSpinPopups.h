#pragma once

#include "brisnel/common/CoinTextMeterView.h"
#include "brisnel/slots/bonus/BonusTransitionDialog.h"
#include "sorbel/display/widget/AnchorView.h"

namespace brisnel {

/// What the dialogs on the way into free spins and back have in common.
class FreeSpinPopup : public Described<FreeSpinPopup, BonusTransitionDialog> {
public:
    using Described::Described;

    void transitionOut(Callback<void()> callback) override;
    /// Comes and goes by itself, where no screen changes behind it.
    void showOverScreen();

protected:
    /// Free spins are heard to come, and the stars at both sides fly, if there are any.
    void greet();
};

/// Tells how many free spins there are, and which symbols bring more.
class FreeSpinIntroPopup : public Described<FreeSpinIntroPopup, FreeSpinPopup> {
public:
    struct Content {
        std::uint32_t spins = 0;
        /// The symbols that win free spins again, and how many.
        std::vector<std::string> symbols;
        std::uint32_t spinsPerCombination = 0;
        std::uint32_t maxRetriggers = 0;
    };

    FreeSpinIntroPopup(const std::string& bonusPanelsPack, std::string resourcesPack, Content content)
        : Described(bonusPanelsPack, "PositionFreespinsIntro"), _resourcesPack(std::move(resourcesPack)),
          _content(std::move(content)) {}

    static void describe(Description<FreeSpinIntroPopup>& popup);

    void transitionIn(Callback<void()> callback) override;

protected:
    void onInitialize() override;

private:
    std::string _resourcesPack;
    Content _content;
    std::shared_ptr<ITextDisplayElement> _labelSpinsWon;
    std::shared_ptr<ITextDisplayElement> _labelSubTitle;
};

/// Tells what the free spins have brought.
class FreeSpinResultsView : public Described<FreeSpinResultsView, FreeSpinPopup> {
public:
    FreeSpinResultsView(const std::string& bonusPanelsPack, double coinsEarned, std::uint32_t spinsAwarded)
        : Described(bonusPanelsPack, "PositionFreespinsResults"), _coinsEarned(coinsEarned),
          _spinsAwarded(spinsAwarded) {}

    static void describe(Description<FreeSpinResultsView>& view) {
        view.assets<&FreeSpinResultsView::_labelCoinAmt, &FreeSpinResultsView::_labelSpinAmt>();
    }

    void transitionIn(Callback<void()> callback) override;

protected:
    void onInitialize() override;

private:
    double _coinsEarned;
    std::uint32_t _spinsAwarded;
    std::shared_ptr<CoinTextMeterView> _labelCoinAmt;
    std::shared_ptr<TextMeterView> _labelSpinAmt;
};

} // namespace brisnel
