#pragma once

#include "platform/sound/Sound.h"
#include "sorbel/assets/Asset.h"

namespace sorbel {

class SoundAsset : public Described<SoundAsset, Asset> {
public:
    using Described::Described;

    /// None while the asset isn't ready. What plays already plays on after its release.
    const std::shared_ptr<const Sound>& sound() const { return _sound; }

protected:
    std::function<void()> read(std::string bytes) override {
        return [this, sound = Sound::decode(std::as_bytes(std::span(bytes)))] { _sound = sound; };
    }
    void clear() override { _sound.reset(); }

private:
    std::shared_ptr<const Sound> _sound;
};

} // namespace sorbel
