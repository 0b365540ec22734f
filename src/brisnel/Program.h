#pragma once

#include "brisnel/BrisnelMain.h"
#include "platform/ads/AdViews.h"
#include "platform/context/Bus.h"
#include "platform/runtime/Loop.h"
#include "platform/sound/Mixer.h"
#include "platform/sound/SoundWriter.h"

#include <fstream>

namespace brisnel {

/// The program: its time, its window and what is played in it.
class Program {
public:
    explicit Program(const Options& options);
    ~Program();

    Loop& loop() { return _loop; }
    const std::shared_ptr<NativeStage>& stage() const { return _stage; }
    /// The bus of the application; none until the disk has told who plays.
    const std::shared_ptr<Bus>& bus() const { return _main->bus(); }

private:
    void startSound(const Options& options);
    SteppedClock* stepTime();

    SteppedClock _clock;
    std::optional<Clock::Replacement> _steppedTime;
    Loop _loop;
    std::ofstream _soundFile;
    std::optional<SoundWriter> _soundWriter;
    std::optional<Mixer> _mixer;
    std::shared_ptr<NativeStage> _stage;
    std::vector<std::shared_ptr<Object>> _panels;
    std::shared_ptr<BrisnelMain> _main;
};

} // namespace brisnel
