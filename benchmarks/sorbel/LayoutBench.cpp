/*
 * Two measurements on a layout pack that is written to a temporary folder at run time. One builds
 * a panel of a thousand images from its description and compares the time with that for making the
 * same images by hand. The other opens and closes a screen with three hundred buttons many times
 * and watches how much of the heap stays in use. Both go through LayoutShell, which writes the
 * pack and maps its own asset manager in the game's injector; the first loads the pack itself,
 * while the screens name the panel as their asset.
 */
#include "Measure.h"
#include "packer/Zip.h"
#include "platform/display/Image.h"
#include "platform/display/Sprite.h"
#include "platform/files/Files.h"
#include "sorbel/Shell.h"
#include "sorbel/display/element/DisplayObjectDisposer.h"
#include "sorbel/display/layout/VitrelDisplayObjectBuilder.h"
#include "sorbel/display/view/UIView.h"
#include "sorbel/game/assets/InitAssetManagerCommand.h"

#include <malloc.h>

#include <limits>
#include <stdexcept>

using namespace platform;
using namespace sorbel;

namespace {

/// The game shell with a pack "demo", whose layout has a container "panel" with these children.
class LayoutShell {
public:
    explicit LayoutShell(const std::string& children) {
        // Makes the outer folder too, which the picture needs before it can be saved there.
        create_directories(_folder / "packs");
        const files::Path picture = _folder / "dot.png";
        create<Bitmap>(8, 8, 0xFF8000)->save(picture);
        const std::string library = "<library name='demo'><image name='dot' width='8' height='8'><texture name='dot'/>"
                                    "</image><container name='button'><children><child reference='dot'/></children>"
                                    "</container><container name='panel'><children>" +
                                    children + "</children></container></library>";
        const std::string atlas = "<TextureAtlas imagePath='pixels.png'>"
                                  "<SubTexture name='dot' x='0' y='0' width='8' height='8'/></TextureAtlas>";
        // The atlas refers to its picture as pixels.png, so that has to be the name inside the
        // pack, whatever the file on disk is called.
        files::write(
            _folder / "packs/demo-all.pak",
            packer::zip({{"demo.xml", library}, {"dots.xatlas", atlas}, {"pixels.png", files::read(picture)}}));
        manager = create<AssetManager>(_folder / "packs", _folder / "downloads", DlcIndex(), "", DeviceCategory{"", 1});
        shell.injector().mapValue(manager);
        shell.injector().mapAlias<IAssetManager, AssetManager>();
        shell.game->context()->commandMap()->execute<InitAssetManagerCommand>();
    }
    // The members still exist while this runs: the folder goes first, then the manager and the
    // shell.
    ~LayoutShell() { remove_all(_folder); }

    void load() {
        const auto pack = manager->assetPack("demo");
        manager->enqueuePack(pack);
        shell.loop.runUntil([&] { return pack->isLoaded(); }, 10'000);
    }

private:
    // The process id keeps programs that run side by side apart. Two of these shells in one
    // process would share the folder, so one has to be gone before the next is made.
    const files::Path _folder = std::filesystem::temp_directory_path() / ("layout-pack-" + std::to_string(getpid()));

public:
    bench::Shell shell;
    std::shared_ptr<AssetManager> manager;
};

// Joins the texts for 0 up to times - 1; none give an empty string.
std::string repeat(int times, const std::function<std::string(int)>& text) {
    std::string all;
    for (int number = 0; number < times; ++number)
        all += text(number);
    return all;
}

double ratioOfABuild() {
    constexpr int children = 1000;
    LayoutShell game(repeat(children, [](int number) {
        return fmt::format("<child reference='dot' name='child{0}'><transform a='1' b='0' c='0' d='1' x='{0}' y='5'/>"
                           "</child>",
                           number);
    }));
    game.load();
    const auto builder = game.shell.injector().get<VitrelDisplayObjectBuilder>();
    const AssetReference panel("demo", "panel");
    // Not timed: what only a first build has to do is done here and stays out of the ratio.
    builder->build(panel);

    const auto texture = game.manager->texture("dot", "demo");
    // Must match the layout above, or the ratio means nothing: child 7 is named child7 and lies at
    // 7, 5 in both. Letting go of the container is part of the time.
    const auto byHand = [&] {
        const auto container = create<Sprite>();
        for (int number = 0; number < children; ++number) {
            const auto image = create<Image>(texture);
            image->setName("child" + std::to_string(number));
            image->setPosition(number, 5);
            container->addChild(image);
        }
    };
    return bench::ratio([&] { builder->build(panel); }, byHand);
}

class Screen : public Described<Screen, UIContainerView> {
public:
    static void describe(Description<Screen>& screen) { screen.asset("element", {"demo", "panel"}); }
};

/// The memory that remains of many screens when they have closed, and their packs with them.
double kilobytesLeftByScreens() {
    constexpr int views = 300;
    LayoutShell game(repeat(
        views, [](int) { return "<child reference='button'><params type='ButtonComponent' mutex='class'/></child>"; }));
    const auto pack = game.manager->assetPack("demo");
    View& root = game.shell.game->context()->rootView();
    // To draw them would take half as long again, and nothing of that is measured.
    DisplayList::current()->stage()->setVisible(false);
    // Gives the KiB that malloc has handed out and not got back once that many screens have come
    // and gone.
    const auto openAndClose = [&](int times) {
        for (int time = 0; time < times; ++time) {
            const auto screen = create<Screen>();
            root.addChildView(screen);
            // Closing before all the buttons are there would measure screens that were never
            // finished.
            if (!game.shell.loop.runUntil([&] { return screen->numChildViews() == views; }, 10'000))
                throw std::runtime_error("The screen has not come");
            screen->dispose();
            // Checked before the loop goes on, so the pack has to be released by dispose() itself
            // and not some time later.
            if (pack->retainCount() != 0)
                throw std::runtime_error("The screen has kept its pack");
            game.shell.loop.advance(20);
        }
        return static_cast<double>(mallinfo2().uordblks) / 1024;
    };
    // The first rounds only fill what is kept for reuse; their level is where the comparison
    // starts.
    double held = openAndClose(bench::runs(2000));
    double least = std::numeric_limits<double>::infinity();
    // Whenever the GPU's driver falls behind, it takes more buffers for good. Screens would leave something each time.
    for (int time = 0; time < bench::runs(4); ++time) {
        // The new level is measured first, then swapped in, and the old one comes out. Levels of
        // 500, 530, 532 and 531 give 30, 2 and -1, of which -1 is kept; a steady loss would raise
        // every difference and so the least one too.
        const double before = std::exchange(held, openAndClose(bench::runs(1000)));
        least = std::min(least, held - before);
    }
    return least;
}

// Runs while the program's static variables are set up. The second is added only if the first call
// returned true.
const bool isLayoutRegistered = bench::add({"layout_second_build", "x", 2, ratioOfABuild}) &&
                                bench::add({"screen_1000_times", "KiB", 16, kilobytesLeftByScreens});

} // namespace
