/*
 * Loads the fonts pack, registers its bitmap fonts and resolves font ids for the player's
 * language. loadFontDirectory() leads to onPackLoaded(), which reads the table of indirections,
 * adds the fonts and then raises signalFontsLoaded. Later lookups go through indirection(), on
 * which canWrite() and setFont() are built. The language is asked for at each lookup, so a change
 * of language needs no new loading.
 */
#include "sorbel/display/FontsManager.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "platform/runtime/Loop.h"
#include "sorbel/assets/BitmapFontAsset.h"
#include "sorbel/assets/XMLAsset.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/core/XmlUtils.h"
#include "sorbel/display/element/ITextDisplayElement.h"

namespace sorbel {
namespace {

constexpr const char* fontsPack = "fonts";
constexpr const char* defaultId = "default";

// Errors are caught for each font by itself, so one broken font doesn't keep the rest of the pack
// from being added.
void addFont(BitmapFontAsset& asset) {
    try {
        if (const auto& font = asset.bitmapFont())
            BitmapFont::add(font);
    } catch (const std::exception& error) {
        logError("The font {} can't be used: {}", asset.name(), error.what());
    }
}

} // namespace

FontsManager::FontsManager(const std::shared_ptr<IAssetManager>& assetManager)
    : _fonts(create<PackHold>(assetManager, fontsPack)) {}

void FontsManager::onPackLoaded(IAssetPack* pack) {
    if (pack) {
        Loop::current().guard([&] { readIndirections(*pack); });
        for (const auto& asset : pack->assets())
            if (const auto font = std::dynamic_pointer_cast<BitmapFontAsset>(asset))
                addFont(*font);
    } else {
        logError("Resources tied to {} failed to load", fontsPack);
    }
    signalFontsLoaded.dispatch();
}

// Without the table no language is known, and indirection() finds nothing for any id.
void FontsManager::readIndirections(IAssetPack& pack) {
    const auto table = pack.asset<XMLAsset>("fontIndirections");
    if (!table)
        return;
    // When an id comes twice for one language, the later entry replaces the earlier. A missing
    // fontSize is read as 0, which setFont() takes as leaving the size alone.
    for (const pugi::xpath_node language : table->xml().select_nodes(".//fontMap"))
        for (const pugi::xpath_node entry : language.node().select_nodes(".//indirection"))
            _languages[language.node().attribute("lang").value()][entry.node().attribute("id").value()] = {
                entry.node().attribute("fontName").value(), parseUintAttribute(entry.node(), "fontSize"),
                parseNumberAttribute(entry.node(), "yOffset")};
}

// The result points into _languages and belongs to this manager, so callers shouldn't hold it
// longer than the manager lives. It is null without a localizer, without a table for its language,
// or when neither the id nor the default is listed there.
const FontsManager::Indirection* FontsManager::indirection(std::string_view id) const {
    const TextLocalizer* localizer = TextLocalizer::current();
    const Indirections* fonts = localizer ? findIn(_languages, localizer->currentLanguage()) : nullptr;
    if (!fonts)
        return nullptr;
    if (const Indirection* font = findIn(*fonts, id))
        return font;
    const Indirection* font = findIn(*fonts, defaultId);
    if (font)
        logWarn("Indirection id: {} is not found in fontIndirections.xml. Replacing with default font: {} {}", id,
                font->fontSize, font->fontName);
    return font;
}

bool FontsManager::canWrite(std::string_view text, std::string_view id) const {
    const Indirection* font = indirection(id);
    return BitmapFont::named(font ? font->fontName : "")->canWrite(text);
}

// Works on the current manager, and leaves the text as it was when there is none or the id leads
// nowhere. The yOffset is not applied here.
void FontsManager::setFont(ITextDisplayElement& text, std::string_view id) {
    const auto* font = current() ? current()->indirection(id) : nullptr;
    if (!font)
        return;
    if (font->fontSize != 0)
        text.setFontSize(font->fontSize);
    text.setFontName(font->fontName);
}

} // namespace sorbel
