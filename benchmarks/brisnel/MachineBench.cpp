/*
 * Measures frames of three busy moments: reels that turn, a picker full of prizes and a rain of
 * money. In each, the game is brought to the moment first, and only then are frames compared with
 * the bare handing over of their quads. The two bonus rounds are made here and put into the shared
 * injector before their screen is entered, so no spin has to win them. Where a moment passes, it
 * is started anew for each of the fifteen ratios.
 */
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
    return bench::median(15, [&] {
        // This must be cleared before the spin starts, or the wait below would end at once on the
        // result of the spin before.
        isDone = false;
        model->evaluator().compute(proto::Gaffe());
        machine->startSpin(model->evaluator().lastResult());
        // The 40 frames tick the game on by 16 ms each, 640 ms in all, so the spin has to last
        // longer than that for the reels to turn in all of them.
        const double ratio = game.ratio();
        // The loop now finishes the spin, so that the next round doesn't start one on top of it.
        game.waitFor([&] { return isDone; });
        return ratio;
    });
}

/// All of them wait to be picked, as excited as they can be.
double twentyPrizes() {
    GameFrames game;
    proto::PickerConfig rules{.id = "s1g1m1_atw", .retryCost = proto::PickerConfig::Cost()};
    // One level with one picker, which holds 20 equal awards of 1000 coins, as many as there are
    // choices.
    rules.pickerLevels = {{.numChoices = 20, .pickers = {{.awards = {20, {.awardId = "coins", .delta = 1000}}}}}};
    const auto items =
        platform::create<PickerGenerator>(std::make_shared<const proto::PickerConfig>(rules))->generatePickerModel();
    items->modeId = rules.id;
    items->modeType = "standard";
    // The model has to be there before the screen with the same id is entered.
    Shared<platform::Injector>()->mapValue(items);
    game.enter(rules.id);
    game.advance(3000);
    game.screen().getChildViewsByClass<ATWPickerView>().at(0)->forAll(&ATWPickableView::playButtonAnticipation);
    return bench::median(15, [&] { return game.ratio(); });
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
    return bench::median(15, [&] {
        constexpr double msUntilItRains = 1250, msUntilItIsOver = 5000;
        // The wait comes first as well, because the screen has just been entered or the round has
        // just been set back. With 1250 ms until the rain, 640 ms of measured ticks and 5000 ms
        // for the rest, a round takes about 12 seconds of the game's time.
        game.advance(msUntilItIsOver);
        view->startPickAnimation(2, {5, PickerAward{"coins", 1000}});
        game.advance(msUntilItRains);
        const double ratio = game.ratio();
        game.advance(msUntilItIsOver);
        // Without this, the next ratio would pick in a round that is already played.
        view->replayRound();
        return ratio;
    });
}

const bool isMachineRegistered = bench::add({"machine_frame", "x", 3, turningReels}) &&
                                 bench::add({"picker_frame", "x", 3, twentyPrizes}) &&
                                 bench::add({"raining_money_frame", "x", 3, rainingClouds});

} // namespace
