#pragma once

#include "brisnel/common/model/BrisnelConfigModel.h"
#include "platform/context/Command.h"
#include "platform/display/GpuStage.h"
#include "sorbel/core/AutoProfiler.h"

#include <set>

namespace brisnel {

/// Measures the rate of frames and the time of loading, and gathers the errors that nobody caught. All of it goes to
/// the game server, whenever the analytics do or when much has gathered.
class AutoProfiler : public Described<AutoProfiler, IAutoProfiler> {
public:
    AutoProfiler();

    /// Does nothing while there is a measure of that name.
    void startProfile(std::string_view name, AutoProfilerEnum kind) override;
    void stopProfile(std::string_view name, AutoProfilerEnum kind) override;
    /// Keeps each error once a run. Two are the same when they begin alike.
    void addException(std::string_view info) override;
    void sendAll() override;
    bool isMessageQueueFull() const override;

private:
    struct Measure {
        std::string name;
        AutoProfilerEnum kind;
        double seconds = 0;
        int frames = 0;
    };

    void onEnterFrame(FrameEvent& event);
    void sendErrors(const std::vector<std::string>& errors);
    void sendStats(const std::vector<Measure>& measures);
    std::string describe(const Measure& measure, const std::string& value) const;

    /// What is known of the device and the build, as the lines of a JSON object.
    std::string _metadata;
    std::vector<Measure> _active;
    std::vector<Measure> _finished;
    std::vector<std::string> _errors;
    std::set<std::string, std::less<>> _seenErrors;
};

/// Installs the profiler, which measures the start from then on.
class AutoProfilerInitCommand : public Described<AutoProfilerInitCommand, Command> {
public:
    void execute() override;
};

} // namespace brisnel
