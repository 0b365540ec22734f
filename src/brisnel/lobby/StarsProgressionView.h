#pragma once

#include "brisnel/common/model/SlotModel.h"
#include "sorbel/assets/injector/AssetReference.h"
#include "sorbel/display/view/View.h"

namespace brisnel {

/// The stars on the way to a machine. Each lights up when the player is so much nearer to it.
class StarsProgressionView : public Described<StarsProgressionView, View> {
public:
    /// Takes the stars of a container, which decide how many the machine has.
    StarsProgressionView(std::shared_ptr<IDisplayElement> garland, std::shared_ptr<SlotModel> model);

    static void describe(Description<StarsProgressionView>& meter) {
        meter.property<&StarsProgressionView::_starSymbol>("starSymbol")
            .asset<&StarsProgressionView::_star>({.reference = "starSymbol"});
    }

    /// All stars are lit, the last one before the player's eyes.
    Signal<> newSlotMachineUnlocked;

    SlotModel& model() const { return *_model; }

    void unlockStarsWithoutAnimation();
    /// Lights the stars that the player hasn't seen yet, one after the other.
    void revealProgress();

protected:
    void onInitialize() override;

private:
    struct StarPip {
        std::shared_ptr<IDisplayElementContainer> place;
        std::shared_ptr<IDisplayElement> inactive;
        std::shared_ptr<IDisplayElement> active;

        void setLit(bool isLit) const;
    };

    void unlockStarPip();
    void onStarRevealed(const StarPip& pip);

    std::shared_ptr<SlotModel> _model;
    std::vector<StarPip> _pips;
    std::shared_ptr<AssetReference> _starSymbol;
    /// Plays over the one that lights up.
    std::shared_ptr<IDisplayElementContainer> _star;
    bool _isRevealing = false;
};

} // namespace brisnel
