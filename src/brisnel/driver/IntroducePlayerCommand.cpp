/*
 * Accepts the terms at once, then after each load of the player enters an age of 30 and sets the
 * seen flag of each explained type.
 */
#include "brisnel/driver/IntroducePlayerCommand.h"

#include "brisnel/common/TermOfServiceAcceptanceSetting.h"

namespace brisnel {
namespace {

void introduce(PlayerStatsModel& player, const FirstTimeConfigModel& firstTimes) {
    constexpr std::uint32_t grownUp = 30;
    player.ageCheck = proto::AgeCheck{.age = grownUp, .timestamp = 0};
    for (const std::string& type : firstTimes.explainedTypes())
        player.firstTimeFlagModel()->setSeenFlag(firstTimes.getConfigMapping(type));
}

} // namespace

void IntroducePlayerCommand::execute() {
    Shared<TermOfServiceAcceptanceSetting>()->setValue("true");
    // Each load brings what the server knows of the player.
    _player->onEachLoad([player = _player.get(), firstTimes = _firstTimes.get()] {
        // The types and their flags are read from the configuration, so nothing is marked before
        // that is initialized.
        firstTimes->whenInitialized([player, firstTimes] { introduce(*player, *firstTimes); });
    });
}

} // namespace brisnel
