/*
 * Loads the pack of texts, registers the player's language and the fallback with the localiser,
 * and then lets the start go on. Control passes from execute to onPackLoaded, which ends either in
 * TextsFailed, with nothing registered, or in LanguageChanged followed by TextsReady.
 */
#include "sorbel/game/InitLocalizationFromAssetPackCommand.h"

#include "platform/core/Log.h"
#include "platform/runtime/Error.h"
#include "sorbel/assets/XMLAsset.h"
#include "sorbel/game/GameInitEvents.h"
#include "sorbel/game/PackTexts.h"

namespace sorbel {
namespace {

constexpr const char* textsPack = "localization";

} // namespace

void InitLocalizationFromAssetPackCommand::execute() {
    // Whoever waits ends with the application.
    injector().mapValue(sharedFrom(this));
    _texts = create<PackHold>(_assetManager, textsPack);
    _texts->load(bound<&InitLocalizationFromAssetPackCommand::onPackLoaded>(this));
}

void InitLocalizationFromAssetPackCommand::onPackLoaded(IAssetPack* pack) {
    if (!pack) {
        logError("Resource tied to the asset {} failed to load", textsPack);
        bus().tell(TextsFailed{});
        return;
    }
    const std::string& current = _localizer->currentLanguage();
    const std::string& fallback = _localizer->fallbackLanguage();
    registerLanguage(*pack, current);
    // When both are the same language, its document is registered just once.
    if (!fallback.empty() && fallback != current)
        registerLanguage(*pack, fallback);
    // Comes after both languages are registered, since their documents are read from the pack.
    _texts->release();
    // These stay. Those of other packs come and go with them.
    injector().mapValue(create<PackTexts>(_localizer, _assetManager));
    bus().tell(LanguageChanged{current});
    bus().tell(TextsReady{});
}

// A document that is absent or can't be registered is logged and goes no further, so the other
// language still gets its turn and TextsReady is still told. For the language "en", the asset's
// name is "localization-en".
void InitLocalizationFromAssetPackCommand::registerLanguage(IAssetPack& pack, const std::string& language) {
    const std::string name = std::string(textsPack) + "-" + language;
    try {
        const auto texts = pack.asset<XMLAsset>(name);
        if (!texts)
            throw Error("Could not get XML asset: " + language);
        _localizer->registerTextLanguageData(texts->xml());
        logDebug("Registering language: {} from asset: {}.", language, name);
    } catch (const std::exception& error) {
        logError("{}", error.what());
    }
}

} // namespace sorbel
