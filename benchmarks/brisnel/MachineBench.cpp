#include "GameFrames.h"
#include "brisnel/slots/machine/MachineModeView.h"

using namespace brisnel;

namespace {

/// Frames while all reels turn.
double turningReels() {
    GameFrames game("s1g1m1");
    const platform::Shared<MachineModeModel> model;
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

const bool registered = bench::add({"machine_frame", "x", 3, turningReels});

} // namespace
