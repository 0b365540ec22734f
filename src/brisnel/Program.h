#pragma once

#include "brisnel/Options.h"
#include "platform/runtime/Loop.h"

namespace brisnel {

class Showcase;

/// A run of the program: its time, its window and what is played in it.
class Program {
public:
    explicit Program(const Options& options);

    platform::Loop& loop() { return _loop; }
    const std::shared_ptr<platform::NativeStage>& stage() const { return _stage; }
    /// The bus of the application.
    const std::shared_ptr<platform::EventDispatcher>& bus() const;

private:
    platform::SteppedClock _clock;
    std::optional<platform::Clock::Replacement> _steppedTime;
    platform::Loop _loop;
    std::shared_ptr<platform::NativeStage> _stage;
    std::shared_ptr<Showcase> _showcase;
};

} // namespace brisnel
