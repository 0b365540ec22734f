#pragma once

#include "sorbel/assets/Asset.h"

namespace sorbel {

/// Bytes that the game reads itself, such as a message.
class BinaryAsset : public Described<BinaryAsset, Asset> {
public:
    using Described::Described;

    /// Empty while the asset isn't ready.
    const std::string& data() const { return _data; }

protected:
    std::function<void()> read(std::string bytes) override {
        return [this, bytes = std::move(bytes)]() mutable { _data = std::move(bytes); };
    }
    void clear() override { std::string().swap(_data); }

private:
    std::string _data;
};

} // namespace sorbel
