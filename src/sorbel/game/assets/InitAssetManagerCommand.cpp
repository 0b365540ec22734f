/*
 * Works in two stages: execute() starts to load the fonts, and onFontsLoaded() builds what draws
 * on the asset manager and shares it. The command maps itself as a value, so that it stays alive
 * between the two.
 */
#include "sorbel/game/assets/InitAssetManagerCommand.h"

#include "sorbel/assets/injector/ViewAssetInjector.h"
#include "sorbel/display/particle/ParticleSystemBuilder.h"
#include "sorbel/game/GameInitEvents.h"

namespace sorbel {

void InitAssetManagerCommand::execute() {
    // Whoever waits ends with the application.
    injector().mapValue(sharedFrom(this));
    const auto fonts = create<FontsManager>(_assetManager);
    injector().mapValue(fonts);
    // Added before the loading starts, so that an answer that comes at once is heard.
    fonts->signalFontsLoaded.addOnce(bound<&InitAssetManagerCommand::onFontsLoaded>(this));
    fonts->loadFontDirectory();
}

void InitAssetManagerCommand::onFontsLoaded() {
    const auto descriptions = create<DisplayDescriptionRepository>(_assetManager);
    const auto builder = create<VitrelDisplayObjectBuilder>(_assetManager, descriptions);
    builder->addKind<ParticleDisplayElementDescription>(
        std::bind_front(&ParticleSystemBuilder::build, create<ParticleSystemBuilder>(_assetManager)));
    const auto components = injector().get<ViewComponentBuilderDirector>();
    const auto views = create<ViewAssetInjector>(_assetManager, builder, components);
    injector().mapValue(descriptions);
    injector().mapValue(builder);
    injector().mapValue(views);

    // Until now, each view was initialised at once.
    View::signalViewConstructed.removeAll();
    View::signalViewConstructed.add(bound<&ViewAssetInjector::inject>(views.get()));
    // Told last, as its listeners may ask for what has just been mapped.
    bus().tell(AssetManagerReady{});
}

} // namespace sorbel
