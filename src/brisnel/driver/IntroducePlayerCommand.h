#pragma once

#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Has a driven player know the game: the questions and explanations that a new player gets don't come. They have
/// their own scripts, which start the game with --newcomer.
class IntroducePlayerCommand : public Described<IntroducePlayerCommand, Command> {
public:
    void execute() override;

private:
    Shared<PlayerStatsModel> _player;
    Shared<FirstTimeConfigModel> _firstTimes;
};

} // namespace brisnel
