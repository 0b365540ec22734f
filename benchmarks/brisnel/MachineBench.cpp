#include "Measure.h"
#include "brisnel/Program.h"
#include "brisnel/slots/atw/ATWPickerView.h"
#include "brisnel/slots/machine/MachineModeView.h"
#include "brisnel/slots/picker/PickerGenerator.h"
#include "brisnel/slots/rainmoney/RainingMoneyBonusView.h"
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

/// The whole game.
class GameShell {
public:
    GameShell() {
        remove_all(_storage);
        files::setApplicationDirectory(PACKED_CONTENT "/application");
        Options options;
        options.visibility = NativeStage::Visibility::headless;
        options.isDriven = true;
        options.server = "http://127.0.0.1:" + std::to_string(_server.start()) + "/";
        options.dataDirectory = _storage;
        _program.emplace(options);
        waitFor([] { return !Shared<sorbel::ScreenNavigationContext>()->getCurrentScreenKey().empty(); });
    }
    ~GameShell() {
        _program.reset();
        remove_all(_storage);
    }

    void enter(const std::string& screen) {
        const Shared<sorbel::ScreenNavigationContext> screens;
        screens->goToScreen({"", "", screen});
        waitFor([&] { return screens->getCurrentScreenKey() == screen && !screens->isChangingScreen(); });
    }

    void advance(double ms) { _program->loop().advance(ms); }
    NativeStage& stage() { return *_program->stage(); }

private:
    void waitFor(const std::function<bool()>& isDone) {
        if (!_program->loop().runUntil(isDone, 20'000))
            throw std::runtime_error("The screen has not come");
    }

    const std::filesystem::path _storage =
        std::filesystem::temp_directory_path() / ("machine-bench-" + std::to_string(getpid()));
    server::Server _server{PACKED_CONTENT "/downloads"};
    std::optional<Program> _program;
};

/// Frames of the screen as it is now: what moves the game on, walks its display tree and hands over the quads, against
/// a bare loop that only hands them over. What the GPU does with them isn't measured.
class FrameRatio {
public:
    explicit FrameRatio(GameShell& game) : _renderer(game.stage().renderer()) {}

    void measure() {
        turn();
        _renderer.present();
        const double subject = bench::seconds([this] { turn(); });
        _renderer.present();
        _ratios.push_back(subject / bench::seconds([this] { handOver(); }));
        _renderer.present();
    }
    double median() {
        std::nth_element(_ratios.begin(), _ratios.begin() + _ratios.size() / 2, _ratios.end());
        return _ratios[_ratios.size() / 2];
    }

private:
    static constexpr int frames = 20;

    void turn() {
        for (int frame = 0; frame < frames; ++frame) {
            _main->rootView()->onTick(16);
            sorbel::GlidelPlus::tick(16);
            _painter.begin();
            _painter.drawClipped(_stage->viewport(), [&] {
                _stage->draw(_painter, {_stage->toPixels(), 1, "normal"});
            });
            _renderer.draw(_painter.drawing());
            Node::endPicture();
        }
    }
    void handOver() {
        const Drawing& shown = _painter.drawing();
        for (int frame = 0; frame < frames; ++frame) {
            _bare.clear();
            for (std::size_t index = 0; index < shown.batches().size(); ++index) {
                const Batch& batch = shown.batches()[index];
                const std::size_t count = shown.end(index) - batch.begin;
                std::copy_n(&shown.vertices()[batch.begin], count,
                            _bare.addQuads(batch.texture, batch.blendMode, batch.clip, count / 4));
            }
            _renderer.draw(_bare);
        }
    }

    const Shared<sorbel::MainVitrelSprite> _main;
    const std::shared_ptr<GpuStage> _stage = DisplayList::current()->stage();
    Renderer& _renderer;
    Painter _painter;
    Drawing _bare;
    std::vector<double> _ratios;
};

double turningReels() {
    GameShell game;
    game.enter("s1g1m1");
    const auto view =
        Shared<sorbel::MainViewManager>()->currentScreenView()->getChildViewsByClass<MachineModeView>().at(0);
    const Shared<MachineModeModel> model;
    bool isDone = false;
    view->bindEvent(MachineModeView::SPIN_DONE, [&] { isDone = true; });
    FrameRatio ratio(game);
    for (int spin = 0; spin < 15; ++spin) {
        isDone = false;
        model->evaluator().compute(proto::Gaffe());
        view->startSpin(model->evaluator().lastResult());
        ratio.measure();
        while (!isDone)
            game.advance(100);
    }
    return ratio.median();
}

/// All of them wait to be picked, as excited as they can be.
double twentyPrizes() {
    GameShell game;
    proto::PickerConfig rules{.id = "s1g1m1_atw", .retryCost = proto::PickerConfig::Cost()};
    rules.pickerLevels = {{.numChoices = 20, .pickers = {{.awards = {20, {.awardId = "coins", .delta = 1000}}}}}};
    const auto items =
        create<PickerGenerator>(std::make_shared<const proto::PickerConfig>(rules))->generatePickerModel();
    items->modeId = rules.id;
    items->modeType = "standard";
    Shared<Injector>()->mapValue(items);
    game.enter(rules.id);
    game.advance(3000);
    const auto view =
        Shared<sorbel::MainViewManager>()->currentScreenView()->getChildViewsByClass<ATWPickerView>().at(0);
    view->forAll(&ATWPickableView::playButtonAnticipation);
    FrameRatio ratio(game);
    for (int run = 0; run < 15; ++run)
        ratio.measure();
    return ratio.median();
}

/// It rains out of all clouds.
double rainingClouds() {
    GameShell game;
    const auto round = create<PickerModel>();
    round->modeId = "s1g2m1_rain";
    round->pickers = {{.awards = {5, PickerResult()}}};
    Shared<Injector>()->mapValue(round);
    game.enter(round->modeId);
    const auto view =
        Shared<sorbel::MainViewManager>()->currentScreenView()->getChildViewsByClass<RainingMoneyBonusView>().at(0);
    FrameRatio ratio(game);
    for (int run = 0; run < 15; ++run) {
        constexpr double msUntilItRains = 1800, msUntilItIsOver = 5000;
        game.advance(msUntilItIsOver);
        view->startPickAnimation(2, {5, PickerAward{"coins", 1000}});
        game.advance(msUntilItRains);
        ratio.measure();
        game.advance(msUntilItIsOver);
        view->replayRound();
    }
    return ratio.median();
}

const bool registered = bench::add({"machine_frame", "x", 3, turningReels}) &&
                        bench::add({"picker_frame", "x", 3, twentyPrizes}) &&
                        bench::add({"raining_money_frame", "x", 3, rainingClouds});

} // namespace
