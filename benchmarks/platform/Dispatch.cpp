#include "Measure.h"
#include "platform/context/Context.h"
#include "platform/core/Signal.h"

#include <array>

using namespace platform;

namespace {

constexpr int dispatches = 20'000;

/// A listener, whose functions stand in another file as a rule.
class Counter : public Described<Counter, Object> {
public:
    [[gnu::noinline]] void onSignal(int step) { count += step; }
    [[gnu::noinline]] void onEvent(Event&) { ++count; }

    int count = 0;
};

struct Asked {
    static constexpr const char* TYPE = "Benchmark_COMMAND";
};

class EmptyCommand : public Described<EmptyCommand, Command> {
public:
    void execute() override {}
};

/// Calls several functions in turn, each of which calls a listener. One alone would take 4, 5 or 6 cycles, by where the
/// linker has put it.
template <std::size_t... Index>
void callAll(Counter& counter, std::index_sequence<Index...>) {
    std::array<std::function<std::size_t(int)>, sizeof...(Index)> functions{[&](int step) {
        counter.onSignal(step);
        return Index;
    }...};
    for (std::size_t call = 0; call < dispatches; call += functions.size()) {
        bench::DoNotOptimize(functions);
        (functions[Index](1), ...);
    }
}

/// How long these dispatches take, in times of as many calls through a std::function.
double perCall(const std::function<void()>& dispatchAll) {
    Counter counter;
    return bench::ratio(dispatchAll, [&] { callAll(counter, std::make_index_sequence<8>()); });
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
    context->commandMap()->map<EmptyCommand, Asked>();
    return perCall([&] {
        for (int index = 0; index < dispatches; ++index)
            context->bus()->tell(Asked{});
    });
}

const bool isDispatchRegistered = bench::add({"dispatch_signal", "calls", 2, signalCost}) &&
                                  bench::add({"dispatch_event", "calls", 5, eventCost}) &&
                                  bench::add({"dispatch_command", "calls", 40, commandCost});

} // namespace
