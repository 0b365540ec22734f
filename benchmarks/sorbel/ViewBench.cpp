#include "Measure.h"
#include "sorbel/Shell.h"
#include "sorbel/display/element/DisplayObjectDisposer.h"
#include "sorbel/display/view/MainViewManager.h"

#include <malloc.h>

using namespace platform;
using namespace sorbel;

namespace {

/// The least that a tick can do is to ask every view and its element, wherever they lie in memory. To get them from
/// there takes longer than all else.
double ratioOfATick() {
    constexpr int parents = 50;
    constexpr int children = 99;
    const bench::Shell shell;
    const auto root = create<ContainerView>();
    std::vector<View*> views;
    const auto addTo = [&](View& parent) {
        const auto view = create<ContainerView>();
        parent.addChildView(view);
        views.push_back(view.get());
        return view;
    };
    for (int parent = 0; parent < parents; ++parent) {
        const auto view = addTo(*root);
        for (int child = 0; child < children; ++child)
            addTo(*view);
    }

    constexpr int ticks = 20;
    const auto tickTree = [&] {
        for (int tick = 0; tick < ticks; ++tick)
            root->onTick(16);
    };
    const auto callEach = [&] {
        for (int tick = 0; tick < ticks; ++tick)
            for (View* view : views)
                bench::DoNotOptimize(view->isTickable() && view->element()->isTickable());
    };
    return bench::ratio(tickTree, callEach);
}

/// The memory that remains of many dialogs when they have closed.
double kilobytesLeftByDialogs() {
    bench::Shell shell;
    View& root = shell.game->context()->rootView();
    UIDialogViewManager& dialogs = shell.game->context()->injector()->get<MainViewManager>()->dialogManager();
    const auto openAndClose = [&](int times) {
        for (int time = 0; time < times; ++time) {
            const auto dialog = create<UIDialogView>();
            for (int child = 0; child < 100; ++child)
                dialog->addChildView(create<ContainerView>());
            dialogs.openDialogInFront(dialog);
            root.onTick(16);
            dialog->close();
            // It takes a moment to leave.
            shell.loop.advance(300);
            DisplayObjectDisposer::startDisposer();
        }
        return static_cast<double>(mallinfo2().uordblks) / 1024;
    };
    // Buffers that are kept for reuse have grown by then: nothing is added even by 20,000 more.
    const double before = openAndClose(bench::runs(1000));
    return openAndClose(bench::runs(1000)) - before;
}

const bool isDialogRegistered = bench::add({"dialog_1000_times", "KiB", 1, kilobytesLeftByDialogs});
const bool isTickRegistered = bench::add({"view_tick_5000", "x", 2, ratioOfATick});

} // namespace
