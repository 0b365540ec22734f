#pragma once

#include "brisnel/common/SaveService.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/BonusModeStateData.h"
#include "brisnel/common/model/XPModel.h"

#include <optional>

namespace brisnel {

/// Records the changes of the player's state for the server. A begin… opens one, an apply… adds to it, and batchChange
/// closes it, all in one go. The wallet follows by itself; what else has changed is up to whoever records it.
///
/// Amounts are those of the models: coins in hundredths; toAward() writes them. The machine of a bonus game is the one
/// that it belongs to.
class SaveDeltaHelper : public platform::Described<SaveDeltaHelper, platform::Object> {
public:
    using Awards = std::vector<proto::Award>;

    SaveDeltaHelper(std::shared_ptr<SaveService> service, std::shared_ptr<BasePlayerModel> wallet)
        : _service(std::move(service)), _wallet(std::move(wallet)) {}

    // On a slot machine.
    /// The cost and the winnings follow by applyBetAward and applySpinAward.
    void beginSpinChange(const std::string& machine, const std::string& suite, const proto::RideStatus& ride,
                         double betAmount);
    /// The ride that was assigned to the player, or none with the mark that the ride is complete.
    void beginRideStatusChange(proto::Optional<proto::RideStatus> rideStatus, bool isComplete);
    void beginEnterBonusModeChange(const std::string& machine, const std::string& suite,
                                   const BonusModeStateData& bonusState);
    void beginFreeSpinDiceRollChange(const std::string& machine, const std::string& suite, const std::string& mode,
                                     std::uint32_t dieResult1, std::uint32_t dieResult2, std::uint32_t diamondCost);
    void beginFreeSpinBonusSpinChange(const std::string& machine, const std::string& suite, const std::string& mode,
                                      const Awards& awards, std::uint32_t retrigger);
    void beginExitBonusModeChange(const std::string& machine, const std::string& suite, const std::string& mode,
                                  bool commitAward, const Awards& awards, const std::string& modeSubtype = "");

    // In the games of a bonus.
    void beginPickerBonusPickChange(const std::string& machine, const std::string& suite, const std::string& mode,
                                    std::uint32_t pickerLevel, std::uint32_t pickerIndex, std::uint32_t choice,
                                    bool advance, const std::vector<PickerAward>& awards);
    /// The cost is below 0.
    void beginPickerBonusRetryChange(const std::string& mode, std::uint32_t level, bool retry,
                                     const std::string& retryCostType, double retryCostCount);
    /// Without a mode none is recorded.
    void beginGambleChange(const std::string& mode, const proto::GambleResult& result);
    void beginCollectBonusChange(const std::string& bonusType, const std::string& suiteId, double timestamp,
                                 const Awards& awards);

    // What the player has reached, and was given for it.
    void beginLevelUpChange(const XPModel& xpModel, double coinsToAward = 0, double diamondsToAward = 0);
    void beginSlotUnlockChange(const std::string& machine, const std::string& suite);
    void beginSuiteUnlockChange(const std::string& suite);
    void beginAwardUserChange(proto::AwardUserChange::AwardContextType context, const Awards& awards);
    void beginBurstlyRewardClaimChange(const Awards& awards);
    /// The award isn't recorded: the server knows it.
    void beginClaimTournamentAward(const std::string& tournamentId, const proto::Award& award);
    void beginQuestAward(proto::QuestStatus questStatus, const Awards& awards);
    void beginQuestUpdateState(proto::QuestStatus questStatus);

    /// Changes of the collection; the operations below fill it.
    void beginCollectiblesChange();
    void applyCollectiblesWalletDeltas(const Awards& awards);
    void applyLuckyPackDeltas(Awards awards);
    void applyCollectibleItemAwardDeltas(Awards awards);
    void tradeInCollectibleSet(const std::string& slotId);
    void applyCollectiblesTelemetryData(std::vector<proto::TelemetryData> data);

    // What the player was asked and has seen.
    /// The timestamp is in minutes.
    void beginAgeCheckChange(std::uint32_t age, double timestamp);
    void beginUserRatingChange(bool isRated, const std::string& appVersion, double timestamp,
                               std::optional<bool> isLiked);
    void beginFirsttimeSeenChange(std::uint32_t id);

    // For development.
    void beginDebugGiveCoinsChange(double amount);
    void beginDebugGiveXpChange(double amount);
    void beginDebugGiveDiamondsChange(double amount);

    /// What a spin cost. It stands by itself, before everything that the spin has won. The wallet paid it when the spin
    /// began.
    void applyBetAward(const std::string& name, double amount);
    /// What a spin has won; awards of one name are added up.
    void applySpinAward(const std::string& name, double amount);

    /// When the wallet gets and pays what the change says: with it, or at another moment, which the caller sees to. So
    /// the gamble pays when it ends, and a picker game when it shows its results.
    enum class Payment { now, apart };
    /// Closes the change, and hands it to the save service.
    void batchChange(Payment payment = Payment::now);
    /// Has everything sent now.
    void flush() { _service->commitToServer(); }

private:
    /// Opens a change of that kind, and gives the field that goes with it. The wallet gets the payment.
    template <class T>
    T& open(proto::Change::ChangeType type, proto::Optional<T> proto::Change::*field, const Awards& payment = {});
    /// That field of the open change. When it is of another kind, throws and drops it: it would lack something.
    template <class T>
    T& opened(proto::Optional<T> proto::Change::*field);
    std::uint64_t nextTimestamp();

    std::shared_ptr<SaveService> _service;
    std::shared_ptr<BasePlayerModel> _wallet;
    std::optional<proto::Change> _change;
    Awards _payment;
    std::vector<std::pair<std::string, double>> _spinAwards;
    std::uint64_t _lastTimestamp = 0;
};

} // namespace brisnel
