/*
 * Turns decoded pixels into a texture on the GPU, and hands it to the disposer when the asset is
 * cleared.
 */
#include "sorbel/assets/BitmapAsset.h"

#include "platform/display/TextureTransfer.h"
#include "sorbel/assets/AssetManager.h"
#include "sorbel/assets/TextureDisposer.h"

namespace sorbel {

void BitmapAsset::prepare(const ResourceLoader::Bytes& bytes, const std::function<void()>& onPrepared) {
    // The exchange empties _bitmap, so the asset no longer holds the pixels itself.
    const auto root = create<TextureRoot>(std::exchange(_bitmap, nullptr), [bytes] { return Bitmap::decode(bytes()); });
    _texture = create<Texture>(root, AssetManager::currentDeviceCategory().scaleFactor);
    TextureTransfer::send(root, onPrepared);
}

void BitmapAsset::clear() {
    if (_texture)
        TextureDisposer::addTexture(std::exchange(_texture, nullptr));
}

} // namespace sorbel
