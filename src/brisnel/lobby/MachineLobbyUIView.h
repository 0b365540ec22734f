#pragma once

#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/login/LoginModel.h"
#include "platform/context/Injector.h"
#include "sorbel/display/view/ScreenLayerView.h"
#include "sorbel/display/view/TextView.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/UIButton.h"
#include "sorbel/display/widget/UIGridView.h"
#include "sorbel/display/widget/UIProgressMeter.h"
#include "sorbel/game/ScreenNavigationPath.h"

namespace brisnel {

/// What lies over the board of a suite: its name, how far the player is, and the ways to friends and tournaments.
class MachineLobbyUIView : public platform::Described<MachineLobbyUIView, sorbel::ScreenLayerView> {
public:
    static inline const platform::EventType EVENT_FACEBOOK_CLICK = "MachineLobbyUIView_FACEBOOK_CLICK";
    static inline const platform::EventType EVENT_GOOGLE_CLICK = "MachineLobbyUIView_GOOGLE_CLICK";
    static inline const platform::EventType EVENT_GOOGLE_ACHIEVEMENTS_CLICK =
        "MachineLobbyUIView_GOOGLE_ACHIEVEMENTS_CLICK";
    static inline const platform::EventType EVENT_GOOGLE_QUESTS_CLICK = "MachineLobbyUIView_GOOGLE_QUESTS_CLICK";
    static inline const platform::EventType EVENT_TOURNAMENTS_CLICK = "MachineLobbyUIView_TOURNAMENTS_CLICK";

    /// The ways that the player may have. All are shut at first.
    enum class Way { friends, google, achievements, quests };

    MachineLobbyUIView() : Described("lobbyHud") {}

    static void describe(platform::Description<MachineLobbyUIView>& hud);

    const std::string& suiteId() const { return _path->destination; }

    void setPlayerXpLevel(std::uint32_t level) { _level->setText(std::to_string(level)); }
    /// Towards the next level, or on the last one towards its end.
    void setPlayerXpProgress(const XPModel& xp, std::uint32_t xpToNextLevel);

    void setOpen(Way way, bool isOpen);
    void setTournamentsOpen(bool isOpen) { _tournamentsButton->element()->setVisible(isOpen); }

protected:
    void onInitialize() override;

private:
    sorbel::UIButton& buttonOf(Way way) const;

    platform::Shared<sorbel::ScreenNavigationPath> _path;
    std::shared_ptr<sorbel::TextView> _title;
    std::shared_ptr<sorbel::TextView> _saleMessage;
    std::shared_ptr<sorbel::UIProgressMeter> _xpMeter;
    std::shared_ptr<sorbel::TextView> _level;
    std::shared_ptr<sorbel::TextView> _xp;
    std::shared_ptr<sorbel::TextView> _nextLevel;
    std::shared_ptr<sorbel::UIButton> _tournamentsButton;
    std::shared_ptr<sorbel::IDisplayElement> _promoButton;
    std::shared_ptr<sorbel::UIGridView> _menu;
    // The menu takes each when it is first open.
    std::shared_ptr<sorbel::UIButton> _friendsButton;
    std::shared_ptr<sorbel::UIButton> _googleButton;
    std::shared_ptr<sorbel::UIButton> _achievementsButton;
    std::shared_ptr<sorbel::UIButton> _questsButton;
};

/// Keeps the view up to date, and does what is due whenever the player comes to a lobby.
class MachineLobbyUIMediator
    : public platform::Described<MachineLobbyUIMediator, sorbel::ViewMediator<MachineLobbyUIView>> {
public:
    using Described::Described;

    void onRegister() override;

private:
    void showProgress();
    void verifyGoogle();

    platform::Shared<BrisnelConfigModel> _catalogue;
    platform::Shared<PlayerStatsModel> _playerStats;
    platform::Shared<LoginModel> _logins;
    platform::Shared<KillSwitchService> _switches;
};

} // namespace brisnel
