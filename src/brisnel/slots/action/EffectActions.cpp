/*
 * Adds effects to the presentation of a win: a multiplier behind the bet, a flipbook animation, a
 * sound, and a celebration of the bet panel. Each action reads its properties in start() and
 * passes the work to the machine's view. Where a multiplier or an animation is lacking, the
 * duration becomes 0, so no empty pause is left.
 */
#include "brisnel/slots/action/EffectActions.h"

#include "brisnel/slots/machine/MachineModeView.h"
#include "brisnel/ui/EffectView.h"
#include "platform/core/Find.h"
#include "platform/core/Log.h"

namespace brisnel {

void ShowMultiplierAction::start() {
    const std::string awardId = text("awardId");
    // Stands for no multiplier, which is also the outcome when none of the wins has the award.
    std::uint64_t multiplier = 1;
    for (const WinningCombination* const win : wins())
        if (const ActualAward* const award = findIn(win->awards, awardId, &ActualAward::awardId))
            multiplier = std::max(multiplier, award->multiplier);
    // As a text of the meter, which then writes the next bet also when that is the same.
    CoinTextMeterView& bet = view().betAmt();
    // Multipliers of 2, 5 and 3 leave 5, so a bet shown as "100" becomes "100/x 5" with the
    // default prefix.
    if (multiplier == 1)
        setDuration(0);
    else if (!isStopped())
        bet.setText(bet.text() + "/" + text("prefix", "x ") + std::to_string(multiplier));
}

void PlayAnimationAction::start() {
    if (isStopped())
        return;
    const std::string animation = oneOf("animation");
    if (animation.empty()) {
        setDuration(0);
        return;
    }
    const std::string library = text("library"), name = text("name"), pack = text("pack");
    // The effect disposes of itself when it ends. The action keeps hold of it only to abort it
    // early.
    _effect = create<EffectView>(create<AssetReference>(library, name, pack),
                                 EffectView::Play{.animation = animation,
                                                  .times = timesToPlay(),
                                                  .speed = number("speed", 1),
                                                  .atEnd = EffectView::AtEnd::dispose});
    const std::string anchorName = text("anchor");
    // Stays null when no anchor is named or the named one isn't found; the effect is then added to
    // the machine's view itself.
    std::shared_ptr<View> place;
    if (!anchorName.empty()) {
        place = std::dynamic_pointer_cast<AnchorView>(view().findChildViewByDisplayElementName(anchorName));
        if (!place)
            logError("({0}, {1}, {2}): could not find anchor {3}", library, name, pack, anchorName);
    }
    (place ? *place : view()).addChildView(_effect);
}

void PlayAnimationAction::dispose() {
    // Without a stop, the effect is left to play to its end, even beyond the life of this action.
    if (isStopped() && _effect)
        _effect->abort();
    Described::dispose();
}

void PlaySoundAction::start() {
    if (!isStopped())
        view().triggerNodeEvent(text("eventName"), "reel");
}

// Doesn't ask isStopped(), unlike the sound above, so the panel celebrates even in a presentation
// that was cut short.
void TriggerBetControlsNotificationAction::start() {
    view().playBetControlsAnimation(text("animation", "win_small"));
}

} // namespace brisnel
