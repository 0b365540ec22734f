#pragma once

#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Injector.h"
#include "sorbel/audio/AudioEngine.h"
#include "sorbel/display/view/ScreenLayerView.h"
#include "sorbel/display/view/TextView.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/UIProgressMeter.h"
#include "sorbel/game/ScreenNavigationPath.h"

namespace brisnel {

/// What lies over the board of a suite: its name, how far the player is, and the buttons that features add by a word in
/// the layout.
class MachineLobbyUIView : public Described<MachineLobbyUIView, ScreenLayerView> {
public:
    MachineLobbyUIView() : Described("lobbyHud") {}

    static void describe(Description<MachineLobbyUIView>& hud);

    const std::string& suiteId() const { return _path->destination; }

    void setPlayerXpLevel(std::uint32_t level) { _level->setText(std::to_string(level)); }
    /// Towards the next level, or on the last one towards its end.
    void setPlayerXpProgress(const XPModel& xp, std::uint32_t xpToNextLevel);

protected:
    void onInitialize() override;

private:
    Shared<ScreenNavigationPath> _path;
    std::shared_ptr<TextView> _title;
    std::shared_ptr<TextView> _saleMessage;
    std::shared_ptr<UIProgressMeter> _componentMeterXP;
    std::shared_ptr<TextView> _level;
    std::shared_ptr<TextView> _xp;
    std::shared_ptr<TextView> _txtNextLevel;
};

/// Keeps the view up to date, and tells the features that the player has come.
class MachineLobbyUIMediator : public Described<MachineLobbyUIMediator, ViewMediator<MachineLobbyUIView>> {
public:
    void onRegister() override;

private:
    void showProgress();

    Shared<BrisnelConfigModel> _catalogue;
    Shared<PlayerStatsModel> _playerStats;
    Shared<AudioEngine> _audio;
};

} // namespace brisnel
