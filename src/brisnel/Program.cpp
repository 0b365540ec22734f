#include "brisnel/Program.h"

#include "platform/ads/AdNetwork.h"
#include "platform/billing/PurchaseSheet.h"
#include "platform/extension/PushNotification.h"
#include "platform/facebook/FacebookSheet.h"
#include "platform/files/Files.h"
#include "platform/googlegames/GoogleGamesScreens.h"
#include "platform/runtime/Application.h"
#include "platform/runtime/Error.h"

#include <malloc.h>

#include <algorithm>
#include <random>

namespace brisnel {
namespace {

/// What the device says of a side of its screen. The tiers of art leave out two sizes, and end at the largest.
int reportedSide(int pixels) {
    constexpr int largest = 4000;
    return pixels == 900 || pixels == 1950 ? pixels + 1 : std::min(pixels, largest);
}

bool isPlayedByHand(const Options& options) {
    return options.visibility == NativeStage::Visibility::onScreen && !options.isDriven;
}

} // namespace

Program::Program(const Options& options) : _loop(options.isDriven && !options.isInRealTime ? stepTime() : nullptr) {
    // Files and pictures are in memory only until they are decoded or on the GPU. Without a fixed limit, the library
    // would soon keep their memory instead of giving it back.
    constexpr int smallestGivenBack = 512 * 1024;
    mallopt(M_MMAP_THRESHOLD, smallestGivenBack);
    if (options.lateness)
        _loop.onResultAwaited = [random = std::minstd_rand(*options.lateness),
                                 longest = options.longestDelay]() mutable {
            return std::uniform_real_distribution(0.0, longest)(random);
        };
    Device::current() = Device::of(options.profile);
    if (options.dataDirectory)
        files::setStorageDirectory(*options.dataDirectory);
    if (!options.link.empty())
        Application::current().openLink(options.link);
    startSound(options);
    _stage = create<NativeStage>(options.width, options.height, options.visibility);
    // A player can make the window as large as the monitor. For all others, the window is the screen.
    const Rect screen = isPlayedByHand(options) ? _stage->monitor() : Rect{};
    Device::current().screenWidth = reportedSide(std::max(options.width, static_cast<int>(screen.width)));
    Device::current().screenHeight = reportedSide(std::max(options.height, static_cast<int>(screen.height)));
    // Drawing takes most of the time in a play by steps. The driver's screenshots are drawn by themselves.
    if (_loop.isStepped())
        _stage->setFramesPerPicture(30);
    _panels = {makeAlertPanel(_stage),   makePurchaseSheet(_stage), create<AdViews>(_stage),
               makeGamesScreens(_stage), makeFacebookSheet(_stage), makePushNotification(_stage)};
    // No advertisement comes between the commands of a driver who hasn't asked for it.
    AdNetwork::usual = {.course = options.isDriven ? AdNetwork::Course::fails : AdNetwork::Course::shows};
    _main = create<BrisnelMain>(_stage, options);
    // Who drives the game speaks with it from the first command on. Others see the splash for as long as it takes.
    constexpr double longestStart = 5000;
    if (options.isDriven && !_loop.runUntil([this] { return _main->bus() != nullptr; }, longestStart))
        throw Error("The game has not started");
}

/// The loop reads the time when it is made.
SteppedClock* Program::stepTime() {
    _steppedTime.emplace(_clock);
    return &_clock;
}

Program::~Program() {
    // The end of the recording.
    _mixer->catchUp();
}

void Program::startSound(const Options& options) {
    _mixer.emplace(isPlayedByHand(options) && !options.soundFile ? Mixer::Output::loudspeaker : Mixer::Output::clock);
    if (!options.soundFile)
        return;
    _soundFile.open(*options.soundFile, std::ios::binary);
    if (!_soundFile)
        throw std::runtime_error("Can't write " + options.soundFile->string());
    _soundWriter.emplace(_soundFile, soundFormatOf(*options.soundFile));
    _mixer->onPlayed = [this](std::span<const SoundFrame> frames) { _soundWriter->write(frames); };
}

} // namespace brisnel
