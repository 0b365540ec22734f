/*
 * Builds the lines of the results dialog and runs its short life. Lines may be added before the
 * dialog is initialised, since each waits until the menu that takes it exists. Once the dialog has
 * arrived it stays for 5 seconds, closes itself, and then calls back to whoever opened it.
 */
#include "brisnel/slots/atw/ATWPickerResultsDialogView.h"

#include "brisnel/common/CoinTextMeterView.h"
#include "brisnel/slots/atw/ATWPickerDisplays.h"
#include "platform/tween/Playable.h"
#include "sorbel/core/TextLocalizer.h"

namespace brisnel {
namespace {

// The kind of line is appended to this, so "coins" gives the symbol "_Rewards_Rewards_coins".
constexpr const char* linePrefix = "_Rewards_Rewards_";

/// A line whose amount of coins rolls in.
class CoinsLine : public Described<CoinsLine, MadeOfSymbol<View>> {
public:
    CoinsLine(const std::string& pack, double amount)
        : Described(pack, std::string(linePrefix) + "coins", "ATWPickerMenuView"), _amount(amount) {}

    static void describe(Description<CoinsLine>& line) { line.asset<&CoinsLine::_meter>({.name = "txt"}); }

protected:
    void onInitialize() override {
        _meter->setPrefix("@ ");
        // Sets the next value rather than the current one, which is what makes the amount roll.
        _meter->setNextValue(_amount);
    }

private:
    double _amount;
    std::shared_ptr<CoinTextMeterView> _meter;
};

} // namespace

ATWPickerResultsDialogView::ATWPickerResultsDialogView(const std::string& pack, const std::string& avatarPack,
                                                       Callback<void()> callback)
    : Described(pack, "PositionBonusPickerResults", "ATWPickerResultsDialogView"), _pack(pack),
      _avatarSymbol(create<AssetReference>(avatarPack, "MrQuandrel")), _callback(std::move(callback)) {}

void ATWPickerResultsDialogView::onInitialize() {
    // The avatar is not placed by its description, so it has to be put into its anchor here,
    // before its exit is played.
    _anchorMrQ->setView(_avatar);
    PickerMrQuandrelController(_avatar).doExit();
}

void ATWPickerResultsDialogView::addCoins(double amount) {
    addLine(create<CoinsLine>(_pack, amount));
}

void ATWPickerResultsDialogView::addDiamonds(double amount) {
    addText("diamonds", "O " + TextLocalizer::current()->getTextForNumber(amount));
}

void ATWPickerResultsDialogView::addPicks(std::uint32_t picks) {
    // The count goes into the localised text by name: 7 picks fill totalPicks with "7".
    addText("textInfo", TextLocalizer::current()->getTextWithNamedParameters(
                            "picker_subtext", *record({{"totalPicks", std::to_string(picks)}})));
}

void ATWPickerResultsDialogView::addMultipliers(double betMultiplier, const std::vector<PickerAward>& awards) {
    // Uses the same text as the display during the game, so that both write the product alike.
    addText("textInfo", ATWMultiplierView::productText(betMultiplier, awards));
}

void ATWPickerResultsDialogView::addText(const std::string& kind, std::string text) {
    addLine(create<ATWAwardItemView>(_pack, linePrefix + kind, std::move(text)));
}

void ATWPickerResultsDialogView::addLine(std::shared_ptr<View> line) {
    // The line is moved into the callback, which keeps it alive until the menu can take it.
    callWhenInitialized(bound(this, [this, line = std::move(line)] { _layoutMenu->addEntry(line); }));
}

void ATWPickerResultsDialogView::onArrived() {
    constexpr double seconds = 5;
    _panelBonusPickerResults->playDisplayState("idle");
    delayedCall(seconds, bound<&ATWPickerResultsDialogView::close>(this));
}

void ATWPickerResultsDialogView::onClosed() {
    // The base class finishes closing first, as the callback may lead away from the screen.
    Described::onClosed();
    _callback();
}

} // namespace brisnel
