#pragma once

#include "brisnel/access/AccessContext.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "kills/Death.h"
#include "kills/Report.h"
#include "platform/context/Bus.h"
#include "platform/extension/NativeAlert.h"
#include "platform/runtime/Loop.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/core/ServerTime.h"

#include <random>

/// The part of the game that speaks to the servers, played in steps of time until it is killed.
class ArenaClient {
public:
    ArenaClient(int port, int pipe, unsigned seed, double date = platform::SteppedClock::defaultWallTime)
        : _pipe(pipe), _random(seed), _clock(date), _context(platform::create<AccessContext>(port)) {
        sorbel::BuildGlobalProperties::setup(false, false);
        _loop.onFrame = [](double) { sorbel::ServerTime::instance().update(); };
        _context->addPlayer();
        // The player always wants to go on here.
        bus().on<brisnel::PlayedElsewhere>([this] { get<brisnel::AuthService>().playHere(); });
    }

    // Some are killed while they change a file: before there is a player, or later.
    void dieEarly() {
        if (upTo(3) == 0)
            dieAtFileOperation(1 + upTo(60));
    }
    void dieLater(int operations) {
        if (upTo(3) > 0)
            dieAtFileOperation(1 + upTo(operations));
    }

protected:
    template <class T>
    T& get() {
        return *_context->injector()->get<T>();
    }
    platform::Injector& injector() { return *_context->injector(); }
    platform::CommandMap& commands() { return *_context->commandMap(); }
    platform::Bus& bus() { return *_context->bus(); }

    /// From 0 on, without the end.
    int upTo(int end) { return std::uniform_int_distribution(0, end - 1)(_random); }

    void signIn() {
        _context->start();
        get<brisnel::AuthService>().beginAuth();
        waitForPlayer();
    }
    /// Who has begun to sign in.
    void waitForPlayer() {
        bool isLoaded = false;
        bus().once<brisnel::PlayerLoaded>([&] { isLoaded = true; });
        while (!isLoaded)
            passTime(20);
    }

    void passTime(double ms) {
        _loop.advance(ms);
        if (auto* const alert = platform::NativeAlert::visible())
            alert->press();
    }

    template <class Report>
    void report(const Report& report) {
        tell(_pipe, report);
    }

private:
    int _pipe;
    std::mt19937 _random;
    platform::SteppedClock _clock;
    platform::Clock::Replacement _replacement{_clock};
    platform::Loop _loop{&_clock};
    std::shared_ptr<AccessContext> _context;
};
