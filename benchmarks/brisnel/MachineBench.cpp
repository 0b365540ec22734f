#include "GameFrames.h"
#include "brisnel/common/picker/PickerGenerator.h"
#include "brisnel/slots/atw/ATWPickerView.h"
#include "brisnel/slots/machine/MachineModeView.h"
#include "brisnel/slots/rainmoney/RainingMoneyBonusView.h"

using namespace brisnel;
using platform::Shared;

namespace {

/// Frames while all reels turn.
double turningReels() {
    GameFrames game;
    game.enter("s1g1m1");
    const Shared<MachineModeModel> model;
    const auto machine = game.screen().getChildViewsByClass<MachineModeView>().at(0);
    bool isDone = false;
    machine->bindEvent(MachineModeView::SPIN_DONE, [&] { isDone = true; });
    std::vector<double> ratios;
    for (int spin = 0; spin < 15; ++spin) {
        isDone = false;
        model->evaluator().compute(proto::Gaffe());
        machine->startSpin(model->evaluator().lastResult());
        ratios.push_back(game.ratio());
        while (!isDone)
            game.advance(100);
    }
    return median(std::move(ratios));
}

/// All of them wait to be picked, as excited as they can be.
double twentyPrizes() {
    GameFrames game;
    proto::PickerConfig rules{.id = "s1g1m1_atw", .retryCost = proto::PickerConfig::Cost()};
    rules.pickerLevels = {{.numChoices = 20, .pickers = {{.awards = {20, {.awardId = "coins", .delta = 1000}}}}}};
    const auto items =
        platform::create<PickerGenerator>(std::make_shared<const proto::PickerConfig>(rules))->generatePickerModel();
    items->modeId = rules.id;
    items->modeType = "standard";
    Shared<platform::Injector>()->mapValue(items);
    game.enter(rules.id);
    game.advance(3000);
    game.screen().getChildViewsByClass<ATWPickerView>().at(0)->forAll(&ATWPickableView::playButtonAnticipation);
    std::vector<double> ratios;
    for (int run = 0; run < 15; ++run)
        ratios.push_back(game.ratio());
    return median(std::move(ratios));
}

/// It rains out of all clouds.
double rainingClouds() {
    GameFrames game;
    const auto round = platform::create<PickerModel>();
    round->modeId = "s1g2m1_rain";
    round->pickers = {{.awards = {5, PickerResult()}}};
    Shared<platform::Injector>()->mapValue(round);
    game.enter(round->modeId);
    const auto view = game.screen().getChildViewsByClass<RainingMoneyBonusView>().at(0);
    std::vector<double> ratios;
    for (int run = 0; run < 15; ++run) {
        constexpr double msUntilItRains = 1800, msUntilItIsOver = 5000;
        game.advance(msUntilItIsOver);
        view->startPickAnimation(2, {5, PickerAward{"coins", 1000}});
        game.advance(msUntilItRains);
        ratios.push_back(game.ratio());
        game.advance(msUntilItIsOver);
        view->replayRound();
    }
    return median(std::move(ratios));
}

const bool registered = bench::add({"machine_frame", "x", 3, turningReels}) &&
                        bench::add({"picker_frame", "x", 3, twentyPrizes}) &&
                        bench::add({"raining_money_frame", "x", 3, rainingClouds});

} // namespace
