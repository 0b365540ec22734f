#include "brisnel/screens/hud/OutageWatch.h"

#include "brisnel/common/rest/GetVersion.h"

namespace brisnel {

OutageWatch::OutageWatch() {
    _bus->on(bound<&OutageWatch::onAnswer>(this));
}

void OutageWatch::onAnswer(const ServerAnswered& answer) {
    constexpr double patienceMs = 5000, firstLookMs = 2000, nextLookMs = 10'000;
    if (answer.isWell) {
        _patience = _nextLook = nullptr;
        return set(false);
    }
    if (!_patience) {
        _patience = create<Timer>(patienceMs, 1);
        _patience->fired.add(bound(this, [this] { set(true); }));
        _patience->start();
    }
    _nextLook = create<Timer>(_isOut ? nextLookMs : firstLookMs, 1);
    _nextLook->fired.add(bound(this, [] { server().ask(GetVersion{}); }));
    _nextLook->start();
}

void OutageWatch::set(bool isOut) {
    if (std::exchange(_isOut, isOut) != isOut)
        changed.dispatch(isOut);
}

} // namespace brisnel
