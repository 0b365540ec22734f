#pragma once

#include "brisnel/common/events/TopHUDEvents.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/screens/hud/OutageWatch.h"
#include "brisnel/screens/hud/TopHUDView.h"
#include "platform/context/Command.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/display/view/ViewMediator.h"

namespace brisnel {

/// Shows in the bar what the player has, and lets screens switch its buttons.
class TopHUDMediator : public Described<TopHUDMediator, ViewMediator<TopHUDView>> {
public:
    void onRegister() override;

private:
    void showCoins();
    void showDiamonds();
    void hearScreens();
    void setEnabled(bool isEnabled);
    void saveStateAndSetEnabled(bool isEnabled);
    void restoreState();
    void answerRequest(const GetTopHUDView& request);

    std::shared_ptr<OutageWatch> _server = create<OutageWatch>();
    Shared<BasePlayerModel> _wallet;
    Shared<MainViewManager> _views;
    /// There from the start: the first screen ends it.
    std::optional<TopHUDHold> _hold{std::in_place};
    /// Whether the bar was on.
    std::vector<bool> _savedStates;
};

/// Puts the bar over all screens, or takes it away.
class ToggleGlobalHUDCommand : public CommandOn<ToggleGlobalHUDCommand, ToggleTopHUD> {
public:
    void execute(const ToggleTopHUD& event) override;

private:
    Shared<MainViewManager> _views;
};

} // namespace brisnel
