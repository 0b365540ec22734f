#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/common/events/ViralEvents.h"
#include "brisnel/login/LoginModel.h"
#include "brisnel/viral/ViralModel.h"
#include "platform/context/Bus.h"

namespace brisnel {

/// Asks players who are signed in to Facebook to like the game's page there, unless they do or were asked not long ago.
class LikePrompt : public platform::Described<LikePrompt, platform::Object> {
public:
    LikePrompt();

private:
    void onOccasion(const AskForLike& event);
    void onLikes(const FacebookLikes& likes);

    /// While Facebook is asked for the player's likes.
    std::shared_ptr<const proto::ViralConfig> _config;
    platform::Shared<platform::Bus> _bus;
    platform::Shared<LoginModel> _logins;
    platform::Shared<ViralModel> _settings;
    platform::Shared<DialogQueue> _dialogs;
    platform::Shared<sorbel::MainViewManager> _views;
    platform::Shared<sorbel::ScreenNavigationContext> _screens;
};

} // namespace brisnel
