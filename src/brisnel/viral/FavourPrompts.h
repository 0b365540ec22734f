#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/PlayersOwn.h"
#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/common/events/ViralEvents.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/login/LoginModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "brisnel/viral/ViralModel.h"
#include "platform/context/Bus.h"
#include "platform/context/Command.h"
#include "proto/ViralConfig.h"

namespace brisnel {

/// Finds the moments when a player may be asked for a favour: in a lobby, and not after a loss.
class FavourMoments : public Described<FavourMoments, Object> {
public:
    FavourMoments();

private:
    void onLobby();

    /// At the last visit to a lobby.
    PlayersOwn<double> _coins;
    Shared<Bus> _bus;
    Shared<BasePlayerModel> _wallet;
};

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

/// Asks whether the player likes the game, once a certain machine is unlocked, and has those who do rate it in the
/// store. They are reminded of that now and then, until they have rated this version.
class RatingPrompt : public Described<RatingPrompt, Object> {
public:
    RatingPrompt();

private:
    enum class Question { none, liking, rating };

    void onOccasion(const AskForRating& event);
    Question nextQuestion(const AskForRating& occasion, const proto::ViralConfig& config) const;
    /// Since the machine is unlocked that tells who knows the game by now.
    bool isLikingDue(const proto::ViralConfig& config) const;
    void ask(const AskForRating& occasion, const proto::ViralConfig& config);

    Shared<Bus> _bus;
    Shared<ConfigService> _configs;
    Shared<PlayerStatsModel> _player;
    Shared<BuildConfigModel> _build;
    Shared<DialogQueue> _dialogs;
    Shared<MainViewManager> _views;
    Shared<ScreenNavigationContext> _screens;
};

class SaveUserRatingChangeCommand : public CommandOn<SaveUserRatingChangeCommand, SaveUserRating> {
public:
    void execute(const SaveUserRating& answer) override;

private:
    Shared<PlayerStatsModel> _player;
    Shared<BuildConfigModel> _build;
    Shared<SaveDeltaHelper> _changes;
};

} // namespace brisnel
