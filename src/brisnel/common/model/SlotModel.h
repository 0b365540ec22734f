#pragma once

#include "brisnel/common/model/BonusModeStateData.h"
#include "platform/core/Class.h"
#include "platform/core/Signal.h"
#include "proto/PlayerStats.h"

#include <limits>

namespace brisnel {

/// The player's state of a slot machine, or of the element that announces a suite's next one.
///
/// In front of it the lobby shows a meter of stars, which light up on the way from the slot before it to this one.
class SlotModel : public Described<SlotModel, Object> {
public:
    bool isUnlocked() const { return _isUnlocked; }
    void setUnlocked(bool isUnlocked);

    /// Begins anew, as for a player who hasn't been here. Nobody hears of that.
    void forgetPlayer();
    void readFromMessage(const proto::SlotMachine& slot);

    /// The stars that are lit for a player of that level.
    std::uint32_t starsAtLevel(std::uint32_t level) const;
    bool isStarsProgressComplete() const { return progressUnlocked >= static_cast<std::int64_t>(totalProgress); }

    std::string id;
    std::string suiteId;
    /// The slot before it in the suite; none for the first.
    const SlotModel* previous = nullptr;
    bool isTransitionElement = false;
    std::uint32_t unlockAtLevel = 1;
    /// As the catalogue writes it; empty when there is none.
    std::string themeColor;
    /// What has to be downloaded before the slot can be played.
    std::vector<std::string> requiredPacks;

    /// The levels between the slot before and this one.
    std::uint32_t slotLevelValue = 0;
    /// The stars of the meter, those that are lit, and those that the lobby still has to light.
    std::uint32_t totalProgress = 0;
    std::int32_t progressUnlocked = 0;
    std::int32_t progressToUnlock = 0;
    /// The player's level when the lobby was left; -1 when it wasn't.
    std::int32_t xpLevelOnSlotExit = -1;
    std::uint32_t loadingTextIndex = 1;

    /// Whether the server knows that the slot is unlocked.
    bool persisted = false;
    bool isNew = false;
    /// The bonus game that the player is in, if any. Shared with the screen that plays it.
    std::shared_ptr<BonusModeStateData> bonusModeState;
    /// What the last bonus game has won, in hundredths of a coin.
    double lastBonusCoins = 0;

    /// Carries the id of the slot, which still reads as locked.
    Signal<const std::string&> slotUnlocked;
    /// Comes whenever the lock was set, also to what it was.
    Signal<> lockStateUpdated;

private:
    bool _isUnlocked = false;
};

/// The player's state of a suite and its slots.
class SuiteProgressModel : public Described<SuiteProgressModel, Object> {
public:
    /// None when all are unlocked.
    std::shared_ptr<SlotModel> getNextSlotToBeUnlocked() const;
    /// The last slot whose stars are all lit; none when there is no such slot.
    std::shared_ptr<SlotModel> getRecentProgressUnlockedSlot() const;

    static constexpr double neverCollected = std::numeric_limits<double>::quiet_NaN();

    std::string id;
    std::string avatarPack;
    /// In the order of their unlocking.
    std::vector<std::shared_ptr<SlotModel>> slots;
    /// Announces the suite's next slot; mostly none.
    std::shared_ptr<SlotModel> comingSoonElement;
    /// When the timed bonuses were last collected, by the server's clock.
    double majorTimeStamp = neverCollected;
    double minorTimeStamp = neverCollected;
};

} // namespace brisnel
