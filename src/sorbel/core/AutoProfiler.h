#pragma once

#include "platform/context/Command.h"

namespace sorbel {

/// What is measured: the time of frames, the time from a begin to an end, or the errors of the client.
enum class AutoProfilerEnum { FPS, LOADING_TIME, CLIENT_ERRORS };
inline std::string_view nameOf(AutoProfilerEnum kind) {
    constexpr std::string_view names[] = {"FRAME_TIME", "LOADING_TIME", "CLIENT_ERRORS"};
    return names[static_cast<int>(kind)];
}

/// Measures how the game runs, and reports it to the server. This one does nothing; the game installs its own.
class IAutoProfiler : public Described<IAutoProfiler, Actor> {
public:
    ~IAutoProfiler() override {
        if (_instance == this)
            _instance = nullptr;
    }

    /// The installed profiler, or none.
    static IAutoProfiler* instance() { return _instance; }
    static void setInstance(IAutoProfiler* profiler) { _instance = profiler; }

    virtual void startProfile(std::string_view, AutoProfilerEnum) {}
    /// Ends the measure of that name and kind, and queues its result.
    virtual void stopProfile(std::string_view, AutoProfilerEnum) {}
    /// Queues the report of an error.
    virtual void addException(std::string_view) {}
    virtual void sendAll() {}
    /// Whether it is time to send what is queued.
    virtual bool isMessageQueueFull() const { return false; }

private:
    static inline IAutoProfiler* _instance = nullptr;
};

/// Begins a measure of what has that name, as "Lobby".
struct BeginProfile {
    static constexpr const char* TYPE = "Begin";
    std::string name;
    AutoProfilerEnum kind;
};
struct EndProfile {
    static constexpr const char* TYPE = "End";
    std::string name;
    AutoProfilerEnum kind;
};

} // namespace sorbel
