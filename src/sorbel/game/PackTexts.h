#pragma once

#include "sorbel/assets/IAssetManager.h"
#include "sorbel/core/TextLocalizer.h"

#include <set>

namespace sorbel {

/// Has the localiser know the texts that a pack brings, for as long as it is loaded.
class PackTexts : public Described<PackTexts, Object> {
public:
    PackTexts(std::shared_ptr<TextLocalizer> localizer, const std::shared_ptr<IAssetManager>& assetManager);

private:
    void add(IAssetPack& pack);
    void remove(IAssetPack& pack);

    std::shared_ptr<TextLocalizer> _localizer;
    /// Those whose texts were added here. What others registered for good isn't touched.
    std::set<const IAssetPack*> _packs;
};

} // namespace sorbel
