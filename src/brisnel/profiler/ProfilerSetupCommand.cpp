/*
 * Wires frame-rate profiling to the event bus. Entering or leaving a machine is turned into a
 * begin or end event, and separate handlers pass those on to the shared profiler.
 */
#include "brisnel/common/Features.h"
#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/profiler/AutoProfiler.h"
#include "sorbel/core/AutoProfiler.h"

namespace brisnel {

void ProfilerSetupCommand::execute() {
    share<AutoProfiler>();
    bus().on([](const BeginProfile& profile) {
        // The instance is looked up when the event arrives, and without one the event is dropped.
        if (auto* const profiler = IAutoProfiler::instance())
            profiler->startProfile(profile.name, profile.kind);
    });
    bus().on([](const EndProfile& profile) {
        if (auto* const profiler = IAutoProfiler::instance())
            profiler->stopProfile(profile.name, profile.kind);
    });
    using Kind = AutoProfilerEnum;
    // The handler outlives this call, so it holds the bus itself. The name built here must equal
    // the one for leaving, or the measurement isn't ended under its own name.
    bus().on([&bus = bus()](const MachineEntered& event) {
        bus.tell(BeginProfile{"Slot" + event.machine.modeId, Kind::FPS});
    });
    bus().on(
        [&bus = bus()](const MachineLeft& event) { bus.tell(EndProfile{"Slot" + event.machine.modeId, Kind::FPS}); });
}

} // namespace brisnel
