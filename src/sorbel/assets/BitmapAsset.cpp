#include "sorbel/assets/BitmapAsset.h"

#include "sorbel/assets/AssetManager.h"
#include "sorbel/assets/TextureDisposer.h"

namespace sorbel {

const std::shared_ptr<Texture>& BitmapAsset::texture() {
    if (const auto bitmap = std::exchange(_bitmap, nullptr))
        _texture = create<Texture>(bitmap, AssetManager::currentDeviceCategory().scaleFactor);
    return _texture;
}

void BitmapAsset::clear() {
    _bitmap.reset();
    if (_texture)
        TextureDisposer::addTexture(std::exchange(_texture, nullptr));
}

} // namespace sorbel
