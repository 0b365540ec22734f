#include "sorbel/display/FontsManager.h"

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
    : _fonts(create<PackHold>(assetManager, fontsPack)) {
    _current = this;
}

FontsManager::~FontsManager() {
    if (_current == this)
        _current = nullptr;
}

void FontsManager::loadFontDirectory() {
    _fonts->load(bound<&FontsManager::onPackLoaded>(this));
}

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

void FontsManager::readIndirections(IAssetPack& pack) {
    const auto table = pack.asset<XMLAsset>("fontIndirections");
    if (!table)
        return;
    for (const pugi::xpath_node language : table->xml().select_nodes(".//fontMap"))
        for (const pugi::xpath_node entry : language.node().select_nodes(".//indirection"))
            _languages[language.node().attribute("lang").value()][entry.node().attribute("id").value()] = {
                entry.node().attribute("fontName").value(), parseUintAttribute(entry.node(), "fontSize"),
                parseNumberAttribute(entry.node(), "yOffset")};
}

const FontsManager::Indirection* FontsManager::indirection(std::string_view id) const {
    const TextLocalizer* localizer = TextLocalizer::current();
    const auto language = localizer ? _languages.find(localizer->currentLanguage()) : _languages.end();
    if (language == _languages.end())
        return nullptr;
    const Indirections& fonts = language->second;
    if (const auto font = fonts.find(id); font != fonts.end())
        return &font->second;
    const auto font = fonts.find(defaultId);
    if (font == fonts.end())
        return nullptr;
    logWarn("Indirection id: {} is not found in fontIndirections.xml. Replacing with default font: {} {}", id,
            font->second.fontSize, font->second.fontName);
    return &font->second;
}

void FontsManager::setFont(ITextDisplayElement& text, std::string_view id) {
    const auto* font = _current ? _current->indirection(id) : nullptr;
    if (!font)
        return;
    if (font->fontSize != 0)
        text.setFontSize(font->fontSize);
    text.setFontName(font->fontName);
}

} // namespace sorbel
