#pragma once

#include "brisnel/collectibles/LuckyCardView.h"
#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// Keeps the back key from the dialog while a pack is opened.
class CollectiblesLuckyPackAnimBackButtonBlockerView
    : public Described<CollectiblesLuckyPackAnimBackButtonBlockerView, View, IViewBlocksAndroidBackButton> {
public:
    CollectiblesLuckyPackAnimBackButtonBlockerView() { makeContainer(); }
};

/// The pack that is opened, the next one behind it, and the cards that are dealt.
class CollectiblesLuckyPacksDialogView : public Described<CollectiblesLuckyPacksDialogView, UIDialogView> {
public:
    static inline const EventType CLOSE = "CollectiblesLuckyPacksDialogView_CLOSE";
    static inline const EventType OPEN_ALL = "CollectiblesLuckyPacksDialogView_OPEN_ALL";
    static inline const EventType INTRO_COMPLETE = "CollectiblesLuckyPacksDialogView_INTRO_COMPLETE";
    /// The next pack has come to the front.
    static inline const EventType PACK_READY = "CollectiblesLuckyPacksDialogView_PACK_READY";

    using Pack = std::shared_ptr<LuckyPackView>;

    CollectiblesLuckyPacksDialogView() : Described(nullptr, "CollectiblesLuckyPacks") {}

    static void describe(Description<CollectiblesLuckyPacksDialogView>& dialog);

    void onPlacedInFront() override;

    /// How many wait. A single one needs no button for all.
    void setNumPacks(std::uint32_t count);
    /// The pack to open, and the one on deck. None clears its place.
    void placePacks(Pack active, Pack onDeck);

    void startIntro();
    /// From now on it is up to the player.
    void startIdle();
    /// The player can't leave or touch anything until the next startIdle().
    void block();
    void setCloseVisible(bool isVisible) { _btnClose->element()->setVisible(isVisible); }

    /// The cards of the pack, face down beneath it.
    void addCards(const std::vector<proto::CollectiblesCardConfig>& cards, const proto::CollectiblesSlotUIConfig& art);
    /// Tears the pack, and deals the first card.
    void startReveal();
    bool hasNextCard() const;
    void revealNextCard();
    /// Clears the table.
    void resetPack(Callback<void()> onComplete);
    /// The packs are others now, and move one place on.
    void rotatePacks(Pack active, Pack onDeck);

protected:
    void onInitialize() override;
    void onArrived() override { triggerEvent(INTRO_COMPLETE); }

private:
    /// A display state of the table, as fast as the player wants it.
    void play(const char* state, IDisplayElementContainer::StateCallback onComplete = {});
    void dealCards();
    void playAudio(const char* name) { triggerNodeEvent(name, "collectibles"); }

    Shared<CollectiblesUIConfigModel> _look;
    std::shared_ptr<UIButton> _btnClose;
    std::shared_ptr<UIButton> _btnOpenAll;
    std::shared_ptr<ITextDisplayElement> _txtInstructions;
    std::shared_ptr<IDisplayElementContainer> _animLuckyPack;
    std::shared_ptr<AnchorView> _anchor1;
    std::shared_ptr<AnchorView> _anchor2;
    std::shared_ptr<View> _blocker = create<CollectiblesLuckyPackAnimBackButtonBlockerView>();
    Pack _activePack;
    std::vector<std::shared_ptr<CollectiblesLuckyCardView>> _cards;
};

} // namespace brisnel
