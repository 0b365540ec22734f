/*
 * Runs the whole game without a window against a local server, and compares the cost of its frames
 * with that of handing over the same quads. The constructor returns once a first screen is there;
 * after that, callers choose a screen and move time on through the loop. The ratio goes round the
 * loop: it ticks and draws by itself, then replays the last drawing as its baseline.
 */
#include "GameFrames.h"

#include "brisnel/driver/Driver.h"
#include "platform/files/Files.h"
#include "sorbel/display/GlidelPlus.h"
#include "sorbel/game/MainVitrelSprite.h"
#include "sorbel/game/ScreenNavigationContext.h"

#include <algorithm>
#include <stdexcept>

using namespace platform;

namespace brisnel {

GameFrames::GameFrames(Options options, const std::function<void()>& onStarted) {
    // An earlier process with the same number may have left its data here, and the game should
    // start from none.
    remove_all(_storage);
    // A tournament that ends in the middle would stop the game with its results.
    _server.date().set("2026-05-04T10:01");
    files::setApplicationDirectory(PACKED_CONTENT "/application");
    options.visibility = NativeStage::Visibility::headless;
    options.isDriven = true;
    options.server = "http://127.0.0.1:" + std::to_string(_server.start()) + "/";
    options.dataDirectory = _storage;
    // The program is made only now because its options need the port, which is known once the
    // server has started.
    _program.emplace(options);
    // The hook runs while the program exists but before the loop is run for the first screen, so a
    // caller can still watch the frames of the start.
    onStarted();
    waitFor([] { return !Shared<sorbel::ScreenNavigationContext>()->getCurrentScreenKey().empty(); });
}

void GameFrames::enter(const std::string& screen) {
    const Shared<sorbel::ScreenNavigationContext> screens;
    screens->goToScreen({"", "", screen});
    waitFor([&] { return screens->getCurrentScreenKey() == screen && !screens->isChangingScreen(); });
}

void GameFrames::carryOut(const std::string& command) {
    const Driver::Answer answer = Driver(*_program).execute(command);
    if (answer.contains("error"))
        throw std::runtime_error(command + ": " + answer.dump());
}

GameFrames::~GameFrames() {
    // The program goes first, as it was given this directory for its data and must not outlive it.
    _program.reset();
    remove_all(_storage);
}

sorbel::ScreenView& GameFrames::screen() const {
    return *Shared<sorbel::MainViewManager>()->currentScreenView();
}

void GameFrames::waitFor(const std::function<bool()>& isDone) {
    // The limit is 120,000 ms. Without it, an event that never comes would hang the whole run; the
    // exception lets main report this measure and go on with the next.
    if (!_program->loop().runUntil(isDone, 120'000))
        throw std::runtime_error("What the measure waits for has not come");
}

void GameFrames::play() {
    const Shared<sorbel::MainVitrelSprite> main;
    const auto shown = DisplayList::current()->stage();
    main->rootView()->onTick(16);
    sorbel::GlidelPlus::tick(16);
    _painter.begin();
    _painter.drawClipped(shown->viewport(), [&] { shown->draw(_painter, {shown->toPixels(), 1, "normal"}); });
    stage().renderer().draw(_painter.drawing());
    Node::endPicture();
}

void GameFrames::handOver() {
    const Drawing& shown = _painter.drawing();
    _bare.clear();
    for (std::size_t index = 0; index < shown.batches().size(); ++index) {
        // Four vertices make a quad, so a batch of 24 vertices asks for 6 quads and fills them
        // all. Texture, blend mode and clip are kept, so that the renderer gets the same batches
        // as in the real frame.
        const Batch& batch = shown.batches()[index];
        const std::size_t count = shown.end(index) - batch.begin;
        std::copy_n(&shown.vertices()[batch.begin], count,
                    _bare.addQuads(batch.texture, batch.blendMode, batch.clip, count / 4));
    }
    stage().renderer().draw(_bare);
}

double GameFrames::ratio(const std::function<void()>& change) {
    // Each frame by itself: they take so little that one interruption would count more than all of them.
    constexpr int frames = 40;
    // The change is timed together with the frame. This has to come before the baseline, which
    // copies what the last of these frames left in the painter. Presenting stays outside both
    // timings.
    const double subject = bench::median(frames, [&] {
        return bench::seconds([&] {
            change();
            play();
        });
    });
    stage().renderer().present();
    const double baseline = bench::median(frames, [this] { return bench::seconds([this] { handOver(); }); });
    stage().renderer().present();
    return subject / baseline;
}

} // namespace brisnel
