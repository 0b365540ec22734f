#pragma once

#include "platform/tween/Playable.h"
#include "sorbel/display/element/IAnimatedDisplayElement.h"
#include "sorbel/display/view/MadeOfSymbol.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/display/widget/UIButton.h"
#include "sorbel/display/widget/UIGridView.h"

namespace brisnel {

/// Plays all flipbooks in an element together.
class ATWPickableAnimation : public Described<ATWPickableAnimation, Object, ITickHandler> {
public:
    explicit ATWPickableAnimation(std::shared_ptr<IDisplayElement> element);

    /// Plays an animation in those that have it, and calls back when all have ended.
    void play(std::string_view animation, int times = once, Callback<void()> onComplete = {});
    /// What isn't visible stands still.
    void onTick(std::uint32_t deltaMs) override;

private:
    void onClipComplete();

    std::shared_ptr<IDisplayElement> _element;
    std::vector<std::shared_ptr<IAnimatedDisplayElement>> _clips;
    Callback<void()> _onComplete;
};

/// What lies behind an item, and comes out when that is opened.
class ATWRevealedItemContainerView : public Described<ATWRevealedItemContainerView, MadeOfSymbol<View>> {
public:
    explicit ATWRevealedItemContainerView(const std::string& pack)
        : Described(pack, "AwardItemAnims", "ATWRevealedItemContainerView") {}

    static void describe(Description<ATWRevealedItemContainerView>& container) {
        using Self = ATWRevealedItemContainerView;
        container.assets<&Self::_tweenable>()
            .asset<&Self::_award>({.name = "anchorAwardItem"})
            .assets<&Self::_anchorAwardItemExpose, &Self::_anchorAwardItemStrike>();
    }

    /// The looks of what is there now; any of them can be none.
    void setContent(std::shared_ptr<View> award, std::shared_ptr<View> exposed, std::shared_ptr<View> strike);

    /// Shows the award, and then how good it is: "positive", "negative", "match" or "lose".
    void select(const char* followUp = nullptr);
    void play(const char* state) { _tweenable->playDisplayState(_lastState = state); }
    /// Takes back what was shown.
    void reset();

protected:
    void onInitialize() override { _tweenable->playDisplayState("reset"); }

private:
    std::shared_ptr<IDisplayElementContainer> _tweenable;
    std::shared_ptr<AnchorView> _award;
    std::shared_ptr<AnchorView> _anchorAwardItemExpose;
    std::shared_ptr<AnchorView> _anchorAwardItemStrike;
    std::string_view _lastState;
};

/// An item that can be picked. It tells when it was touched, and shows what its screen says.
class ATWPickableView : public Described<ATWPickableView, MadeOfSymbol<View>> {
public:
    /// The data has the item's place as `index`.
    static inline const EventType PICKABLE_CLICKED = "ATWPickerViewEvents_PickableClicked";

    /// After so many seconds it hops, unless something has happened to it by then.
    ATWPickableView(const std::string& pack, int index, double introDelay);

    static void describe(Description<ATWPickableView>& item) {
        using Self = ATWPickableView;
        item.assets<&Self::_tweenable>()
            .asset<&Self::_idleButton>({.name = "button_idle"})
            .asset<&Self::_anticipationButton>({.name = "button_anticipation"})
            .asset<&Self::_revealClip>({.name = "button_select"});
    }

    ATWRevealedItemContainerView& pickableItemView() const { return *_content; }

    // Each opens the item, if it is still closed, and shows what was in it.
    void playPositive() { open("positive"); }
    void playNegative() { open("negative"); }
    void playSelect() { open(); }
    void playLose();
    /// The pick that makes a match opens its item. Those that it matches are open.
    enum class Closed { leave, open };
    void playMatch(Closed closed = Closed::leave);
    /// Shows what the player has missed. Does nothing to an open item.
    void performReveal();

    /// It can't wait to be picked, unless it was.
    void playButtonAnticipation();
    /// Closes the item for another game.
    void reset();
    /// Goes to the others and comes back, and can then be picked.
    void shuffle();
    void disableButton() { setEnabled(false); }

protected:
    void onInitialize() override;

private:
    void setUp(UIButton& button) const;
    void setEnabled(bool isEnabled);
    /// Has the item as a whole do something.
    void play(std::string_view state, Callback<void()> onComplete = {}, int times = once);
    void playIdle();
    void open(const char* followUp = nullptr);
    void playRevealClip();

    int _index;
    double _introDelay;
    std::shared_ptr<Playable> _intro;
    bool _isRevealed = false;
    std::shared_ptr<ATWRevealedItemContainerView> _content;
    std::shared_ptr<IDisplayElementContainer> _tweenable;
    std::shared_ptr<UIButton> _idleButton;
    std::shared_ptr<UIButton> _anticipationButton;
    std::shared_ptr<IDisplayElement> _revealClip;
    std::shared_ptr<ATWPickableAnimation> _idleAnimation;
    std::shared_ptr<ATWPickableAnimation> _anticipationAnimation;
    std::shared_ptr<ATWPickableAnimation> _revealAnimation;
};

/// The items in rows.
class ATWPickableGridView : public Described<ATWPickableGridView, MadeOfSymbol<View>> {
public:
    ATWPickableGridView(const std::string& pack, const std::string& symbol)
        : Described(pack, symbol, "ATWPickableGridView") {}

    static void describe(Description<ATWPickableGridView>& grid) { grid.assets<&ATWPickableGridView::_layout>(); }

    void addPickableViewEntry(std::shared_ptr<ATWPickableView> item);
    /// In the order in which they were added.
    const std::vector<std::shared_ptr<ATWPickableView>>& pickableViews() const { return _items; }

private:
    std::shared_ptr<UIGridView> _layout;
    std::vector<std::shared_ptr<ATWPickableView>> _items;
};

} // namespace brisnel
