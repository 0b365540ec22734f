/*
 * Moves the player into free spins and back, and shows what they brought. On the way in, the math
 * model is fetched first, then the saved state is read and completed, the bonus is entered, and a
 * popup is built for the transition. The way back and the results over the machine work from their
 * events alone.
 */
#include "brisnel/slots/freespins/FreeSpinCommands.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/AchievementEvents.h"
#include "brisnel/common/events/DirectionConstants.h"
#include "brisnel/slots/action/FlowActions.h"
#include "brisnel/slots/freespins/VariableFreeSpinIntroPopup.h"
#include "brisnel/slots/machine/MachineModeConstants.h"

namespace brisnel {
namespace {

/// What wins free spins during free spins.
FreeSpinIntroPopup::Content retriggerOf(const proto::MachineModeDescription& mode) {
    // Looks at the first award of each combination only, and the first combination that fits is
    // taken. If there is none, a fixed set of symbols is shown instead.
    for (const proto::SymbolCombinationDescription& combination : mode.symbolCombos)
        if (!combination.award.empty() && combination.award.front().awardId == CommonIdentifiers::AWARD_FREESPINS)
            return {.symbols = combination.symbols,
                    .spinsPerCombination = static_cast<std::uint32_t>(combination.award.front().delta)};
    return {.symbols = {"b01", "b01", "b02"}};
}

} // namespace

void FreeSpinTransitionCommand::begin() {
    withConfiguration<proto::MachineModeDescription>(request.destModeId + MachineModeConstants::MATH_MODEL_SUFFIX,
                                                     [this](const auto& mode) { open(*mode); });
}

void FreeSpinTransitionCommand::open(const proto::MachineModeDescription& mode) {
    using Dice = VariableFreeSpinIntroPopup;
    const proto::SlotConfig& slot = *catalogue->getSlotConfigById(request.destModeId);
    const auto saved = stats->getSlot(request.srcModeId)->bonusModeState;
    // This is a copy, so the dice below are rolled into it and not into the saved state. std::get
    // throws if the data is of another kind.
    auto freeSpins = std::get<FreeSpinModeTypeData>(existing(saved.get(), request.destModeId).data);
    const bool hasDice = request.alternatePopup == FreeSpinAwardAction::VARIABLE_FREESPIN_POPUP_MODE;
    // Rolls if either die is still 0, so results 3 and 5 are kept while 3 and 0 lead to a roll.
    // This has to be done before enterBonus is given the data.
    if (hasDice && !(freeSpins.die1Result && freeSpins.die2Result))
        rollDice(freeSpins);
    const auto state = enterBonus(freeSpins);
    bus().tell(TriggerAchievement{request.srcModeId + "_freeSpin"});
    if (hasDice) {
        goToBonus(create<Dice>(slot.bonusPanelsPack, state));
        return;
    }
    FreeSpinIntroPopup::Content content = retriggerOf(mode);
    content.spins = freeSpins.remainingSpins;
    content.maxRetriggers = mode.freeSpin->maxRetriggers;
    goToBonus(create<FreeSpinIntroPopup>(slot.bonusPanelsPack, slot.resourcesPack, std::move(content)));
}

void FreeSpinTransitionBackCommand::execute(const LeaveFreeSpins& event) {
    const char* const consolation = "PositionFreespinsNothing";
    std::shared_ptr<FreeSpinPopup> results;
    // The consolation needs both no coins and a pack that has its symbol. With 0 coins and no such
    // symbol, the normal results show the 0.
    if (event.coins > 0 || !_symbols->has(AssetReference(event.panelsPack, consolation)))
        results = create<FreeSpinResultsView>(event.panelsPack, event.coins, event.spins);
    else
        results = create<FreeSpinPopup>(event.panelsPack, consolation);
    _navigation->goToScreen({event.modeId, DirectionConstants::FROM_BONUS_MODE_TO_BASE_MODE, event.slotId},
                            std::move(results));
}

void ShowFreeSpinResultsCommand::execute(const ShowFreeSpinResults& event) {
    const auto results = create<FreeSpinResultsView>(event.panelsPack, event.coins, event.spins);
    // The callback gets a plain pointer, while the owning one is handed to the queue beside it.
    _dialogs->show(DialogQueue::Place::bonusResults, results, bound<&FreeSpinPopup::showOverScreen>(results.get()));
}

} // namespace brisnel
