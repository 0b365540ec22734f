#pragma once

#include "platform/display/Texture.h"
#include "sorbel/assets/Asset.h"

namespace sorbel {

/// A picture. It is ready when the GPU has it, and then no longer in memory.
class BitmapAsset : public Described<BitmapAsset, Asset> {
public:
    using Described::Described;

    /// In units of the device's art. None while the asset isn't ready.
    const std::shared_ptr<Texture>& texture() const { return _texture; }

protected:
    std::function<void()> read(std::string bytes) override {
        return [this, bitmap = Bitmap::decode(bytes)] { _bitmap = bitmap; };
    }
    void prepare(const ResourceLoader::Bytes& bytes, const std::function<void()>& onPrepared) override;
    void clear() override;

private:
    /// On its way to the texture.
    std::shared_ptr<const Bitmap> _bitmap;
    std::shared_ptr<Texture> _texture;
};

} // namespace sorbel
