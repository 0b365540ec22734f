#pragma once

#include "sorbel/assets/IAssetManager.h"
#include "sorbel/assets/injector/AssetMetadata.h"
#include "sorbel/display/layout/VitrelDisplayObjectBuilder.h"
#include "sorbel/display/view/ViewComponentBuilderDirector.h"

namespace sorbel {

/// Makes every new view whole: loads the packs of its assets, makes the members that come from them, and initialises
/// it. All that has happened when create() returns, unless a pack has to be loaded. A view that can't be made whole is
/// disposed of.
class ViewAssetInjector : public Described<ViewAssetInjector, Object> {
public:
    ViewAssetInjector(std::shared_ptr<IAssetManager> assetManager, std::shared_ptr<VitrelDisplayObjectBuilder> builder,
                      std::shared_ptr<ViewComponentBuilderDirector> components)
        : _assetManager(std::move(assetManager)), _builder(std::move(builder)), _components(std::move(components)) {}

    /// Throws when the view's class asks for what doesn't exist.
    void inject(View& view);

private:
    using Members = std::vector<AssetMetadata>;

    struct Needs;

    /// Loads the next pack, or makes the members when all are there.
    void proceed(View& view, const std::shared_ptr<Needs>& needs);
    void loadNextPack(View& view, const std::shared_ptr<Needs>& needs);
    void fill(View& view) const;
    Value buildMember(View& view, const AssetMetadata& member) const;
    std::shared_ptr<IDisplayElement> buildSymbol(const View& view, const AssetMetadata& member) const;
    void bindChildren(View& view, const Members& members) const;

    std::shared_ptr<IAssetManager> _assetManager;
    std::shared_ptr<VitrelDisplayObjectBuilder> _builder;
    std::shared_ptr<ViewComponentBuilderDirector> _components;
};

} // namespace sorbel
