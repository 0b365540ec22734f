/*
 * Fills the pay table's pages for pays, specials and pay lines as each is initialized, from the
 * machine's description and the page's configuration. For the pays, combinations are grouped by
 * symbol, the symbols are put in order, and those that pay take the named places one after
 * another. Items hide themselves first and appear only when setConfig gives them something to
 * show, so setConfig has to come after their onInitialize.
 */
#include "brisnel/slots/paytable/PayTablePages.h"

#include "brisnel/common/CoinNumberConverterFormatter.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "platform/core/Find.h"
#include "sorbel/display/view/ContainerView.h"

#include <algorithm>
#include <charconv>

namespace brisnel {
namespace {

/// The picture of one pay line, in the middle of its place.
class PayTablePaylineEntryView : public Described<PayTablePaylineEntryView, ContainerView> {
public:
    PayTablePaylineEntryView(std::string_view number, const std::string& resourcesPack)
        : _symbol(create<AssetReference>(resourcesPack, "_paytable_Payline" + std::string(number))) {}

    static void describe(Description<PayTablePaylineEntryView>& entry) {
        // The picture is found through the reference that the constructor made, which is published
        // here as "contentRef".
        entry.property<&PayTablePaylineEntryView::_symbol>("contentRef")
            .asset<&PayTablePaylineEntryView::_picture>({.reference = "contentRef", .isOptional = true});
    }

protected:
    void onInitialize() override {
        if (!_picture)
            return;
        // Puts the middle of the picture on the entry's origin: one of 80 by 60 goes to (-40,
        // -30).
        _picture->setX(-_picture->width() / 2);
        _picture->setY(-_picture->height() / 2);
        elementAsContainer()->addChild(*_picture);
    }

private:
    std::shared_ptr<AssetReference> _symbol;
    std::shared_ptr<IDisplayElement> _picture;
};

void showSymbol(AnchorView& place, const std::string& resourcesPack, const std::string& symbolId) {
    place.setAsset(resourcesPack, "reel_" + symbolId);
}

} // namespace

std::map<std::string, std::vector<PayTableSymbolComboPay>>
PayTableSymbolComboPayUtils::createSymbolComboPaysBySymbolId(const std::vector<std::string>& combinationIds,
                                                             const MachineModeDescriptionModel& machine) {
    std::map<std::string, std::vector<PayTableSymbolComboPay>> pays;
    for (const std::string& id : combinationIds) {
        const proto::SymbolCombinationDescription* const combination = machine.combination(id);
        const std::size_t underscore = id.find('_');
        // Leaves out ids that the machine doesn't know and those without an underscore, which name
        // no symbol.
        if (!combination || underscore == std::string::npos)
            continue;
        PayTableSymbolComboPay pay{};
        // The digits before the first underscore are the number of matches. Where there are none,
        // match keeps its initial value.
        std::from_chars(id.data(), id.data() + underscore, pay.match);
        // A combination without a coin award is still listed, with the award at its initial value.
        if (const auto* const coins =
                findIn(combination->award, CommonIdentifiers::AWARD_COINS, &proto::AwardDescription::awardId))
            pay.award = coins->delta;
        const std::size_t start = underscore + 1;
        // The symbol's id runs to the next underscore or to the end: "3_m2_x" and "3_m2" both give
        // "m2". Without a second underscore the length comes out huge, and substr cuts it at the
        // end of the string.
        pays[id.substr(start, id.find('_', start) - start)].push_back(pay);
    }
    for (auto& [symbolId, ofSymbol] : pays)
        std::ranges::stable_sort(ofSymbol, std::greater(), &PayTableSymbolComboPay::match);
    return pays;
}

std::vector<std::string> PayTableSymbolComboPayUtils::sortedSymbolIds(const MachineModeDescriptionModel& machine) {
    std::vector<std::string> ids;
    for (const proto::SymbolDescription& symbol : machine.description().symbolSet)
        ids.push_back(symbol.id);
    std::ranges::sort(ids);
    // The returned range holds the ids that fail the test, so its beginning is the end of those
    // with "w". Only these are then reversed: a1, m1, w1, w2 becomes w2, w1, a1, m1.
    const auto wilds = std::ranges::stable_partition(ids, [](const std::string& id) { return id.starts_with('w'); });
    std::reverse(ids.begin(), wilds.begin());
    return ids;
}

// ---- Pays

void PayTablePaysItemView::describe(Description<PayTablePaysItemView>& item) {
    using Self = PayTablePaysItemView;
    item.asset<&Self::_picture>({.name = "anchorPayTableReelSymbols"})
        .assets<&Self::_txtAmtA, &Self::_txtAmtA1, &Self::_txtAmtB, &Self::_txtAmtB1, &Self::_txtAmtC,
                &Self::_txtAmtC1>();
}

std::array<PayTablePaysItemView::Row, 3> PayTablePaysItemView::rows() const {
    return {{{_txtAmtA, _txtAmtA1}, {_txtAmtB, _txtAmtB1}, {_txtAmtC, _txtAmtC1}}};
}

// Rows stay hidden until a pay fills them, and the whole item until it has a symbol.
void PayTablePaysItemView::onInitialize() {
    for (const Row& row : rows()) {
        row.match->setVisible(false);
        row.award->setVisible(false);
    }
    hide();
}

void PayTablePaysItemView::setConfig(const std::string& symbolId, const PayTableMachine& machine,
                                     const std::vector<PayTableSymbolComboPay>& pays) {
    showSymbol(*_picture, machine.resourcesPack, symbolId);
    const CoinNumberConverterFormatter coins;
    const auto rows = this->rows();
    // Stops at the shorter of the two: with two pays the third row stays hidden, and a fourth pay
    // isn't shown.
    for (std::size_t index = 0; index < std::min(rows.size(), pays.size()); ++index) {
        rows[index].match->setTextWithInt(pays[index].match);
        // Both factors become double before they are multiplied, so the product can't overflow an
        // integer. An award of 50 with a factor of 100 shows 5000, in the formatter's style.
        const double award = static_cast<double>(pays[index].award) * static_cast<double>(machine.coinFactor);
        rows[index].award->setTextLocalizationEnabled(false);
        rows[index].award->setText(coins.format(award));
        rows[index].match->setVisible(true);
        rows[index].award->setVisible(true);
    }
    show();
}

void PayTablePagePaysView::onInitialize() {
    // In the order in which they are filled. The names only find the child views; which symbol
    // lands on which place follows from the sorted ids.
    constexpr std::array places{"Wild", "Major1", "Major2", "Major3", "Mid1", "Mid2", "Mid3", "Minor1", "Minor2"};
    const MachineModeDescriptionModel& model = *machine().model;
    _bet->setTextParameters(
        record({{"amount", CoinNumberConverterFormatter().format(static_cast<double>(machine().bet))}}));
    const auto pays = PayTableSymbolComboPayUtils::createSymbolComboPaysBySymbolId(_config.symbolComboIds, model);
    auto place = places.begin();
    for (const std::string& symbolId : PayTableSymbolComboPayUtils::sortedSymbolIds(model)) {
        const auto found = pays.find(symbolId);
        // A symbol without pays uses up no place: if w2 and a1 pay but w1 doesn't, w2 goes to
        // "Wild" and a1 to "Major1".
        if (found == pays.end())
            continue;
        if (place == places.end())
            break;
        // The place moves on even when the layout has no such item, so the symbol meant for it is
        // left out and the next one keeps its own place.
        const auto item =
            std::dynamic_pointer_cast<PayTablePaysItemView>(getChildViewByName("payTable" + std::string(*place++)));
        if (item)
            item->setConfig(symbolId, machine(), found->second);
    }
}

// ---- Specials

void PayTableSpecialItemView::onInitialize() {
    // The text stays hidden unless the configuration names one, even when the item itself is
    // shown.
    _description->setVisible(false);
    hide();
}

void PayTableSpecialItemView::setConfig(const proto::PayTableSpecialItemConfig& config,
                                        const std::string& resourcesPack) {
    if (config.textId.has()) {
        _description->setText(*config.textId);
        _description->setVisible(true);
    }
    auto anchors = getChildViewsByClass<AnchorView>();
    // Sorted by name, so that the symbols don't depend on the order in which the layout returns
    // the anchors.
    std::ranges::sort(anchors, {}, [](const auto& anchor) { return anchor->name(); });
    // Symbols beyond the last anchor are dropped, and anchors beyond the last symbol stay as they
    // are.
    for (std::size_t index = 0; index < std::min(anchors.size(), config.symbolIds.size()); ++index)
        showSymbol(*anchors[index], resourcesPack, config.symbolIds[index]);
    show();
}

void PayTablePageSpecialView::onInitialize() {
    // A corner that the configuration leaves out is skipped, and its item stays hidden.
    const auto fill = [this](PayTableSpecialItemView& item, const auto& config) {
        if (config.has())
            item.setConfig(*config, machine().resourcesPack);
    };
    fill(*_topLeft, _config.topLeft);
    fill(*_topRight, _config.topRight);
    fill(*_bottomLeft, _config.bottomLeft);
    fill(*_bottomCenter, _config.bottomCenter);
    fill(*_bottomRight, _config.bottomRight);
}

// ---- Lines

void PayTablePagePaylinesView::onInitialize() {
    constexpr std::string_view line = "line";
    for (const proto::PatternDescription& pattern : machine().model->description().patterns) {
        const std::string_view id = pattern.id;
        // Takes only the patterns whose id begins with "line", in the order of the description.
        // The rest of the id picks the picture: "line12" leads to "_paytable_Payline12".
        if (id.starts_with(line))
            _paylinesGrid->addEntry(create<PayTablePaylineEntryView>(id.substr(line.size()), machine().resourcesPack));
    }
}

} // namespace brisnel
