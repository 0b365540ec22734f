/*
 * Ends a bonus game through messages on the bus, in two steps. settle hands on the awards, drops
 * the machine's state and announces the coins; leave then takes the player back to the machine,
 * with a tutorial on the way if its flag isn't seen yet.
 */
#include "brisnel/slots/bonus/BonusEnd.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/DirectionConstants.h"
#include "brisnel/common/events/InterstitialEvents.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/events/TutorialEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/slots/bonus/BonusChanges.h"
#include "platform/context/Injector.h"

namespace brisnel {

void BonusEnd::settle(const std::string& bonusModeId, const std::vector<PickerAward>& won,
                      const std::string& modeSubtype) {
    const Shared<Bus> bus;
    BonusExit end{{.modeId = bonusModeId,
                   .commitAward = true,
                   .awards = BonusStateHelper::generateProtoAwardsFromPickerAwards(won)}};
    if (!modeSubtype.empty())
        end.modeSubtype = modeSubtype;
    bus->tell(end);
    // Told after the exit, so the state goes once the win has been handed on.
    bus->tell(BonusClear{bonusModeId});
    // Sums the coin awards and passes over other kinds: 200 and 50 coins beside a collectible give
    // 250, and no coins give 0.
    double coins = 0;
    for (const PickerAward& award : won)
        if (award.name == CommonIdentifiers::AWARD_COINS)
            coins += award.count;
    bus->tell(BonusGameEnded{.coinsEarned = coins});
}

void BonusEnd::leave(const std::string& bonusModeId) {
    const Shared<Bus> bus;
    const std::string firstTimeEvent = bonusModeId + "_end";
    if (!Shared<PlayerStatsModel>()->firstTimeFlagModel()->hasSeenById(firstTimeEvent))
        bus->tell(ShowTutorial{firstTimeEvent});
    bus->tell(SetNextInterstitial{"postbonus"});
    bus->tell(EnterMachine{std::string(Shared<BrisnelConfigModel>()->getParentSlotIdForBonusMode(bonusModeId)),
                           DirectionConstants::FROM_BONUS_MODE_TO_BASE_MODE});
}

} // namespace brisnel
