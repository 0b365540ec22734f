#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/events/ViralEvents.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/context/Command.h"
#include "proto/ViralConfig.h"

namespace brisnel {

/// Asks whether the player likes the game, once a certain machine is unlocked, and has those who do rate it in the
/// store. They are reminded of that now and then, until they have rated this version.
class RatingPrompt : public platform::Described<RatingPrompt, platform::Object> {
public:
    RatingPrompt();

private:
    enum class Question { none, liking, rating };

    void onOccasion(const AskForRating& event);
    Question nextQuestion(const AskForRating& occasion, const proto::ViralConfig& config) const;
    /// Since the machine is unlocked that tells who knows the game by now.
    bool isLikingDue(const proto::ViralConfig& config) const;
    void ask(const AskForRating& occasion, const proto::ViralConfig& config);

    platform::Shared<platform::Bus> _bus;
    platform::Shared<ConfigService> _configs;
    platform::Shared<PlayerStatsModel> _player;
    platform::Shared<BuildConfigModel> _build;
    platform::Shared<DialogQueue> _dialogs;
    platform::Shared<sorbel::MainViewManager> _views;
    platform::Shared<sorbel::ScreenNavigationContext> _screens;
};

class SaveUserRatingChangeCommand : public platform::CommandOn<SaveUserRatingChangeCommand, SaveUserRating> {
public:
    void execute(const SaveUserRating& answer) override;

private:
    platform::Shared<PlayerStatsModel> _player;
    platform::Shared<BuildConfigModel> _build;
    platform::Shared<SaveDeltaHelper> _changes;
};

} // namespace brisnel
