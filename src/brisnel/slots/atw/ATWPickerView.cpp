/*
 * Builds the screen of a pick-a-prize game and keeps it in step with the model. At initialisation
 * the items are laid out and filled from the current results, the displays that the mode needs are
 * added, and the mascot takes its place. Displays of other modes stay null, and the later methods
 * check for that. The mediator changes the model first and then calls update after a pick, or
 * updateGridItems after a redraw.
 */
#include "brisnel/slots/atw/ATWPickerView.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "platform/core/Log.h"
#include "platform/runtime/Error.h"
#include "proto/ATWPickerModes.h"

using namespace proto::ATWPickerModes;

namespace brisnel {
namespace {

/// The packs of all that is put into the screen. The items and displays take pieces from the machine's own screen, too.
std::string packsFor(const BrisnelConfigModel& catalogue, const proto::ATWPickerConfig& config) {
    const std::string_view machine = catalogue.getParentSlotIdForBonusMode(config.id);
    // The three packs are joined with commas into one string.
    return *config.layoutPack + ",ui," + catalogue.getSlotConfigById(machine)->layoutPack;
}

/// Where so many items lie. The rows are full if that is possible.
struct ItemLayout {
    const char* symbol;
    const char* anchor;
};
// The widest rows are tried first: 20 items get rows of 5 although 4 would fit too, 12 get rows of
// 4, and 9 rows of 3. A number such as 7 fits none, so it is logged and uses the layout of 3.
ItemLayout layoutFor(std::size_t numItems) {
    if (numItems % 5 == 0)
        return {"_Components_ComponentLayout5", "anchorLayout"};
    if (numItems % 4 == 0)
        return {"_Components_ComponentLayout4", "anchorLayout4"};
    if (numItems % 3 != 0)
        logWarn("Got {} pickables in picker config, using layout 3 by default.", numItems);
    return {"_Components_ComponentLayout3", "anchorLayout3"};
}

} // namespace

// The base class is initialised before the members, so the model's id is taken from the injector
// here and not from the member. The model must therefore be mapped before this view is created.
ATWPickerView::ATWPickerView()
    : Described(Shared<PickerModel>()->modeId),
      _config(&existing(_catalogue->getATWPickerConfigById(_model->modeId), _model->modeId)),
      _awardViews(*_config->layoutPack, *_model),
      _screenSymbol(
          create<AssetReference>(*_config->resourcesPack, "ScreenBonusPicker", packsFor(*_catalogue, *_config))),
      _avatarSymbol(create<AssetReference>(*_config->avatarPack, "MrQuandrel")) {}

void ATWPickerView::describe(Description<ATWPickerView>& view) {
    using Self = ATWPickerView;
    view.property<&Self::_screenSymbol>("screenSymbol")
        .property<&Self::_avatarSymbol>("avatarSymbol")
        .asset("element", {.reference = "screenSymbol"})
        .asset<&Self::_avatar>({.reference = "avatarSymbol", .isAddedByHand = true})
        .assets<&Self::_tweenable, &Self::_anchorInstructions>()
        .asset<&Self::_leftPlace>({.name = "anchorHUD_L"})
        .asset<&Self::_middlePlace>({.name = "anchorHUD_C"})
        .asset<&Self::_rightPlace>({.name = "anchorHUD_R"})
        .assets<&Self::_anchorMrQ1, &Self::_anchorMrQ2>();
}

void ATWPickerView::onInitialize() {
    // Only what is there before the others come: those play by themselves.
    const auto ambience = create<ATWPickableAnimation>(element());
    ambience->play("idle", endless);
    addTickHandler(ambience);
    // Loops without a callback, so nothing waits for it.
    _tweenable->playDisplayState("idle", nullptr, endless);
    makeItems();
    addDisplays();
    bringMascot();
}

// Chooses the grid by the number of results and gives each result an item at the same position.
// Clicks report that position, so the order of the items must match that of the results.
void ATWPickerView::makeItems() {
    constexpr double firstSeconds = 1;
    constexpr double nextSeconds = 0.05;
    const auto [symbol, anchor] = layoutFor(results().size());
    // The anchor's name depends on the layout, so it is looked up at run time and may be absent or
    // of another type; both end in the error below.
    const auto place = std::dynamic_pointer_cast<AnchorView>(getChildViewByName(anchor));
    if (!place)
        throw Error(std::string("The screen of pick-a-prize has no ") + anchor);
    _grid = create<ATWPickableGridView>(*_config->layoutPack, symbol);
    place->setView(_grid);
    for (std::size_t i = 0; i < results().size(); ++i) {
        // The items come in one after the other: the first at 1 second, the eleventh at 1.5
        // seconds.
        _grid->addPickableViewEntry(create<ATWPickableView>(*_config->resourcesPack, static_cast<int>(i),
                                                            firstSeconds + nextSeconds * static_cast<double>(i)));
        // The item has to be in the grid by now, as fill gets it from there by its position.
        fill(i);
    }
}

// Makes all three looks of a result in advance, so that the item can switch between them without
// asking the model again.
void ATWPickerView::fill(std::size_t position) const {
    using Look = ATWAwardItemViewFactory::Look;
    const auto show = [&](Look look) { return _awardViews.makeAwardView(results()[position], look); };
    itemAt(position).pickableItemView().setContent(show(Look::found), show(Look::exposed), show(Look::strike));
}

// The left place holds either the picks or the strikes and the right one the winnings or the
// product, as no mode asks for two displays in the same place. The instructions are shown in each
// mode.
void ATWPickerView::addDisplays() {
    const std::string& pack = *_config->layoutPack;
    const std::string& mode = _model->modeType;
    _anchorInstructions->setView(create<ATWPickerInstructionsView>(pack, mode));
    if (mode == PICKER_STANDARD || mode == PICKER_MULTIPLIER) {
        _picksRemaining = create<ATWPicksRemainingView>(pack);
        // Sets the number at once; only later changes go through updateAmount and roll.
        _picksRemaining->setAmount(_model->picksAvailable);
        _leftPlace->setView(_picksRemaining);
    }
    if (mode == PICKER_STRIKE) {
        _strikes = create<ATWStrikesView>(pack);
        _strikes->updateStrikes(0, _model->whammysAllowed);
        _leftPlace->setView(_strikes);
    }
    if (mode == PICKER_STANDARD || mode == PICKER_STRIKE) {
        _winnings = create<ATWWinningsAmountView>(pack);
        _rightPlace->setView(_winnings);
    }
    if (mode == PICKER_MULTIPLIER) {
        _multipliers = create<ATWMultiplierView>(pack);
        _multipliers->updateMultipliers(_model->betMultiplier, _model->awardedThisLevel());
        _rightPlace->setView(_multipliers);
    }
    if (mode == PICKER_REJECT) {
        _offerControls = create<ATWOfferModeControlsView>(pack);
        _middlePlace->setView(_offerControls);
        // Starts disabled but with the number of retries already written; endGame in the mediator
        // enables it when there is something to offer.
        disableOfferModeControls();
    }
}

// An avatar with an entrance pose starts at the first anchor and plays it; one without goes
// straight to the second anchor and idles.
void ATWPickerView::bringMascot() {
    using Entrance = PickerMrQuandrelController::Entrance;
    const bool hasEntrance = _avatar->hasPose("entrance");
    _mascot.emplace(_avatar, hasEntrance ? Entrance::played : Entrance::none);
    (hasEntrance ? _anchorMrQ1 : _anchorMrQ2)->setView(_avatar);
    if (hasEntrance)
        _mascot->doEntrance();
    else
        _mascot->doIdle();
}

void ATWPickerView::forAll(void (ATWPickableView::*action)()) const {
    for (const auto& item : _grid->pickableViews())
        (*item.*action)();
}

void ATWPickerView::playMatches(const PickerResult& picked) const {
    // Name and count must both agree: two prizes of 500 coins match, but not 500 and 100.
    for (std::size_t i = 0; i < results().size(); ++i)
        if (results()[i].name == picked.name && results()[i].count == picked.count)
            itemAt(i).playMatch();
}

// Includes whammies that the player has not picked.
void ATWPickerView::playLose() const {
    for (std::size_t i = 0; i < results().size(); ++i)
        if (results()[i].type == PickerResult::Type::WHAMMY)
            itemAt(i).playLose();
}

void ATWPickerView::updateGridItems() const {
    // The items are reset before they are filled, so that no state of the earlier try stays with
    // the new contents.
    forAll(&ATWPickableView::reset);
    for (std::size_t i = 0; i < results().size(); ++i)
        fill(i);
}

// Call it once for each pick: the winnings are given as additions and would be counted twice
// otherwise. The other displays get totals, which can be repeated.
void ATWPickerView::update() const {
    // With 5 picks available and 2 made, 3 are shown. An award of further picks raises the first
    // number, so the display can also go up.
    if (_picksRemaining)
        _picksRemaining->updateAmount(_model->picksAvailable - static_cast<int>(_model->picksMade()));
    if (const auto& award = _model->pickedAward(); award && _winnings) {
        if (award->name == CommonIdentifiers::AWARD_COINS)
            _winnings->updateCoins(award->count);
        if (award->name == CommonIdentifiers::AWARD_DIAMONDS)
            _winnings->updateDiamonds(award->count);
    }
    if (_strikes)
        _strikes->updateStrikes(_model->whammysMade(), _model->whammysAllowed);
    if (_multipliers)
        _multipliers->updateMultipliers(_model->betMultiplier, _model->awardedThisLevel());
}

void ATWPickerView::enableOfferModeControls() const {
    if (_offerControls)
        _offerControls->enable();
}

// Also refreshes the number of retries left: 3 allowed and 1 used shows 2. In modes without an
// offer it does nothing.
void ATWPickerView::disableOfferModeControls() const {
    if (!_offerControls)
        return;
    _offerControls->setAmount(_model->retriesAllowed - static_cast<int>(_model->retriesUsed()));
    _offerControls->disable();
}

void ATWPickerView::playPositiveSometimes() {
    constexpr double shareOfCalmPicks = 0.1;
    // A draw of up to 0.1 leaves the mascot as he is; above that he celebrates.
    if (RandomNumberGeneratorUtil::getRandom() <= shareOfCalmPicks)
        return;
    // Moves him from the entrance anchor if he is still there. The mascot's controller must exist
    // by now, so bringMascot has to have run.
    _anchorMrQ2->setView(_avatar);
    _mascot->doHappy();
}

} // namespace brisnel
