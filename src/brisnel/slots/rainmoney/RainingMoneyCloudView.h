#pragma once

#include "brisnel/common/picker/PickerModel.h"
#include "sorbel/display/view/TextView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// A cloud that the player can pick. Then all clouds rain what they have: those that weren't picked only a little of
/// it.
class RainingMoneyCloudView : public Described<RainingMoneyCloudView, View> {
public:
    /// The data has the cloud's place in the row as `pick`.
    static inline const EventType CLOUD_CLICKED = "RainingMoneyCloudClick";

    enum class Hand { hidden, shown };

    using Described::Described;

    static void describe(Description<RainingMoneyCloudView>& cloud) {
        using Self = RainingMoneyCloudView;
        cloud.assets<&Self::_button, &Self::_label, &Self::_labelMiss>().asset<&Self::_hand>(
            {.name = "animPointerHand"});
    }

    void enableButton(std::size_t pick);

    // What it plays. Each takes the place of what it has played before, whose end nobody hears of then.
    /// Comes in, or closes again, and has nothing in it yet.
    void playIntro(Callback<void()> onComplete);
    void playIdle();
    /// Shows that it can be picked, with a hand that points at it or without.
    void playButtonIntro(Hand hand);
    /// Rains what it has.
    void playAnimation(Callback<void()> onComplete);

    /// What it has, which is nothing for none, and whether it is the one that was picked. From now on it can't be.
    void setContent(std::optional<PickerAward> award, bool isPicked);

    /// Whether it is closed and can be picked, or is about to be.
    bool isIdle() const { return _isIdle; }
    /// Whether somebody waits for the end of what it plays.
    bool isAnimating() const { return _isAnimating; }

    void onTick(std::uint32_t deltaMs) override;

protected:
    void onInitialize() override;

private:
    struct Outcome;
    const Outcome& outcome() const;

    void onClicked();
    void begin(Callback<void()> onComplete);
    void complete();
    void showAmount(ITextDisplayElement& text) const;

    std::shared_ptr<UIButton> _button;
    std::shared_ptr<TextView> _label;
    std::shared_ptr<TextView> _labelMiss;
    std::shared_ptr<IDisplayElementContainer> _hand;
    /// What falls out of it.
    std::shared_ptr<IDisplayElementContainer> _effects;

    std::optional<PickerAward> _award;
    bool _isPicked = false;
    bool _isIdle = false;
    bool _isAnimating = false;
    Callback<void()> _onComplete;
};

} // namespace brisnel
