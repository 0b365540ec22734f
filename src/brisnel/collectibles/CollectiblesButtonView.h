#pragma once

#include "brisnel/common/TopHUDHold.h"
#include "brisnel/common/events/TutorialEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// The way to the player's collection, in the bar over all screens. It has the number of packs that wait.
class CollectiblesButtonView : public Described<CollectiblesButtonView, UIButton> {
public:
    static inline const EventType HIT = "TopHUDView_collectiblesButtonHit";

    using Described::Described;

    static void describe(Description<CollectiblesButtonView>& button) {
        button.assets<&CollectiblesButtonView::_collectiblesAttract, &CollectiblesButtonView::_txtLuckyPacks>()
            .extras<&CollectiblesButtonView::_packCount>();
    }

    void setLuckyPackCount(std::uint32_t count);
    void playAttract();
    void stopAttract();

protected:
    void onInitialize() override;

private:
    std::shared_ptr<IDisplayElementContainer> _collectiblesAttract;
    std::shared_ptr<IDisplayElement> _packCount;
    std::shared_ptr<ITextDisplayElement> _txtLuckyPacks;
};

class CollectiblesButtonMediator : public Described<CollectiblesButtonMediator, ViewMediator<CollectiblesButtonView>> {
public:
    void onRegister() override;

private:
    void showPacks();
    void markSeen();
    void openDialog();
    void onFirstTimeEvent(const FirstTimeOutcome& event);

    Shared<PlayerStatsModel> _stats;
    Shared<KillSwitchService> _switches;
    /// The player is to press this button next.
    std::optional<TopHUDHold> _hudHold;
};

} // namespace brisnel
