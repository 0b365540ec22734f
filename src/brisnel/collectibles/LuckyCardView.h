#pragma once

#include "brisnel/collectibles/CollectiblesUIConfigModel.h"
#include "platform/context/Injector.h"
#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/display/view/MadeOfSymbol.h"
#include "sorbel/display/widget/AnchorView.h"

namespace brisnel {

/// A lucky pack that can be tapped, once it is enabled.
class LuckyPackView : public Described<LuckyPackView, MadeOfSymbol<View>, IClickHandler> {
public:
    static inline const EventType CLICKED = "LuckyPackView_CLICKED";

    explicit LuckyPackView(const proto::CollectiblesSlotUIConfig& art)
        : Described(*art.assetPack, *art.foilAsset, *art.foilAsset) {
        setInteractive();
    }

    void enableButton();
    void disableButton();
    /// Its foil tears, as the layout shows it.
    void tear(double playbackSpeed) { elementAsContainer()->playDisplayState("tear", {}, 1, playbackSpeed); }

    void onClick() override { triggerEvent(CLICKED); }
};

/// What a card gives, as its front shows it.
class LuckyCardFrontView : public Described<LuckyCardFrontView, View> {
public:
    explicit LuckyCardFrontView(const proto::CollectiblesCardConfig& card);

    static void describe(Description<LuckyCardFrontView>& front) {
        front.property<&LuckyCardFrontView::_symbol>("symbol")
            .asset("element", {.reference = "symbol"})
            .asset<&LuckyCardFrontView::_description>({.name = "txtDescription"})
            .asset<&LuckyCardFrontView::_picture>({.name = "anchor"});
    }

    /// Its light and its sound say how precious the card is.
    void shine();

protected:
    void onInitialize() override;

private:
    struct Content {
        std::string pack;
        std::string picture;
        std::string description;
    };
    static Content contentOf(const proto::Award& award);

    Content _content;
    std::string _front;
    std::shared_ptr<AssetReference> _symbol;
    std::shared_ptr<ITextDisplayElement> _description;
    std::shared_ptr<AnchorView> _picture;
};

/// A card of an opened pack. It lies face down until it is its turn.
class CollectiblesLuckyCardView : public Described<CollectiblesLuckyCardView, View> {
public:
    static inline const EventType REVEAL_COMPLETE = "CollectiblesLuckyPackView_REVEAL_COMPLETE";

    CollectiblesLuckyCardView(proto::CollectiblesCardConfig card, const proto::CollectiblesSlotUIConfig& art);

    static void describe(Description<CollectiblesLuckyCardView>& card) {
        card.asset("element", {"collectibles", "_Components_ComponentLuckyCard"})
            .assets<&CollectiblesLuckyCardView::_anchorFront, &CollectiblesLuckyCardView::_anchorBack>();
    }

    /// Turns the card over, as the one of that index in its pack, and moves it to that height.
    void reveal(int index, double targetY);
    bool isRevealed() const { return _isRevealed; }
    /// Moves aside for the next card.
    void makeRoom();

protected:
    void onInitialize() override;

private:
    void showFront(int index);

    proto::CollectiblesCardConfig _card;
    std::shared_ptr<View> _back;
    std::shared_ptr<LuckyCardFrontView> _front;
    std::shared_ptr<AnchorView> _anchorFront;
    std::shared_ptr<AnchorView> _anchorBack;
    Shared<CollectiblesUIConfigModel> _look;
    bool _isRevealed = false;
    double _frontScale = 1;
    double _width = 0;
    double _speedFactor = 1;
};

} // namespace brisnel
