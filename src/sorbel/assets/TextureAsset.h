#pragma once

#include "platform/display/Texture.h"
#include "sorbel/assets/Asset.h"

#include <unordered_map>

namespace sorbel {

/// An atlas: the named regions of an image in the same pack.
class TextureAsset : public Described<TextureAsset, Asset> {
public:
    using Described::Described;

    std::vector<std::string> textureNames() const;
    /// None when there is no such region. Throws when the pack lacks the image.
    std::shared_ptr<Texture> texture(const std::string& name);
    /// The region in another frame. It is made for the first call with an id, and shared by all others.
    std::shared_ptr<Texture> texture(const std::string& name, const std::string& id, Rect frame);

protected:
    std::function<void()> read(std::string bytes) override;
    void clear() override;

private:
    struct Region {
        /// In pixels of the image.
        Rect box;
        Rect frame;
        std::shared_ptr<Texture> texture;
    };

    std::shared_ptr<Texture> image() const;

    std::string _imageName;
    std::unordered_map<std::string, Region> _regions;
    std::unordered_map<std::string, std::shared_ptr<Texture>> _framed;
};

} // namespace sorbel
