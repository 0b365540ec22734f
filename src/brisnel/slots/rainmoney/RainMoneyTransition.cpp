/*
 * Takes the player from a machine into its raining money and tells the loader what that screen
 * needs. begin() asks for the picker's rules and hands them to open(), which checks them, draws a
 * game, enters the bonus with its state, shares the game and goes there behind the intro popup.
 */
#include "brisnel/slots/rainmoney/RainMoneyTransition.h"

#include "brisnel/common/events/AchievementEvents.h"
#include "brisnel/common/picker/PickerGenerator.h"
#include "brisnel/slots/bonus/BonusTransitionDialog.h"
#include "brisnel/slots/machine/MachineModeConstants.h"
#include "platform/runtime/Error.h"
#include "proto/RainingMoney.h"

#include <algorithm>

namespace brisnel {
namespace {

/// Announces the raining money.
class RainMoneyIntroPopup : public Described<RainMoneyIntroPopup, BonusTransitionDialog> {
public:
    explicit RainMoneyIntroPopup(const std::string& panelsPack)
        : Described(panelsPack, "PanelBonusRainingMoneyIntro") {}

    void transitionIn(Callback<void()> callback) override {
        Described::transitionIn(std::move(callback));
        triggerNodeEvent("rmb_trigger", "view");
    }
};

} // namespace

void RainMoneyTransitionCommand::begin() {
    withConfiguration<proto::PickerConfig>(request.destModeId + RainingMoneyConstants::PICKER_SUFFIX,
                                           [this](auto rules) { open(std::move(rules)); });
}

void RainMoneyTransitionCommand::open(std::shared_ptr<const proto::PickerConfig> rules) {
    // The clouds of the first round are those of all others.
    const auto& rounds = rules->pickerLevels;
    // Rounds of 5, 5 and 4 clouds are refused. Emptiness is tested first, because front() needs at
    // least one round.
    if (rounds.empty() ||
        !std::ranges::all_of(rounds, [&](const auto& round) { return round.numChoices == rounds.front().numChoices; }))
        throw Error("The rounds of " + rules->id + " don't have the same number of clouds");

    // The rules are given away here, so the check above, which reads them through a reference, has
    // to come before.
    const auto game = create<PickerGenerator>(std::move(rules))->generatePickerModel(request.betLevel);
    game->modeId = request.destModeId;
    // Tries that were already paid for in a bonus left behind at this machine carry over, while
    // level and awards come from the new game. Without such a state, or with one of another kind,
    // the count stays as generated.
    const auto former = stats->getSlot(request.srcModeId)->bonusModeState;
    if (const auto* const formerGame = former ? std::get_if<PickerModeTypeData>(&former->data) : nullptr)
        game->paidTries = formerGame->paidTries;
    enterBonus(
        PickerModeTypeData{.pickerLevel = game->pickerLevel, .awards = game->awards, .paidTries = game->paidTries});
    // The bonus screen's view and mediator share this one game, so it has to be mapped before
    // going there.
    injector().mapValue(game);
    goToBonus(create<RainMoneyIntroPopup>(catalogue->getRainMoneyConfigById(request.destModeId)->bonusPanelsPack));
    bus().tell(TriggerAchievement{request.srcModeId + "_IRMB"});
}

std::vector<std::string> RainMoneyModeLoader::getAssetPackNames() {
    return {mode().resourcesPack, mode().layoutPack, mode().bonusPanelsPack};
}

void RainMoneyModeLoader::loadConfigurations() {
    loadConfiguration<proto::PickerConfig>(screenKey() + RainingMoneyConstants::PICKER_SUFFIX);
    loadConfiguration<proto::RainingMoneyBonusViewConfig>(screenKey() + RainingMoneyConstants::UI_CONFIG_SUFFIX);
}

} // namespace brisnel
