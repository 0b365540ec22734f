#pragma once

#include "brisnel/common/events/TimedBonusEvents.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/timedbonus/CollectionsModel.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// Offers the timed bonus at once, for diamonds; or reminds of the one that is there.
class HurryUpDialogView : public Described<HurryUpDialogView, UIDialogView> {
public:
    static inline const EventType ACCEPT_BUTTON_HIT = "upsellAcceptButtonHit";
    static inline const EventType DECLINE_BUTTON_HIT = "upsellDeclineButtonHit";

    explicit HurryUpDialogView(const OpenHurryUpDialog& offer)
        : Described(nullptr, "HurryUpUpsellView"), isShort(offer.isShort) {}

    /// Of coins.
    const bool isShort;

    static void describe(Description<HurryUpDialogView>& dialog) {
        using Self = HurryUpDialogView;
        dialog.asset("element", {"timedBonus", "ScreenHurryUp"})
            .assets<&Self::_btnAccept, &Self::_btnClose, &Self::_title>()
            .extras<&Self::_animClock>()
            .asset<&Self::_award>({.name = "labelAmount"});
    }

    /// In diamonds; 0 for what is there already.
    void setHurryUpCost(double cost);
    /// In whole coins.
    void setAwardAmt(double coins);

protected:
    void onInitialize() override;

private:
    std::shared_ptr<UIButton> _btnAccept;
    std::shared_ptr<UIButton> _btnClose;
    std::shared_ptr<ITextDisplayElement> _title;
    std::shared_ptr<ITextDisplayElement> _award;
    std::shared_ptr<IDisplayElementContainer> _animClock;
};

/// Has the button in the bar hurry, and pay at once. Who has too few diamonds is led to the store, and finds the offer
/// again afterwards.
class HurryUpMediator : public Described<HurryUpMediator, ViewMediator<HurryUpDialogView>> {
public:
    void onRegister() override;

private:
    void onAccept();
    void onDecline();
    void onDue();
    /// As it is for the player's level, which a win behind the dialog can change.
    void showOffer();
    double price() const { return _bonus->isDue ? 0 : _bonus->queryAutoFinishAmount(_stats->xp()->level()); }

    Shared<CollectionsModel> _bonus;
    Shared<PlayerStatsModel> _stats;
    Shared<BasePlayerModel> _wallet;
};

} // namespace brisnel
