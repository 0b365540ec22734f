#pragma once

#include "brisnel/common/result/MachineModeDescriptionModel.h"
#include "proto/PayTable.h"
#include "sorbel/display/view/MadeOfSymbol.h"
#include "sorbel/display/view/TextView.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/display/widget/UIGridView.h"

#include <array>
#include <map>

namespace brisnel {

/// The machine that a pay table is about: where its pictures are, and what it pays for the bet that the player has
/// chosen.
struct PayTableMachine {
    std::string slotId;
    std::string resourcesPack;
    std::shared_ptr<const MachineModeDescriptionModel> model;
    /// In hundredths of a coin.
    std::int64_t bet;
    /// How many times the amount in the model is paid.
    std::uint64_t coinFactor;
};

/// What so many symbols of one kind pay, as the model has it.
struct PayTableSymbolComboPay {
    int match;
    std::int64_t award;
    bool operator==(const PayTableSymbolComboPay&) const = default;
};

namespace PayTableSymbolComboPayUtils {

/// The pays of each symbol, the most symbols first. Combinations that the machine lacks are left out.
std::map<std::string, std::vector<PayTableSymbolComboPay>>
createSymbolComboPaysBySymbolId(const std::vector<std::string>& combinationIds,
                                const MachineModeDescriptionModel& machine);

/// In the order of the pay table: the wild ones first, from the last to the first, then all others.
std::vector<std::string> sortedSymbolIds(const MachineModeDescriptionModel& machine);

} // namespace PayTableSymbolComboPayUtils

/// A page is a symbol of the library "payTable". It is filled once.
class PayTablePageView : public Described<PayTablePageView, MadeOfSymbol<View>> {
protected:
    PayTablePageView(PayTableMachine machine, const std::string& symbolName)
        : Described("payTable", symbolName, "PayTablePageView" + symbolName, "ui"), _machine(std::move(machine)) {}
    const PayTableMachine& machine() const { return _machine; }

private:
    PayTableMachine _machine;
};

/// A symbol and what up to three combinations of it pay. Hidden until it is filled.
class PayTablePaysItemView : public Described<PayTablePaysItemView, View> {
public:
    using Described::Described;

    static void describe(Description<PayTablePaysItemView>& item);

    void setConfig(const std::string& symbolId, const PayTableMachine& machine,
                   const std::vector<PayTableSymbolComboPay>& pays);

protected:
    void onInitialize() override;

private:
    struct Row {
        std::shared_ptr<ITextDisplayElement> match, award;
    };
    std::array<Row, 3> rows() const;

    std::shared_ptr<AnchorView> _picture;
    std::shared_ptr<ITextDisplayElement> _txtAmtA, _txtAmtA1, _txtAmtB, _txtAmtB1, _txtAmtC, _txtAmtC1;
};

/// What the symbols pay.
class PayTablePagePaysView : public Described<PayTablePagePaysView, PayTablePageView> {
public:
    PayTablePagePaysView(PayTableMachine machine, proto::PayTablePaysPageConfig config)
        : Described(std::move(machine), "PanelPaytablePagePays"), _config(std::move(config)) {}

    static void describe(Description<PayTablePagePaysView>& page) {
        page.asset<&PayTablePagePaysView::_bet>({.name = "txtBet", .isExtra = true});
    }

protected:
    void onInitialize() override;

private:
    proto::PayTablePaysPageConfig _config;
    std::shared_ptr<ITextDisplayElement> _bet;
};

/// A description beside some symbols. Hidden until it is filled.
class PayTableSpecialItemView : public Described<PayTableSpecialItemView, View> {
public:
    using Described::Described;

    static void describe(Description<PayTableSpecialItemView>& item) {
        item.asset<&PayTableSpecialItemView::_description>({.name = "txtDescription"});
    }

    void setConfig(const proto::PayTableSpecialItemConfig& config, const std::string& resourcesPack);

protected:
    void onInitialize() override;

private:
    std::shared_ptr<ITextDisplayElement> _description;
};

/// What else the machine has.
class PayTablePageSpecialView : public Described<PayTablePageSpecialView, PayTablePageView> {
public:
    PayTablePageSpecialView(PayTableMachine machine, proto::PayTableSpecialPageConfig config)
        : Described(std::move(machine), "PanelPaytablePageSpecial"), _config(std::move(config)) {}

    static void describe(Description<PayTablePageSpecialView>& page) {
        page.assets<&PayTablePageSpecialView::_topLeft, &PayTablePageSpecialView::_topRight,
                    &PayTablePageSpecialView::_bottomLeft, &PayTablePageSpecialView::_bottomCenter,
                    &PayTablePageSpecialView::_bottomRight>();
    }

protected:
    void onInitialize() override;

private:
    proto::PayTableSpecialPageConfig _config;
    std::shared_ptr<PayTableSpecialItemView> _topLeft, _topRight, _bottomLeft, _bottomCenter, _bottomRight;
};

/// The lines on which symbols win, by the pictures "_paytable_Payline1" and so on of the machine.
class PayTablePagePaylinesView : public Described<PayTablePagePaylinesView, PayTablePageView> {
public:
    explicit PayTablePagePaylinesView(PayTableMachine machine)
        : Described(std::move(machine), "PanelPaytablePagePaylines") {}

    static void describe(Description<PayTablePagePaylinesView>& page) {
        page.assets<&PayTablePagePaylinesView::_paylinesGrid>();
    }

protected:
    void onInitialize() override;

private:
    std::shared_ptr<UIGridView> _paylinesGrid;
};

} // namespace brisnel
