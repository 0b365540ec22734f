/*
 * Starts the game's context in a fixed order: shared objects, view events, command mappings, and
 * then the commands. The view events must be bound before initDisplayTree() puts the view
 * manager's root into the tree, so that its arrival is heard. From then on, ADDED and REMOVED at
 * the root view keep the mediators in step with the tree. The display list comes from outside, and
 * its root must be a MainVitrelSprite.
 */
#include "sorbel/game/VitrelGameContext.h"

#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/core/ClassMap.h"
#include "sorbel/core/LocalizationService.h"
#include "sorbel/display/view/PanelView.h"
#include "sorbel/display/view/TextView.h"
#include "sorbel/display/view/ViewComponentBuilderDirector.h"
#include "sorbel/display/view/ViewEvents.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/display/widget/ClipRectView.h"
#include "sorbel/display/widget/LayoutComponents.h"
#include "sorbel/display/widget/RowView.h"
#include "sorbel/display/widget/UIGridView.h"
#include "sorbel/game/CustomStatsDisplay.h"
#include "sorbel/game/DevErrorDialogView.h"
#include "sorbel/game/FeatureSetupCommand.h"
#include "sorbel/game/GameEvents.h"
#include "sorbel/game/GameInitEvents.h"
#include "sorbel/game/InitLocalizationFromAssetPackCommand.h"
#include "sorbel/game/MainVitrelSprite.h"
#include "sorbel/game/ScreenNavigationCommands.h"
#include "sorbel/game/UncaughtErrorService.h"
#include "sorbel/game/audio/InitGameAudioCommand.h"

