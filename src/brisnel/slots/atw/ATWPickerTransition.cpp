/*
 * Prepares a game before its screen is shown. Two configurations are fetched one after the other:
 * the machine's, for the cost of a bet, and then the rules of the chosen mode. From these the
 * model is generated and put into the injector, and the intro covers the change of screens.
 */
#include "brisnel/slots/atw/ATWPickerTransition.h"

#include "brisnel/common/picker/PickerGenerator.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "brisnel/slots/atw/ATWPickerIntroPopup.h"
#include "proto/ATWPickerModes.h"

namespace brisnel {

void ATWPickerTransitionCommand::begin() {
    withConfiguration<proto::MachineModeDescription>(
        request.srcModeId + "_math", [this](const auto& machine) { choosePickerMode(machine->costToCover.delta); });
}

void ATWPickerTransitionCommand::choosePickerMode(double costToCover) {
    const proto::ATWPickerConfig& game =
        existing(catalogue->getATWPickerConfigById(request.destModeId), request.destModeId);
    _layoutPack = *game.layoutPack;
    _modes = proto::ATWPickerModes::modesOf(game);
    // A mode given in the request wins over the draw. The argument of value_or is evaluated in
    // either case, so a number is drawn even then.
    _position =
        request.pickerType.value_or(RandomNumberGeneratorUtil::getNextInt(static_cast<std::int32_t>(_modes.size())));
    // A position outside the list makes at throw, before anything of the bonus is entered.
    withConfiguration<proto::PickerConfig>(request.destModeId + "_" + _modes.at(_position),
                                           [this, costToCover](auto rules) { open(std::move(rules), costToCover); });
}

void ATWPickerTransitionCommand::open(std::shared_ptr<const proto::PickerConfig> rules, double costToCover) {
    const auto model = create<PickerGenerator>(std::move(rules))->generatePickerModel(request.betLevel);
    // The screen finds its configuration by this id, so it has to be set before the model is
    // mapped.
    model->modeId = request.destModeId;
    // With a multiplier of 2 and a cost of 50, the game starts from 100.
    model->modeType = _modes[_position];
    // There the whole bet is multiplied, not an award that stands for one unit of it.
    if (model->modeType == proto::ATWPickerModes::PICKER_MULTIPLIER)
        model->betMultiplier *= costToCover;
    enterBonus(PickerModeTypeData{});
    // Must happen before going to the bonus, because the view takes the model from the injector in
    // its constructor.
    injector().mapValue(model);
    goToBonus(create<ATWPickerIntroPopup>(_layoutPack, _position, _modes));
}

} // namespace brisnel
