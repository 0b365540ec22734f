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
class HurryUpDialogView : public platform::Described<HurryUpDialogView, sorbel::UIDialogView> {
public:
    static inline const platform::EventType ACCEPT_BUTTON_HIT = "upsellAcceptButtonHit";
    static inline const platform::EventType DECLINE_BUTTON_HIT = "upsellDeclineButtonHit";

    explicit HurryUpDialogView(const OpenHurryUpDialog& offer)
        : Described(nullptr, "HurryUpUpsellView"), isShort(offer.isShort) {}

    /// Of coins.
    const bool isShort;

    static void describe(platform::Description<HurryUpDialogView>& dialog) {
        using Self = HurryUpDialogView;
        dialog.asset("element", {"timedBonus", "ScreenHurryUp"})
            .assets<&Self::_btnAccept, &Self::_btnClose, &Self::_title, &Self::_animClock>()
            .asset<&Self::_award>({.name = "labelAmount"});
    }

    /// In diamonds; 0 for what is there already.
    void setHurryUpCost(double cost);
    /// In whole coins.
    void setAwardAmt(double coins);

protected:
    void onInitialize() override;

private:
    std::shared_ptr<sorbel::UIButton> _btnAccept;
    std::shared_ptr<sorbel::UIButton> _btnClose;
    std::shared_ptr<sorbel::ITextDisplayElement> _title;
    std::shared_ptr<sorbel::ITextDisplayElement> _award;
    std::shared_ptr<sorbel::IDisplayElementContainer> _animClock;
};

/// Has the button in the bar hurry. Who can't pay is led to the store, and finds the offer again afterwards. Who has
/// run out of coins gets them with the same touch.
class HurryUpMediator : public platform::Described<HurryUpMediator, sorbel::ViewMediator<HurryUpDialogView>> {
public:
    void onRegister() override;

private:
    void onAccept();
    void onDecline();
    void onDue();
    double price() const { return _bonus->isDue ? 0 : _bonus->queryAutoFinishAmount(_stats->xp()->level()); }

    platform::Shared<CollectionsModel> _bonus;
    platform::Shared<PlayerStatsModel> _stats;
    platform::Shared<BasePlayerModel> _wallet;
};

} // namespace brisnel
