#include "platform/runtime/Wish.h"

#include "platform/runtime/Application.h"

#include <algorithm>

namespace platform {

void Wish::onCreated() {
    Application::current().addEventListener(Application::activate, bound<&Wish::onActivated>(this));
    Application::current().addEventListener(Application::deactivate, bound(this, [this] { _pause.reset(); }));
}

void Wish::begin() {
    if (_state == State::asked)
        return;
    _pauseMs = _firstPauseMs;
    ask();
}

void Wish::ask() {
    _pause.reset();
    _state = State::asked;
    _ask();
}

void Wish::refused() {
    if (_state != State::asked)
        return;
    constexpr double longestPauseMs = 300'000;
    _state = State::refused;
    if (Application::current().isInBackground())
        return;
    _pause = create<Timer>(_pauseMs, once);
    _pause->fired.add(bound<&Wish::ask>(this));
    _pause->start();
    _pauseMs = std::min(2 * _pauseMs, longestPauseMs);
}

void Wish::end() {
    _pause.reset();
    _state = State::idle;
}

void Wish::onActivated() {
    if (_state == State::refused)
        begin();
}

} // namespace platform
