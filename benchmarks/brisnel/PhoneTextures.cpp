#include "GameFrames.h"
#include "SystemCalls.h"

#include <algorithm>

using namespace platform;

namespace {

brisnel::Options phone() {
    brisnel::Options options;
    options.profile = Device::Profile::android;
    options.width = 2208;
    options.height = 1242;
    return options;
}

/// All that the game holds in the lobby. Here the memory of the GPU is a part of it, as it is on a phone.
double phoneMemory() {
    // What the stand-in for a GPU takes for itself doesn't count. It keeps that.
    {
        brisnel::GameFrames();
    }
    const double before = bench::memoryHeld();
    brisnel::GameFrames game(phone());
    game.advance(3000);
    return bench::memoryHeld() - before;
}

/// What the GPU is sent in the fullest frame from the start to a machine, in MB.
double textureUpload() {
    brisnel::Options options = phone();
    options.isInRealTime = true;
    double fullest = 0;
    brisnel::GameFrames game(options, [&] {
        // The logo is there before the first frame.
        textureBytes = 0;
        Loop::current().onFrame = [&, draw = Loop::current().onFrame, share = 1.0](double seconds) mutable {
            fullest = std::max(fullest, std::exchange(textureBytes, 0) * share);
            // Where frames take longer, as they do without a GPU, each has time for more.
            share = std::min(1.0, 1 / (60 * seconds));
            draw(seconds);
        };
    });
    game.enter("s1g1m1");
    return fullest / 1e6;
}

const bool areTexturesRegistered =
    bench::add({"phone_memory", "MB", 270, phoneMemory}) && bench::add({"texture_upload", "MB", 4, textureUpload});

} // namespace
