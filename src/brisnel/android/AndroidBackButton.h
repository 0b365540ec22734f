#pragma once

#include "brisnel/common/model/BrisnelConfigModel.h"
#include "platform/context/Command.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/game/GameEvents.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

/// The back key of an Android device, or Escape on a desktop, closes the dialog in front, opens the options where there
/// is none, and leaves the game from a lobby. A view that is an IViewBlocksAndroidBackButton keeps it from all that.
class AndroidBackButton : public Described<AndroidBackButton, Actor> {
public:
    void onPressed(const BackKeyPressed& key);

private:
    /// False when nothing is open.
    bool closeDialog();
    bool isVeiled() const;
    bool isInLobby() const;
    void openOptions();

    Shared<MainViewManager> _views;
    Shared<ScreenNavigationContext> _navigation;
    Shared<BrisnelConfigModel> _catalogue;
};

} // namespace brisnel
