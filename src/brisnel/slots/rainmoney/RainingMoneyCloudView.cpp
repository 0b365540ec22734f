/*
 * Shows one cloud of the row through display states, from its entrance over the click to the rain
 * of its award. Plays with an end run through begin() and complete(), which hold a single
 * callback, so a new play drops the callback of the one before. setContent() has to come before
 * playAnimation(), which reads the stored award and whether the cloud was picked, and finds the
 * matching states and sounds in the table of outcomes. Where an animation can't be played, the end
 * is told at once, so that whoever waits for several clouds isn't left waiting.
 */
#include "brisnel/slots/rainmoney/RainingMoneyCloudView.h"

#include "brisnel/common/CoinNumberConverterFormatter.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "platform/core/Find.h"

#include <array>

using namespace brisnel::CommonIdentifiers;

namespace brisnel {

/// How an award shows on a cloud: by a display state of the cloud, and one of the same name on a child.
struct RainingMoneyCloudView::Outcome {
    struct Look {
        const char* state;
        const char* effects;
    };

    std::string_view award;
    Look picked;
    Look missed;
    // An award with one sound leaves the second place null, which playAnimation() skips.
    std::array<const char*, 2> sounds;
};

// No award at all is looked up as a whammy, while an award with a name that isn't listed falls
// back to the last entry, so the order of the table matters.
const RainingMoneyCloudView::Outcome& RainingMoneyCloudView::outcome() const {
    /// The last one is for everything else.
    static constexpr std::array outcomes{
        Outcome{AWARD_WHAMMY, {"whammy", "whammyEffects"}, {"whammy_miss", "whammyMissEffects"}, {"whammy"}},
        Outcome{AWARD_COINS,
                {"coins_win", "coinsWinEffects"},
                {"coins_miss", "coinsMissEffects"},
                {"coins_rain", "coins_drop"}},
        Outcome{AWARD_DIAMONDS,
                {"diamonds_win", "diamondsWinEffects"},
                {"diamonds_miss", "diamondsMissEffects"},
                {"diamonds_drop"}},
        Outcome{AWARD_COLLECTIBLE,
                {"collectible_win", "collectibleWinEffects"},
                {"collectible_miss", "collectibleMissEffects"},
                {"luckypack_drop"}}};
    const Outcome* const outcome = findIn(outcomes, _award ? _award->name : AWARD_WHAMMY, &Outcome::award);
    return outcome ? *outcome : outcomes.back();
}

void RainingMoneyCloudView::onInitialize() {
    _hand->setVisible(false);
    _button->setEnabled(false);
    bindEvent(CLOUD_CLICKED, bound<&RainingMoneyCloudView::onClicked>(this));
}

/// It can hardly wait for the mascot.
void RainingMoneyCloudView::onClicked() {
    elementAsContainer()->playDisplayState(
        "button_release", bound(this, [this] { elementAsContainer()->playDisplayState("shake", {}, endless); }));
    // Disabled on the first click, so that the same cloud can't send a second pick while it
    // shakes.
    _button->setEnabled(false);
}

void RainingMoneyCloudView::enableButton(std::size_t pick) {
    _button->setClickEvent(CLOUD_CLICKED, record({{"pick", pick}}));
    _button->setEnabled(true);
}

void RainingMoneyCloudView::begin(Callback<void()> onComplete) {
    _isAnimating = true;
    _onComplete = std::move(onComplete);
}

// The flag and the callback are cleared before the call, since the callback may start the next
// play on this cloud, and clearing afterwards would wipe out what that has just set.
void RainingMoneyCloudView::complete() {
    _isAnimating = false;
    std::exchange(_onComplete, nullptr)();
}

void RainingMoneyCloudView::playIntro(Callback<void()> onComplete) {
    begin(std::move(onComplete));
    _label->setText("");
    _labelMiss->setText("");
    _isIdle = true;
    if (!elementAsContainer()->playDisplayState("intro", bound<&RainingMoneyCloudView::complete>(this)))
        complete();
}

void RainingMoneyCloudView::playIdle() {
    _isIdle = true;
    elementAsContainer()->playDisplayState("button_idle", {}, endless);
}

// The end that counts is that of the hand's spin, not that of the cloud's own "button" state.
// Without a hand it is over at once.
void RainingMoneyCloudView::playButtonIntro(Hand hand) {
    begin(nullptr);
    _isIdle = false;
    elementAsContainer()->playDisplayState("button");
    _hand->setVisible(hand == Hand::shown);
    if (hand == Hand::hidden || !_hand->playDisplayState("spin", bound<&RainingMoneyCloudView::complete>(this)))
        complete();
}

void RainingMoneyCloudView::setContent(std::optional<PickerAward> award, bool isPicked) {
    _hand->stopCurrentDisplayState();
    _hand->setVisible(false);
    _button->setEnabled(false);
    _award = std::move(award);
    _isPicked = isPicked;
}

// The cloud and its effects child play a state of the same name, but only the child's end
// completes the play. Picked coins, for example, play "coins_win" on the cloud and on
// "coinsWinEffects", with the sounds "coins_rain" and "coins_drop", while missed coins play
// "coins_miss" without a sound.
void RainingMoneyCloudView::playAnimation(Callback<void()> onComplete) {
    begin(std::move(onComplete));
    _isIdle = false;
    _button->hide();
    showAmount((_isPicked ? _label : _labelMiss)->textElement());
    const Outcome& outcome = this->outcome();
    const Outcome::Look& look = _isPicked ? outcome.picked : outcome.missed;
    if (_isPicked)
        for (const char* sound : outcome.sounds)
            if (sound)
                triggerNodeEvent(sound, "raining_money_bonus");
    elementAsContainer()->playDisplayState(look.state);
    // The cast gives null if the child is absent or is no container, and then the play completes
    // at once.
    _effects = std::dynamic_pointer_cast<IDisplayElementContainer>(element()->getChildElementByName(look.effects));
    if (!_effects || !_effects->playDisplayState(look.state, bound<&RainingMoneyCloudView::complete>(this)))
        complete();
}

// Only the whammy's text is a key to be localized, so localization is switched off for amounts. A
// collectible sets no text, which leaves the label as playIntro() emptied it.
void RainingMoneyCloudView::showAmount(ITextDisplayElement& text) const {
    text.setTextLocalizationEnabled(!_award);
    if (!_award)
        text.setText("rainingMoney_whammyAwardText");
    else if (_award->name == AWARD_COINS)
        text.setText(CoinNumberConverterFormatter().format(_award->count));
    else if (_award->name != AWARD_COLLECTIBLE)
        text.setTextWithInt(static_cast<std::int64_t>(_award->count));
}

// The effects get their time from here, and they go on getting it until another play replaces
// them.
void RainingMoneyCloudView::onTick(std::uint32_t deltaMs) {
    Described::onTick(deltaMs);
    if (_effects)
        _effects->onTick(deltaMs);
}

} // namespace brisnel
