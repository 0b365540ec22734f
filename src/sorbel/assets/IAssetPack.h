#pragma once

#include "platform/core/Signal.h"
#include "sorbel/assets/IAsset.h"
#include "sorbel/core/RetainableObject.h"

#include <string_view>
#include <vector>

namespace sorbel {

/// Assets that are loaded and unloaded together. A pack stays loaded for as long as anyone holds it.
class IAssetPack : public IRetainable {
public:
    using LoadingSignal = platform::Signal<IAssetPack&>;

    virtual const std::string& name() const = 0;
    virtual std::shared_ptr<IAsset> asset(std::string_view name) = 0;
    virtual const std::vector<std::shared_ptr<IAsset>>& assets() const = 0;

    virtual LoadingSignal& loadingSuccessSignal() = 0;
    virtual LoadingSignal& loadingFailureSignal() = 0;

    /// The asset of that name and kind; none when the pack has no such asset.
    template <class T>
    std::shared_ptr<T> asset(std::string_view name) {
        return std::dynamic_pointer_cast<T>(asset(name));
    }
};

} // namespace sorbel
