/*
 * Repeats a request until it is granted, moving between idle, asked and refused. One alarm serves
 * two states: while asked it limits the wait for an answer, and once refused it times the next
 * attempt. In the background no new attempt is timed after a refusal; activation begins again with
 * the first pause.
 */
#include "platform/runtime/Wish.h"

#include "platform/core/Log.h"
#include "platform/runtime/Application.h"
#include "platform/runtime/Clock.h"

#include <algorithm>
#include <filesystem>

namespace platform {

void Wish::onCreated() {
    Application::current().addEventListener(Application::activate, bound<&Wish::onActivated>(this));
    Application::current().addEventListener(Application::deactivate, bound<&Wish::onDeactivated>(this));
}

void Wish::begin() {
    if (_state == State::asked)
        return;
    start();
    ask();
}

void Wish::start() {
    _pauseMs = _firstPauseMs;
    _begunAt = Clock::current().sinceStart();
}

void Wish::beginAnew() {
    end();
    begin();
}

void Wish::beginLater() {
    // refused() ignores an idle wish, so this one first counts as asked.
    if (_state == State::idle) {
        start();
        _state = State::asked;
    }
    refused();
}

void Wish::ask() {
    constexpr double longestAnswerMs = 90'000;
    // State and alarm are set before the call, because the answer may come within it.
    _state = State::asked;
    goOnAfter(longestAnswerMs);
    try {
        _ask();
    } catch (const std::filesystem::filesystem_error& error) {
        if (_state != State::asked)
            throw;
        logWarn("{}", error.what());
        refused();
    }
}

void Wish::refused() {
    if (_state != State::asked)
        return;
    constexpr double longestPauseMs = 300'000;
    _state = State::refused;
    _next.stop();
    if (Application::current().isInBackground())
        return;
    goOnAfter(_pauseMs);
    // From 5 seconds the pauses grow to 10, 20, 40, 80 and 160, then stay at 300.
    _pauseMs = std::min(2 * _pauseMs, longestPauseMs);
    tellIfDelayed();
}

void Wish::tellIfDelayed() {
    constexpr double longMs = 10'000;
    if (!_begunAt || Clock::current().sinceStart() - *_begunAt < longMs)
        return;
    _begunAt.reset();
    delayed.dispatch();
}

void Wish::goOnAfter(double ms) {
    _next.set(ms, bound<&Wish::goOn>(this));
}

void Wish::goOn() {
    if (_state == State::asked)
        refused();
    else
        ask();
}

void Wish::end() {
    _next.stop();
    _state = State::idle;
}

void Wish::onActivated() {
    if (_state == State::refused)
        begin();
}

void Wish::onDeactivated() {
    if (_state == State::refused)
        _next.stop();
}

} // namespace platform
