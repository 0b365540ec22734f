#pragma once

#include "platform/display/Texture.h"
#include "sorbel/assets/Asset.h"

namespace sorbel {

class BitmapAsset : public Described<BitmapAsset, Asset> {
public:
    using Described::Described;

    /// None while the asset isn't ready, and once its texture was made.
    const std::shared_ptr<Bitmap>& bitmap() const { return _bitmap; }
    /// The picture on the GPU, in units of the device's art. Made by the first call; none while the asset isn't ready.
    const std::shared_ptr<Texture>& texture();

protected:
    std::function<void()> read(std::string bytes) override {
        return [this, bitmap = Bitmap::decode(bytes)] { _bitmap = bitmap; };
    }
    void clear() override;

private:
    std::shared_ptr<Bitmap> _bitmap;
    std::shared_ptr<Texture> _texture;
};

} // namespace sorbel
