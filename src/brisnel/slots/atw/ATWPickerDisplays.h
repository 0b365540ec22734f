#pragma once

#include "brisnel/common/CoinTextMeterView.h"
#include "brisnel/common/picker/PickerModel.h"
#include "sorbel/display/view/MadeOfSymbol.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

// What tells around the items how a pick-a-prize game stands. Each lies in the game's layout pack.

/// How many picks are left.
class ATWPicksRemainingView : public Described<ATWPicksRemainingView, MadeOfSymbol<View>> {
public:
    explicit ATWPicksRemainingView(const std::string& pack)
        : Described(pack, "_Components_ComponentPicksRemaining", "ATWPicksRemaining") {}

    static void describe(Description<ATWPicksRemainingView>& display) {
        display.asset<&ATWPicksRemainingView::_amount>({.name = "txt", .parentContainer = "txtPickAmt"});
    }

    void setAmount(int amount) {
        _left = amount;
        _amount->setCurrentValue(amount);
    }
    /// Rolls there, and is excited about the last one.
    void updateAmount(int amount);

private:
    std::shared_ptr<TextMeterView> _amount;
    int _left = 0;
};

/// What was won so far.
class ATWWinningsAmountView : public Described<ATWWinningsAmountView, MadeOfSymbol<View>> {
public:
    explicit ATWWinningsAmountView(const std::string& pack)
        : Described(pack, "_Components_ComponentWinnings", "ATWWinningsAmountView") {}

    static void describe(Description<ATWWinningsAmountView>& display) {
        display.asset<&ATWWinningsAmountView::_coins>({.name = "txt", .parentContainer = "txtWinAmtCoins"})
            .asset<&ATWWinningsAmountView::_diamonds>({.name = "txt", .parentContainer = "txtWinAmtDiamonds"});
    }

    /// What comes in addition; coins in hundredths.
    void updateCoins(double delta);
    void updateDiamonds(double delta);

protected:
    void onInitialize() override;

private:
    std::shared_ptr<CoinTextMeterView> _coins;
    std::shared_ptr<TextMeterView> _diamonds;
};

/// How many whammies were found, of those that end the game.
class ATWStrikesView : public Described<ATWStrikesView, MadeOfSymbol<View>> {
public:
    explicit ATWStrikesView(const std::string& pack)
        : Described(pack, "_Components_ComponentStrikes", "ATWStrikesView") {}

    static void describe(Description<ATWStrikesView>& display) {
        display.asset<&ATWStrikesView::_counter>({.name = "txt", .parentContainer = "txtStrikeAmt"});
    }

    void updateStrikes(std::uint32_t strikes, std::uint32_t allowed);

private:
    std::uint32_t _strikes = 0;
    std::shared_ptr<ITextDisplayElement> _counter;
};

/// The bet times all multipliers that were found.
class ATWMultiplierView : public Described<ATWMultiplierView, MadeOfSymbol<View>> {
public:
    explicit ATWMultiplierView(const std::string& pack)
        : Described(pack, "_Components_ComponentMultipiedWinnings", "ATWMultiplierView") {}

    static void describe(Description<ATWMultiplierView>& display) {
        display.asset<&ATWMultiplierView::_product>({.name = "txt", .parentContainer = "txtMultiplyAmt"})
            .asset<&ATWMultiplierView::_total>({.name = "txt", .parentContainer = "txtWinAmt"});
    }

    /// As it is written: "5 x 2 x 3".
    static std::string productText(double betMultiplier, const std::vector<PickerAward>& awards);

    void updateMultipliers(double betMultiplier, const std::vector<PickerAward>& awards);

protected:
    void onInitialize() override;

private:
    void showProduct();
    void showTotal();

    std::string _text;
    double _amount = 0;
    std::shared_ptr<ITextDisplayElement> _product;
    std::shared_ptr<CoinTextMeterView> _total;
};

/// Lets the player take the winnings, or try again without them.
class ATWOfferModeControlsView : public Described<ATWOfferModeControlsView, MadeOfSymbol<View>> {
public:
    static inline const EventType ACCEPT_WINNINGS_CLICKED = "ATWPickerViewEvents_AcceptWinningsClicked";
    static inline const EventType REJECT_WINNINGS_CLICKED = "ATWPickerViewEvents_RejectWinningsClicked";

    explicit ATWOfferModeControlsView(const std::string& pack)
        : Described(pack, "_Components_ComponentOffer", "ATWOfferModeControls") {}

    static void describe(Description<ATWOfferModeControlsView>& controls) {
        using Self = ATWOfferModeControlsView;
        controls.asset<&Self::_retries>({.name = "txt", .parentContainer = "txtRetryAmt"})
            .assets<&Self::_btnRetry, &Self::_btnTakeWin>();
    }

    void setAmount(int retries) { _retries->setCurrentValue(retries); }
    /// From then on, the buttons can be used and ask for it.
    void enable();
    void disable();

protected:
    void onInitialize() override;

private:
    void attractLater();
    void attract();

    std::shared_ptr<TextMeterView> _retries;
    std::shared_ptr<UIButton> _btnRetry;
    std::shared_ptr<UIButton> _btnTakeWin;
};

/// Says how the game goes.
class ATWPickerInstructionsView : public Described<ATWPickerInstructionsView, MadeOfSymbol<View>> {
public:
    ATWPickerInstructionsView(const std::string& pack, std::string mode)
        : Described(pack, "_Components_ComponentInstructions", "ATWPickerInstructionsView"), _mode(std::move(mode)) {}

    static void describe(Description<ATWPickerInstructionsView>& panel) {
        panel.asset<&ATWPickerInstructionsView::_text>({.name = "txtInstructions"});
    }

protected:
    void onInitialize() override;

private:
    std::string _mode;
    std::shared_ptr<TextView> _text;
};

} // namespace brisnel
