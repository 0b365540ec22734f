#include "Measure.h"
#include "brisnel/Program.h"
#include "brisnel/slots/machine/MachineModeView.h"
#include "platform/files/Files.h"
#include "server/Server.h"
#include "sorbel/display/GlidelPlus.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/game/MainVitrelSprite.h"
#include "sorbel/game/ScreenNavigationContext.h"

#include <algorithm>
#include <stdexcept>

using namespace platform;
using namespace brisnel;

namespace {

/// The whole game with a machine on the screen.
class MachineShell {
public:
    explicit MachineShell(const std::string& machine) {
        remove_all(_storage);
        files::setApplicationDirectory(PACKED_CONTENT "/application");
        Options options;
        options.visibility = NativeStage::Visibility::headless;
        options.isDriven = true;
        options.server = "http://127.0.0.1:" + std::to_string(_server.start()) + "/";
        options.dataDirectory = _storage;
        _program.emplace(options);
        const Shared<sorbel::ScreenNavigationContext> screens;
        waitFor([&] { return !screens->getCurrentScreenKey().empty(); });
        screens->goToScreen({"", "", machine});
        waitFor([&] { return screens->getCurrentScreenKey() == machine; });
        const Shared<sorbel::MainViewManager> views;
        view = views->currentScreenView()->getChildViewsByClass<MachineModeView>().at(0);
    }
    ~MachineShell() {
        view = nullptr;
        _program.reset();
        remove_all(_storage);
    }

    void advance(double ms) { _program->loop().advance(ms); }
    NativeStage& stage() { return *_program->stage(); }

    std::shared_ptr<MachineModeView> view;

private:
    void waitFor(const std::function<bool()>& isDone) {
        if (!_program->loop().runUntil(isDone, 20'000))
            throw std::runtime_error("The machine has not come");
    }

    const std::filesystem::path _storage =
        std::filesystem::temp_directory_path() / ("machine-bench-" + std::to_string(getpid()));
    server::Server _server{PACKED_CONTENT "/downloads"};
    std::optional<Program> _program;
};

/// Frames while all reels turn: what moves the game on, walks its display tree and hands over the quads, against a bare
/// loop that only hands them over. What the GPU does with them isn't measured.
double turningReels() {
    MachineShell game("s1g1m1");
    const Shared<MachineModeModel> model;
    const Shared<sorbel::MainVitrelSprite> main;
    const auto stage = DisplayList::current()->stage();
    Renderer& renderer = game.stage().renderer();
    Painter painter;
    Drawing bare;
    constexpr int frames = 20;
    const auto turn = [&] {
        for (int frame = 0; frame < frames; ++frame) {
            main->rootView()->onTick(16);
            sorbel::GlidelPlus::tick(16);
            painter.begin();
            painter.drawClipped(stage->viewport(), [&] { stage->draw(painter, {stage->toPixels(), 1, "normal"}); });
            renderer.draw(painter.drawing());
            Node::endPicture();
        }
    };
    const auto handOver = [&] {
        const Drawing& shown = painter.drawing();
        for (int frame = 0; frame < frames; ++frame) {
            bare.clear();
            for (std::size_t index = 0; index < shown.batches().size(); ++index) {
                const Batch& batch = shown.batches()[index];
                const std::size_t count = shown.end(index) - batch.begin;
                std::copy_n(&shown.vertices()[batch.begin], count,
                            bare.addQuads(batch.texture, batch.blendMode, batch.clip, count / 4));
            }
            renderer.draw(bare);
        }
    };

    bool isDone = false;
    game.view->bindEvent(MachineModeView::SPIN_DONE, [&] { isDone = true; });
    std::vector<double> ratios;
    for (int spin = 0; spin < 15; ++spin) {
        isDone = false;
        model->evaluator().compute(proto::Gaffe());
        game.view->startSpin(model->evaluator().lastResult());
        turn();
        renderer.present();
        const double subject = bench::seconds(turn);
        renderer.present();
        ratios.push_back(subject / bench::seconds(handOver));
        renderer.present();
        while (!isDone)
            game.advance(100);
    }
    std::nth_element(ratios.begin(), ratios.begin() + ratios.size() / 2, ratios.end());
    return ratios[ratios.size() / 2];
}

const bool registered = bench::add({"machine_frame", "x", 3, turningReels});

} // namespace
