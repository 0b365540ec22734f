/*
 * Opens a popup over the machine and keeps the action going until the popup or the duration has
 * ended. start() settles manner and amount, then makes and opens the popup; fill() completes it
 * once it is initialized; dispose() hides the splat and closes it. Subclasses change only the
 * manner, the class of the popup or the sum of the award.
 */
#include "brisnel/slots/action/PopUpActions.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/slots/action/WinCyclerPopup.h"
#include "brisnel/slots/machine/MachineModeView.h"
#include "sorbel/audio/AudioEngine.h"
#include "sorbel/core/TextUtils.h"
#include "sorbel/display/view/MainViewManager.h"

#include <cmath>

namespace brisnel {

ShowWinCyclerPopUpAction::Manner ShowWinCyclerPopUpAction::manner() const {
    return {.pack = text("pack"),
            .localizableTextElements = text("localizableTextElements"),
            .authoredDuration = flag("authoredDuration"),
            .noAnimations = flag("noAnimations"),
            .animSpeed = number("animSpeed", 1)};
}

// Ignores the properties that the base class reads here. The authored duration is fixed to on, so
// the popup decides when the action is done.
ShowWinCyclerPopUpAction::Manner ShowCelebrationPopUpAction::manner() const {
    return {.pack = {}, .localizableTextElements = {}, .authoredDuration = true, .noAnimations = false, .animSpeed = 1};
}

std::shared_ptr<WinCyclerPopup> ShowWinCyclerPopUpAction::makePopup(std::shared_ptr<AssetReference> symbol) const {
    return create<WinCyclerPopup>(std::move(symbol), *queue());
}

std::shared_ptr<WinCyclerPopup> ShowFreeSpinsRetriggerAction::makePopup(std::shared_ptr<AssetReference> symbol) const {
    return create<FreeSpinsRetriggerPopup>(std::move(symbol), *queue());
}

double ShowFreeSpinsRetriggerAction::getTotalAward(std::string_view awardId) const {
    // With an override of 5, free spins count as 5 whatever was won, while other awards are still
    // summed as usual.
    if (_freeSpinsOverride && awardId == CommonIdentifiers::AWARD_FREESPINS)
        return _freeSpinsOverride;
    return Described::getTotalAward(awardId);
}

void ShowWinCyclerPopUpAction::start() {
    // Comes before the early returns, so the splat shows even when no popup opens; dispose() hides
    // it again.
    view().showSplat();
    if (isStopped())
        return;
    const Manner manner = this->manner();
    const std::string awardId = text("dynamicAwardId");
    const bool hasAmount = !awardId.empty() && !text("dynamicTextField").empty();
    // Fractions are dropped: 12.7 is shown as 12, and 0.9 counts as nothing won.
    const double amount = hasAmount ? std::trunc(getTotalAward(awardId)) : 0;
    // An amount of 0 prevents the popup only if an amount was asked for. Without an award or a
    // text field for it, the popup opens with no number.
    if (hasAmount && amount == 0) {
        setDuration(0);
        return;
    }
    _authoredDuration = manner.authoredDuration;
    _popup = makePopup(create<AssetReference>(text("library"), text("name"), manner.pack));
    _popup->bindEvent(WinCyclerPopup::CLICKED, bound<&ShowWinCyclerPopUpAction::onTapped>(this));
    // Manner and amount are captured by copy, because the callback can run after start() has
    // returned.
    _popup->callWhenInitialized(bound(this, [this, manner, amount] { fill(manner, amount); }));
    _views->dialogManager().openDialogInFront(_popup);
}

void ShowWinCyclerPopUpAction::fill(const Manner& manner, double amount) {
    // The action can be disposed of before the popup is initialized, and then there is nothing
    // left to fill.
    if (isDisposed())
        return;
    if (amount != 0)
        _popup->setAmountText(text("dynamicTextField"), amount);
    if (!manner.localizableTextElements.empty())
        for (const std::string& element : split(manner.localizableTextElements))
            _popup->setupTextView(element);
    if (!manner.noAnimations)
        _popup->animateIntro(manner.animSpeed, text("flipbook"));
}

void ShowWinCyclerPopUpAction::onTapped() {
    if (const std::string sound = text("sound"); !sound.empty())
        Shared<AudioEngine>()->stopSoundEvent("reel", sound);
    // Both have to be finished, since isDone() asks either the popup or the action's own duration,
    // depending on _authoredDuration.
    _popup->forceFinish();
    forceFinish();
}

/// A popup that couldn't be made has ended, too.
bool ShowWinCyclerPopUpAction::isDone() const {
    return _popup && _authoredDuration ? _popup->isDone() : Described::isDone();
}

void ShowWinCyclerPopUpAction::dispose() {
    if (isDisposed())
        return;
    view().hideSplat();
    Described::dispose();
    // Closed after the action itself is disposed, so a fill() that is still to come returns early.
    if (_popup && !_popup->isDisposed())
        _popup->close();
}

} // namespace brisnel
