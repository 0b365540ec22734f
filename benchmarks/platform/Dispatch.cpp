#include "Measure.h"
#include "platform/context/Context.h"
#include "platform/core/Signal.h"

using namespace platform;

namespace {

constexpr int dispatches = 1'000'000;

class Counter : public Described<Counter, Object> {
public:
    void onSignal(int step) { count += step; }
    void onEvent(Event&) { ++count; }

    int count = 0;
};

class EmptyCommand : public Described<EmptyCommand, Command> {
public:
    void execute() override {}
};

/// How long a million of these take, in times of a million calls through a std::function.
double perCall(const std::function<void()>& dispatchAll) {
    Counter counter;
    std::function<void(int)> function = [&](int step) { counter.onSignal(step); };
    return bench::ratio(dispatchAll, [&] {
        for (int index = 0; index < dispatches; ++index) {
            bench::DoNotOptimize(function);
            function(1);
        }
    });
}

double signalCost() {
    const auto listener = create<Counter>();
    Signal<int> signal;
    signal.add(bound<&Counter::onSignal>(listener.get()));
    return perCall([&] {
        for (int index = 0; index < dispatches; ++index)
            signal.dispatch(1);
        bench::DoNotOptimize(listener->count);
    });
}

double eventCost() {
    const auto listener = create<Counter>();
    const auto dispatcher = create<EventDispatcher>();
    const EventType type = "Benchmark_EVENT";
    dispatcher->addEventListener(type, bound<&Counter::onEvent>(listener.get()));
    return perCall([&] {
        for (int index = 0; index < dispatches; ++index) {
            Event event(type);
            dispatcher->dispatchEvent(event);
        }
        bench::DoNotOptimize(listener->count);
    });
}

double commandCost() {
    const auto context = create<Context>();
    const EventType type = "Benchmark_COMMAND";
    context->commandMap()->map<EmptyCommand>(type);
    return perCall([&] {
        for (int index = 0; index < dispatches; ++index) {
            Event event(type);
            context->bus()->dispatchEvent(event);
        }
    });
}

const bool registered = bench::add({"dispatch_signal", "calls", 2, signalCost}) &&
                        bench::add({"dispatch_event", "calls", 5, eventCost}) &&
                        bench::add({"dispatch_command", "calls", 40, commandCost});

} // namespace
