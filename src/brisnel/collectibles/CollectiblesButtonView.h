#pragma once

#include "brisnel/common/TopHUDHold.h"
#include "brisnel/common/events/TutorialEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// The way to the player's collection, in the bar over all screens. It has the number of packs that wait.
class CollectiblesButtonView : public platform::Described<CollectiblesButtonView, sorbel::UIButton> {
public:
    static inline const platform::EventType HIT = "TopHUDView_collectiblesButtonHit";

    using Described::Described;

    static void describe(platform::Description<CollectiblesButtonView>& button) {
        button.assets<&CollectiblesButtonView::_collectiblesAttract, &CollectiblesButtonView::_packCount,
                      &CollectiblesButtonView::_txtLuckyPacks>();
    }

    void setLuckyPackCount(std::uint32_t count);
    void playAttract();
    void stopAttract();

protected:
    void onInitialize() override;

private:
    std::shared_ptr<sorbel::IDisplayElementContainer> _collectiblesAttract;
    std::shared_ptr<sorbel::IDisplayElement> _packCount;
    std::shared_ptr<sorbel::ITextDisplayElement> _txtLuckyPacks;
};

class CollectiblesButtonMediator
    : public platform::Described<CollectiblesButtonMediator, sorbel::ViewMediator<CollectiblesButtonView>> {
public:
    void onRegister() override;

private:
    void showPacks();
    void markSeen();
    void openDialog();
    void onFirstTimeEvent(const FirstTimeOutcome& event);

    platform::Shared<PlayerStatsModel> _stats;
    platform::Shared<KillSwitchService> _switches;
    /// The player is to press this button next.
    std::optional<TopHUDHold> _hudHold;
};

} // namespace brisnel
