#include "sorbel/game/assets/InitAssetManagerCommand.h"

#include "sorbel/assets/injector/ViewAssetInjector.h"
#include "sorbel/core/DataEvent.h"
#include "sorbel/display/particle/ParticleSystemBuilder.h"
#include "sorbel/display/view/PanelView.h"
#include "sorbel/display/view/TextView.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/display/widget/ClipRectView.h"
#include "sorbel/display/widget/LayoutComponents.h"
#include "sorbel/display/widget/UIGridView.h"
#include "sorbel/game/GameInitEvents.h"

namespace sorbel {
namespace {

using platform::bound;
using platform::create;

/// What the settings in layouts can ask for.
void mapComponentKeys(ViewComponentBuilderDirector& components) {
    components.mapKeyToClass<TextView>("TextAlignment");
    components.mapKeyToClass<AnchorView>("AnchorComponent");
    components.mapKeyToClass<ClipRectView>("ClipRectComponent");
    components.mapKeyToClass<UIButton>("ButtonComponent");
    components.mapKeyToClass<UITabButton>("TabButtonComponent");
    components.mapKeyToClass<UIToggleButton>("ToggleButtonComponent");
    for (const char* key : {"GridComponent", "HorizontalListComponent", "VerticalListComponent"})
        components.mapKeyToClass<UIGridView>(key);
    for (const char* key : {"AlignmentByRegistrationComponent", "AlignHorizontallyByRegistrationComponent",
                            "AlignVerticallyByRegistrationComponent"})
        components.mapKeyToComponent<AlignmentByRegistrationComponent>(key);
    for (const char* key : {"PercentageWidthAllocation", "PercentageHeightAllocation", "PercentageSizeAllocation"})
        components.mapKeyToComponent<PercentageSizeAllocationComponent>(key);
    components.mapKeyToClass<PanelView>("PanelBackingComponent");
}

} // namespace

void InitAssetManagerCommand::execute() {
    _waiting = shared_from_this();
    const auto fonts = create<FontsManager>(_assetManager);
    injector().mapValue(fonts);
    fonts->signalFontsLoaded.addOnce(bound<&InitAssetManagerCommand::onFontsLoaded>(this));
    fonts->loadFontDirectory();
}

void InitAssetManagerCommand::onFontsLoaded() {
    const auto self = std::exchange(_waiting, nullptr);
    const auto descriptions = create<DisplayDescriptionRepository>(_assetManager);
    const auto builder = create<VitrelDisplayObjectBuilder>(_assetManager, descriptions);
    builder->addKind<ParticleDisplayElementDescription>(
        std::bind_front(&ParticleSystemBuilder::build, create<ParticleSystemBuilder>(_assetManager)));
    const auto components = create<ViewComponentBuilderDirector>();
    mapComponentKeys(*components);
    const auto views = create<ViewAssetInjector>(injector(), _assetManager, builder, components);
    injector().mapValue(descriptions);
    injector().mapValue(builder);
    injector().mapValue(components);
    injector().mapValue(views);

    // Until now, each view was initialised at once.
    View::signalViewConstructed.removeAll();
    View::signalViewConstructed.add(bound<&ViewAssetInjector::inject>(views.get()));
    bus().dispatchEvent(TarnelDataEvent(GameInitEvents::ASSET_MANAGER));
}

} // namespace sorbel
