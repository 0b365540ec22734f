/*
 * Shows the stars between two machines and lights newly earned ones one after the other.
 * revealProgress starts a chain after a delay: unlockStarPip moves one star in the model from
 * those to unlock to those unlocked and plays the animation, and onStarRevealed lights the star
 * and calls unlockStarPip again. The chain stops when nothing is left to unlock or the way is
 * complete; in the latter case it dispatches newSlotMachineUnlocked.
 */
#include "brisnel/lobby/StarsProgressionView.h"

#include "platform/runtime/Timer.h"

namespace brisnel {

StarsProgressionView::StarsProgressionView(std::shared_ptr<IDisplayElement> garland, std::shared_ptr<SlotModel> model)
    : Described(std::move(garland)), _model(std::move(model)),
      _starSymbol(create<AssetReference>(_model->suiteId, "_Meter_ComponentProgressIndicatorActive")) {
    const auto star = [this] {
        const std::string name = "progressionWidget" + std::to_string(_pips.size());
        return std::dynamic_pointer_cast<IDisplayElementContainer>(element()->getChildElementByName(name));
    };
    // Counts up from "progressionWidget0" and stops at the first name that is missing, so a gap in
    // the numbering would cut off the rest.
    for (auto place = star(); place; place = star())
        _pips.push_back({place, place->getChildElementByName("progressIndicatorInactive"),
                         place->getChildElementByName("progressIndicatorActive")});
    // The layout decides how many stars the model has.
    _model->totalProgress = static_cast<std::uint32_t>(_pips.size());
}

void StarsProgressionView::StarPip::setLit(bool isLit) const {
    active->setVisible(isLit);
    inactive->setVisible(!isLit);
}

void StarsProgressionView::onInitialize() {
    unlockStarsWithoutAnimation();
}

void StarsProgressionView::unlockStarsWithoutAnimation() {
    for (std::size_t index = 0; index < _pips.size(); ++index)
        _pips[index].setLit(static_cast<std::int64_t>(index) < _model->progressUnlocked);
}

void StarsProgressionView::revealProgress() {
    // While a chain runs, a second call does nothing; the chain reads progressToUnlock afresh
    // before each star and so takes in what was added.
    if (_model->progressToUnlock > 0 && !std::exchange(_isRevealing, true))
        after(1, bound<&StarsProgressionView::unlockStarPip>(this));
}

void StarsProgressionView::unlockStarPip() {
    // The delayed call or the end of an animation may come after the view is disposed.
    if (isDisposed())
        return;
    // Cleared when the chain ends, so that a later revealProgress can start a new one.
    _isRevealing = _model->progressToUnlock > 0 && !_model->isStarsProgressComplete();
    if (!_isRevealing) {
        if (_model->isStarsProgressComplete())
            newSlotMachineUnlocked.dispatch();
        return;
    }
    // Taken before the count goes up: with two stars unlocked, index 2 is the third star, the next
    // to light.
    const StarPip& pip = _pips[_model->progressUnlocked];
    --_model->progressToUnlock;
    ++_model->progressUnlocked;
    pip.active->setVisible(false);
    pip.inactive->setVisible(false);
    // One animated star serves all the places, moving to each in turn while both still pictures
    // there are hidden.
    pip.place->addChild(*_star);
    _star->setVisible(true);
    triggerNodeEvent("gamble_win", "reel");
    _star->playDisplayState("unlock", bound(this, [this, &pip] { onStarRevealed(pip); }));
}

void StarsProgressionView::onStarRevealed(const StarPip& pip) {
    _star->setVisible(false);
    pip.setLit(true);
    unlockStarPip();
}

} // namespace brisnel