namespace sorbel {

namespace {

/// Parents before their children. Those that come meanwhile have an event of their own.
template <class Visit>
void visitTree(View& view, const Visit& visit) {
    visit(view);
    // Goes through a copy of the children, since a visit may add or remove some. The copied
    // pointers also keep a child alive that is taken out meanwhile.
    for (const std::shared_ptr<View>& child : std::vector(view.childViews()))
        visitTree(*child, visit);
}

// Climbs from the view through its parents, so the cost grows with the depth of the tree and not
// with its size. The root counts as below itself.
bool isBelow(const View& root, const View& view) {
    return &view == &root || (view.parentView() && isBelow(root, *view.parentView()));
}

/// What the settings in every layout can ask for. A feature adds its own words.
std::shared_ptr<ViewComponentBuilderDirector> makeLayoutWords() {
    auto words = create<ViewComponentBuilderDirector>();
    words->mapKeyToClass<TextView>("TextAlignment");
    words->mapKeyToClass<AnchorView>("AnchorComponent");
    words->mapKeyToClass<ClipRectView>("ClipRectComponent");
    words->mapKeyToClass<UIButton>("ButtonComponent");
    words->mapKeyToClass<UITabButton>("TabButtonComponent");
    words->mapKeyToClass<UIToggleButton>("ToggleButtonComponent");
    words->mapKeyToClass<RowView>("RowComponent");
    for (const char* key : {"GridComponent", "HorizontalListComponent", "VerticalListComponent"})
        words->mapKeyToClass<UIGridView>(key);
    for (const char* key : {"AlignmentByRegistrationComponent", "AlignHorizontallyByRegistrationComponent",
                            "AlignVerticallyByRegistrationComponent"})
        words->mapKeyToComponent<AlignmentByRegistrationComponent>(key);
    for (const char* key : {"PercentageWidthAllocation", "PercentageHeightAllocation", "PercentageSizeAllocation"})
        words->mapKeyToComponent<PercentageSizeAllocationComponent>(key);
    words->mapKeyToClass<PanelView>("PanelBackingComponent");
    return words;
}

} // namespace

View& VitrelGameContext::rootView() const {
    return *std::static_pointer_cast<MainVitrelSprite>(_displayList->root())->rootView();
}

// The director mapped here is the one that InitAssetManagerCommand later takes from the injector
// for its ViewAssetInjector, so words that are added to it count there.
void VitrelGameContext::mapInjections() {
    Context::mapInjections();
    injector()->mapSingleton<ClassMap>();
    injector()->mapSingleton<ViewEventRelay>();
    injector()->mapValue(makeLayoutWords());
}

void VitrelGameContext::startup() {
    injectSingletons();
    followViews();
    mapEvents();
    executeCommands();
}

void VitrelGameContext::injectSingletons() {
    commandMap()->execute<InjectLocalizationCommand>();
    injector()->mapValue(_displayList);
    injector()->mapValue(std::static_pointer_cast<MainVitrelSprite>(_displayList->root()));
}

void VitrelGameContext::mapEvents() {
    commandMap()->map<InitGameAudioCommand, InitGameAudio>();
    commandMap()->map<InitLocalizationFromAssetPackCommand, AssetManagerReady>();
    // The last link of a chain: AssetManagerReady runs the localization command, and TextsReady,
    // when it comes, is passed on as GameInitialized.
    bus()->on<TextsReady>(bound(this, [this] { bus()->tell(GameInitialized{}); }));
    if (BuildGlobalProperties::isDevelopment())
        commandMap()->map<DevShowErrorDialogCommand>();
}

// The order matters: the navigation context needs the MainViewManager that initDisplayTree() maps,
// and showStats() needs the navigation context that the command maps. The error service is made
// before the navigation, so that it already listens when that is set up.
void VitrelGameContext::executeCommands() {
    initDisplayTree();
    injector()->mapValue(injector()->make<UncaughtErrorService>());
    commandMap()->execute<InitScreenNavigationContextCommand>();
    if (BuildGlobalProperties::isDevelopment())
        showStats();
}

void VitrelGameContext::showStats() {
    const auto stats = create<CustomStatsDisplay>();
    stats->setName("stats");
    _displayList->stage()->addChild(stats);
    injector()->get<ScreenNavigationContext>()->signalScreenEntered.add(
        bound<&CustomStatsDisplay::setLoadingTime>(stats.get()));
}

void VitrelGameContext::initDisplayTree() {
    const auto manager = create<MainViewManager>();
    // Mapped before its root view is added, so that a mediator made on that view's arrival can
    // have the manager injected.
    injector()->mapValue(manager);
    rootView().addChildView(manager->rootView());
}

void VitrelGameContext::followViews() {
    rootView().hearTriggers();
    rootView().bindEvent(ViewEvents::ADDED, bound<&VitrelGameContext::onViewAdded>(this));
    rootView().bindEvent(ViewEvents::REMOVED, bound<&VitrelGameContext::onViewRemoved>(this));
    View::signalViewDisposed.add(bound<&MediatorMap::removeMediatorOf>(mediatorMap().get()));
    _displayList->stage()->addEventListener(FrameEvent::enterFrame,
                                            bound<&MediatorMap::removeMarked>(mediatorMap().get()));
}

void VitrelGameContext::onViewAdded(IDataEvent& event) {
    const auto added = event.get<View>("targetView");
    if (!added)
        return;
    // There are two passes: the mediators are registered first, and only then do the views hear
    // triggers. isBelow() is asked anew for each view, because an earlier mediator can have
    // removed a whole branch.
    visitTree(*added, [this](View& view) {
        // The mediator of another may have taken it out again.
        if (isBelow(rootView(), view))
            mediatorMap()->registerView(view);
    });
    visitTree(*added, [](View& view) { view.hearTriggers(); });
}

// There is no isBelow() test here, since the view is leaving the tree: it is unregistered together
// with the views that are still under it.
void VitrelGameContext::onViewRemoved(IDataEvent& event) {
    if (const auto removed = event.get<View>("targetView"))
        visitTree(*removed, [this](View& view) { mediatorMap()->unregisterView(view); });
}

} // namespace sorbel
