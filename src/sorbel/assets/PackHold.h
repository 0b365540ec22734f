#pragma once

#include "sorbel/assets/IAssetManager.h"

namespace sorbel {

/// One user's hold on an asset pack: loads the pack, and gives it back exactly once, whatever happens meanwhile.
class PackHold : public Described<PackHold, Object> {
public:
    /// Gets the loaded pack; none when it failed, or when there is no such pack.
    using Answer = Callback<void(IAssetPack*)>;

    PackHold(std::shared_ptr<IAssetManager> assetManager, std::string packName)
        : _assetManager(std::move(assetManager)), _packName(std::move(packName)) {}
    ~PackHold() override { release(); }

    /// Answers once, possibly before it returns.
    void load(Answer answer);
    /// Gives the pack back. In the middle of its load nothing is answered any more.
    void release();

private:
    void onLoaded();
    void onFailed();

    std::shared_ptr<IAssetManager> _assetManager;
    std::string _packName;
    std::shared_ptr<IAssetPack> _pack;
    /// None once answered.
    Answer _answer;
};

} // namespace sorbel
