/*
 * Turns layout symbols given as text, and pictures given only as sizes, into a pack that a builder
 * can read. A test writes its packs first, then calls startBuilder, and loads the packs it needs
 * after that.
 */
#pragma once

#include "sorbel/assets/AssetFixture.h"
#include "sorbel/display/layout/VitrelDisplayObjectBuilder.h"

namespace sorbel {

/// Builds from packs that a test writes.
class LayoutFixture : public AssetFixture {
protected:
    /// A pack with a layout library of its name, and an atlas of pictures of these sizes.
    void writeLayout(const std::string& name, const std::string& symbols,
                     const std::vector<std::pair<std::string, platform::Point>>& pictures = {}) {
        std::string regions;
        int right = 0;
        int height = 1;
        for (const auto& [picture, size] : pictures) {
            regions += fmt::format("<SubTexture name='{}' x='{}' y='0' width='{}' height='{}'/>", picture, right,
                                   size.x, size.y);
            // The pictures stand side by side in one row, so each begins where the one before it
            // ended: 100x60 and 10x10 go to x 0 and 100, in a file of 111 by 60.
            right += static_cast<int>(size.x);
            height = std::max(height, static_cast<int>(size.y));
        }
        // The spare column, like the height that starts at 1, keeps the picture from being empty
        // when no sizes are given.
        writePack("application/" + name + "-all.pak",
                  {{name + ".xml", "<library name='" + name + "'>" + symbols + "</library>"},
                   {"atlas.xatlas", "<TextureAtlas imagePath='pictures.png'>" + regions + "</TextureAtlas>"},
                   {"pictures.png", png(right + 1, height)}});
    }
    void startBuilder() {
        start({"hdpi", 1});
        descriptions = platform::create<DisplayDescriptionRepository>(manager);
        builder = platform::create<VitrelDisplayObjectBuilder>(manager, descriptions);
    }

    std::shared_ptr<DisplayDescriptionRepository> descriptions;
    std::shared_ptr<VitrelDisplayObjectBuilder> builder;
};

} // namespace sorbel
