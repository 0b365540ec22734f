#pragma once

#include "platform/display/BitmapFont.h"
#include "sorbel/assets/Asset.h"

#include <pugixml.hpp>

namespace sorbel {

/// Letters for text fields. Their picture is the asset "NAME_bitmap" of the same pack.
class BitmapFontAsset : public Described<BitmapFontAsset, Asset> {
public:
    using Described::Described;

    /// Made by the first call; none while the asset isn't ready. Throws when there is no picture or no use in the
    /// description.
    const std::shared_ptr<BitmapFont>& bitmapFont();

protected:
    std::function<void()> read(std::string bytes) override;
    void clear() override;

private:
    std::shared_ptr<const pugi::xml_document> _description;
    std::shared_ptr<BitmapFont> _font;
};

} // namespace sorbel
