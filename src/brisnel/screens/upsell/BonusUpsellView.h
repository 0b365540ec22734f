#pragma once

#include "brisnel/common/events/BonusUpsellEvents.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "platform/context/Bus.h"
#include "sorbel/assets/injector/AssetReference.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// Offers another try at a level of a picker game that was lost, and ends with the game's screen.
class BonusUpsellView : public Described<BonusUpsellView, UIDialogView, IViewBlocksAndroidBackButton> {
public:
    static inline const EventType ACCEPT_BUTTON_HIT = "upsellAcceptButtonHit";
    static inline const EventType DECLINE_BUTTON_HIT = "upsellDeclineButtonHit";

    explicit BonusUpsellView(const OfferBonusRetry& request);

    static void describe(Description<BonusUpsellView>& dialog) {
        using Self = BonusUpsellView;
        dialog.property<&Self::_symbol>("symbol")
            .asset("element", {.reference = "symbol"})
            .assets<&Self::_btnAccept, &Self::_btnDecline>()
            .asset<&Self::_amount>({.name = "labelAmount"})
            .assets<&Self::_anchorAmount>();
    }

    const OfferBonusRetry& offer() const { return _offer; }

protected:
    void onInitialize() override;

private:
    OfferBonusRetry _offer;
    std::shared_ptr<AssetReference> _symbol;
    std::shared_ptr<UIButton> _btnAccept;
    std::shared_ptr<UIButton> _btnDecline;
    std::shared_ptr<ITextDisplayElement> _amount;
    std::shared_ptr<AnchorView> _anchorAmount;
};

/// Has the player pay. Who can't is led to the store, and finds the offer again afterwards.
class BonusUpsellMediator : public Described<BonusUpsellMediator, ViewMediator<BonusUpsellView>> {
public:
    void onRegister() override;

private:
    void onAccept();
    void pay();
    void onDecline();

    Shared<BasePlayerModel> _wallet;
};

} // namespace brisnel
