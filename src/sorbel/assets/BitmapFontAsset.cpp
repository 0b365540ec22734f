/*
 * Parses the description of a font in read(), and joins it with the picture from the companion
 * asset when the font is first asked for.
 */
#include "sorbel/assets/BitmapFontAsset.h"

#include "platform/core/Log.h"
#include "platform/files/Xml.h"
#include "sorbel/assets/BitmapAsset.h"

namespace sorbel {

std::function<void()> BitmapFontAsset::read(std::string bytes) {
    // std::function must be copyable and an xml_document isn't, hence the shared pointer.
    return [this, description = std::make_shared<const pugi::xml_document>(parseXml(bytes))] {
        _description = description;
    };
}

void BitmapFontAsset::clear() {
    _description.reset();
    _font.reset();
}

const std::shared_ptr<BitmapFont>& BitmapFontAsset::bitmapFont() {
    // While _font is empty, each call with a description looks for the picture again.
    if (_font || !_description)
        return _font;
    const std::string imageName = name() + "_bitmap";
    const auto image = std::dynamic_pointer_cast<BitmapAsset>(companion(imageName));
    if (image && image->texture())
        _font = create<BitmapFont>(image->texture(), _description->document_element());
    else
        logError("BitmapFont: {} is trying to load: {} but could not find it!", name(), imageName);
    return _font;
}

} // namespace sorbel
