#pragma once

#include "sorbel/assets/PackHold.h"

namespace sorbel {

/// Holds the asset pack that has the group's name, so that its sounds can play.
class AudioGroup : public Described<AudioGroup, Object> {
public:
    AudioGroup(const std::shared_ptr<IAssetManager>& assetManager, const std::string& name)
        : _name(name), _hold(create<PackHold>(assetManager, name)) {}

    const std::string& name() const { return _name; }

    /// Answers once whether the sounds can play now, possibly before it returns.
    void load(Callback<void(AudioGroup&, bool)> answer) {
        _answer = std::move(answer);
        _hold->load(bound<&AudioGroup::onPackLoaded>(this));
    }
    /// In the middle of a load nothing is answered any more.
    void unload() { _hold->release(); }

private:
    void onPackLoaded(IAssetPack* pack) { std::exchange(_answer, {})(*this, pack != nullptr); }

    std::string _name;
    std::shared_ptr<PackHold> _hold;
    Callback<void(AudioGroup&, bool)> _answer;
};

} // namespace sorbel
