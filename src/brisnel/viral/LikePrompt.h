#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/common/events/ViralEvents.h"
#include "brisnel/login/LoginModel.h"
#include "brisnel/viral/ViralModel.h"
#include "platform/context/Bus.h"

namespace brisnel {

/// Asks players who are signed in to Facebook to like the game's page there, unless they do or were asked not long ago.
class LikePrompt : public Described<LikePrompt, Object> {
public:
    LikePrompt();

private:
    void onOccasion(const AskForLike& event);
    void onLikes(const FacebookLikes& likes);

    /// While Facebook is asked for the player's likes.
    std::shared_ptr<const proto::ViralConfig> _config;
    Shared<Bus> _bus;
    Shared<LoginModel> _logins;
    Shared<ViralModel> _settings;
    Shared<DialogQueue> _dialogs;
    Shared<MainViewManager> _views;
    Shared<ScreenNavigationContext> _screens;
};

} // namespace brisnel
