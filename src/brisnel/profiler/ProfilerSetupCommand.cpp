#include "brisnel/profiler/ProfilerSetupCommand.h"

#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/rest/GameServerCommand.h"
#include "brisnel/profiler/AutoProfiler.h"
#include "sorbel/core/AutoProfiler.h"

using sorbel::AutoProfilerEvent;

namespace brisnel {

void ProfilerSetupCommand::execute() {
    share<AutoProfiler>();
    bus().addEventListener(AutoProfilerEvent::BEGIN, [](const AutoProfilerEvent& event) {
        if (auto* const profiler = sorbel::IAutoProfiler::instance())
            profiler->startProfile(event.name(), event.dataType());
    });
    bus().addEventListener(AutoProfilerEvent::END, [](const AutoProfilerEvent& event) {
        if (auto* const profiler = sorbel::IAutoProfiler::instance())
            profiler->stopProfile(event.name(), event.dataType());
    });
    using Kind = sorbel::AutoProfilerEnum;
    bus().on([&bus = bus()](const MachineEntered& event) {
        bus.dispatchEvent(AutoProfilerEvent(AutoProfilerEvent::BEGIN, "Slot" + event.machine.modeId, Kind::FPS));
    });
    bus().on([&bus = bus()](const MachineLeft& event) {
        bus.dispatchEvent(AutoProfilerEvent(AutoProfilerEvent::END, "Slot" + event.machine.modeId, Kind::FPS));
    });
    on<NonCriticalGameServerCommand, RestServiceCommandEvent>(RestServiceCommandEvent::STATS);
    on<NonCriticalGameServerCommand, RestServiceCommandEvent>(RestServiceCommandEvent::LOGS);
}

} // namespace brisnel
