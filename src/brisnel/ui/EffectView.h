#pragma once

#include "sorbel/assets/injector/AssetReference.h"
#include "sorbel/display/element/IAnimatedDisplayElement.h"
#include "sorbel/display/view/ContainerView.h"

namespace brisnel {

/// Plays an animation of a flipbook symbol.
class EffectView : public Described<EffectView, ContainerView> {
public:
    enum class AtEnd { stay, dispose };

    struct Play {
        std::string animation;
        int times = once;
        double speed = 1;
        AtEnd atEnd = AtEnd::stay;
    };

    EffectView(std::shared_ptr<AssetReference> symbol, Play play);

    static void describe(Description<EffectView>& effect) {
        effect.property<&EffectView::_symbol>("contentRef").asset<&EffectView::_flipbook>({.reference = "contentRef"});
    }

    void start();
    void stop();
    void pause();
    /// Has the view end with its next tick. One that isn't initialised yet shows nothing before that.
    void abort() { _isAborted = true; }

    void onTick(std::uint32_t deltaMs) override;

protected:
    void onInitialize() override;

private:
    std::shared_ptr<AssetReference> _symbol;
    Play _play;
    std::shared_ptr<IAnimatedDisplayElement> _flipbook;
    bool _isAborted = false;
};

} // namespace brisnel
