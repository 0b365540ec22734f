/*
 * Leads from a machine into its raining money. Once begin() has the picker's rules, open() draws a
 * game from them for the bet level of the request, enters the bonus with it and goes to the screen
 * behind the intro popup.
 */
#include "brisnel/slots/rainmoney/RainMoneyTransitionCommand.h"

#include "brisnel/common/events/AchievementEvents.h"
#include "brisnel/common/picker/PickerGenerator.h"
#include "brisnel/common/picker/RainingMoneyConstants.h"
#include "brisnel/slots/rainmoney/RainMoneyIntroPopup.h"
#include "platform/runtime/Error.h"

#include <algorithm>

namespace brisnel {

void RainMoneyTransitionCommand::begin() {
    withConfiguration<proto::PickerConfig>(request.destModeId + RainingMoneyConstants::PICKER_SUFFIX,
                                           [this](auto rules) { open(std::move(rules)); });
}

void RainMoneyTransitionCommand::open(std::shared_ptr<const proto::PickerConfig> rules) {
    // The clouds of the first round are those of all others.
    const auto& rounds = rules->pickerLevels;
    // Three rounds of 4 clouds pass, while 4, 4 and 3 throw, before any bonus has been entered.
    if (rounds.empty() ||
        !std::ranges::all_of(rounds, [&](const auto& round) { return round.numChoices == rounds.front().numChoices; }))
        throw Error("The rounds of " + rules->id + " don't have the same number of clouds");

    const auto game = create<PickerGenerator>(std::move(rules))->generatePickerModel(request.betLevel);
    game->modeId = request.destModeId;
    enterBonus(PickerModeTypeData{.pickerLevel = game->pickerLevel, .awards = game->awards});
    // Mapped before the screen is entered, since the view and the mediator there take the game
    // from the injector.
    injector().mapValue(game);
    goToBonus(create<RainMoneyIntroPopup>(catalogue->getRainMoneyConfigById(request.destModeId)->bonusPanelsPack));
    bus().tell(TriggerAchievement{request.srcModeId + "_IRMB"});
}

} // namespace brisnel
