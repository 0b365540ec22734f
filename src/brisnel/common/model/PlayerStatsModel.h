#pragma once

#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/model/CollectiblesProgressModel.h"
#include "brisnel/common/model/FirstTimeFlagsModel.h"
#include "brisnel/common/model/SlotModel.h"
#include "brisnel/common/model/XPModel.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"

namespace brisnel {

/// The player's progress: the level, the suites and slots, what was seen and collected. Every slot of the catalogue has
/// its model here, unlocked or not.
///
/// Each load from the server fills all of it anew, in place, so what listens to a part of it goes on hearing that part.
/// Whoever changes something in between reports it to the server, too.
class PlayerStatsModel : public Described<PlayerStatsModel, BaseModel> {
public:
    template <class T>
    using ById = std::unordered_map<std::string, std::shared_ptr<T>>;

    /// Without a bus nobody hears of achievements.
    explicit PlayerStatsModel(std::shared_ptr<BrisnelConfigModel> config = Shared<BrisnelConfigModel>(),
                              std::shared_ptr<FirstTimeConfigModel> firstTimeConfig = Shared<FirstTimeConfigModel>(),
                              std::shared_ptr<Bus> bus = Shared<Bus>());

    void readFromMessage(const proto::PlayerStats& stats);
    /// Calls back after each load, and at once when there has been one. So a feature fills a model of its own with what
    /// the server keeps for it, whenever that model is made:
    ///
    ///     stats->onEachLoad(bound<&DailyGiftModel::read>(this));
    void onEachLoad(Callback<void(const proto::PlayerStats&)> callback);

    const std::shared_ptr<XPModel>& xp() const { return _xp; }
    const std::shared_ptr<CollectiblesProgressModel>& collectiblesProgress() const { return _collectibles; }
    /// How far the player is on a ride; without a ride id on none.
    proto::RideStatus& rideStatus() { return _rideStatus; }
    const std::shared_ptr<FirstTimeFlagsModel>& firstTimeFlagModel() const { return _firstTimeFlags; }

    /// Those that the player has unlocked, in that order. Whoever unlocks one adds it.
    std::vector<std::shared_ptr<SuiteProgressModel>>& suiteProgress() { return _suiteProgress; }
    bool hasSuiteProgress(std::string_view suiteId) const;
    /// The last of them; the first of the catalogue, if it has any, when there is none. Only a load tells which the
    /// player has.
    std::string getLatestSuiteUnlocked() const;

    /// All suites of the catalogue.
    const ById<SuiteProgressModel>& suiteById() const { return _suiteById; }
    std::shared_ptr<SuiteProgressModel> getSuiteProgress(const std::string& suiteId) const;
    std::shared_ptr<SuiteProgressModel> getSuiteForSlot(const std::string& slotId) const;
    /// Of a slot, of the slot that a free-spin mode belongs to, or of a coming-soon element.
    std::shared_ptr<SlotModel> getSlot(const std::string& id) const;

    /// Brings the star meters to where the player last saw them, and then tells how many stars are still to light, and
    /// which slots are unlocked.
    void updateModelsRevealedStatusToCurrent();
    void updateModelsBasedOffXP();

    void triggerAllSlotUnlockedAchievements();

    /// The player's account; empty before the first load.
    std::string id;
    /// The machine that the player is in.
    std::string currentSlot;
    /// The revision of the save that the server has.
    std::int32_t saveVersion = 0;
    /// How many payments of other devices the wallet has got something for.
    std::uint32_t purchasesElsewhere = 0;
    /// The minutes that the timed bonus takes until that time, by the server's clock.
    std::int32_t bonusCollectionFrequency = 0;
    double bonusCollectionEndTime = 0;
    proto::Optional<proto::AgeCheck> ageCheck;
    proto::Optional<proto::UserRating> userRating;
    /// Those that the server told of and those of this run, so one quest can be there more than once.
    std::vector<proto::QuestStatus> questStatuses;

private:
    void prepareModelsFromConfig();
    std::shared_ptr<SuiteProgressModel> makeSuite(const proto::SuiteConfig& config);
    void limitXP();
    void readXP(const proto::Optional<proto::XP>& xp);
    void readSuites(const std::vector<proto::SuiteProgress>& suites);
    void readSlots(const std::vector<proto::SlotMachine>& slots);
    void triggerUnlockAchievement(const std::string& slotId);
    /// Calls with each slot and coming-soon element, in the order of the catalogue.
    template <class Function>
    void forEachSlot(Function function) const;

    std::shared_ptr<BrisnelConfigModel> _config;
    std::shared_ptr<Bus> _bus;
    std::shared_ptr<XPModel> _xp;
    std::shared_ptr<CollectiblesProgressModel> _collectibles;
    proto::RideStatus _rideStatus;
    std::shared_ptr<FirstTimeFlagsModel> _firstTimeFlags;
    std::vector<std::shared_ptr<SuiteProgressModel>> _suiteProgress;
    ById<SuiteProgressModel> _suiteById;
    ById<SlotModel> _slotById;
    std::optional<proto::PlayerStats> _lastLoad;
    Signal<const proto::PlayerStats&> _loaded;
};

} // namespace brisnel
