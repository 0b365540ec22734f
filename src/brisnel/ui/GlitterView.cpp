/*
 * Shows the symbol and plays its "intro" twice, at once on start() and then every five seconds,
 * hiding it after each round.
 */
#include "brisnel/ui/GlitterView.h"

namespace brisnel {

void GlitterView::onInitialize() {
    element()->setVisible(false);
    addTickHandler(_timer);
}

void GlitterView::start() {
    _timer.restart();
    play();
}

void GlitterView::stop() {
    // Otherwise the timer would bring the symbol back.
    _timer.reset();
    elementAsContainer()->stopCurrentDisplayState();
    element()->setVisible(false);
}

void GlitterView::play() {
    constexpr int times = 2;
    element()->setVisible(true);
    elementAsContainer()->playDisplayState(
        "intro", [](IDisplayElementContainer& glitter) { glitter.setVisible(false); }, times);
}

} // namespace brisnel
