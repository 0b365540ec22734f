/*
 * Follows the asset manager's signals: a pack that has loaded gives its texts to the localiser,
 * and one about to unload has them taken out again. Both ways find the documents through textsOf,
 * by the pack's name and a language, as in "shop-en".
 */
#include "sorbel/game/PackTexts.h"

#include "sorbel/assets/XMLAsset.h"

#include <set>

namespace sorbel {
namespace {

/// The documents of the pack in the languages that the player may read.
std::vector<pugi::xml_node> textsOf(IAssetPack& pack, const TextLocalizer& localizer) {
    std::vector<pugi::xml_node> documents;
    // The set merges equal languages, so a document isn't listed twice when the current language
    // is also the fallback.
    for (const std::string& language : std::set{localizer.currentLanguage(), localizer.fallbackLanguage()})
        if (const auto texts = pack.asset<XMLAsset>(pack.name() + "-" + language))
            documents.push_back(texts->xml());
    return documents;
}

} // namespace

PackTexts::PackTexts(std::shared_ptr<TextLocalizer> localizer, const std::shared_ptr<IAssetManager>& assetManager)
    : _localizer(std::move(localizer)) {
    assetManager->packLoaded.add(bound<&PackTexts::add>(this));
    assetManager->packUnloading.add(bound<&PackTexts::remove>(this));
}

void PackTexts::add(IAssetPack& pack) {
    _packs.insert(&pack);
    for (const pugi::xml_node texts : textsOf(pack, *_localizer))
        _localizer->registerTextLanguageData(texts);
}

void PackTexts::remove(IAssetPack& pack) {
    // Nothing is erased for a pack that add never saw, such as one loaded before this object
    // listened.
    if (_packs.erase(&pack) == 0)
        return;
    for (const pugi::xml_node texts : textsOf(pack, *_localizer))
        _localizer->forgetTextLanguageData(texts);
}

} // namespace sorbel
