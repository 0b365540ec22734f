/*
 * Turns the catalogue and the server's player messages into one set of suite and slot models. The
 * constructor waits for the catalogue, and prepareModelsFromConfig then builds each model once;
 * readFromMessage later resets and refills those same models, so pointers and signal connections
 * to them last from load to load. The maps by id find a model, while _suiteProgress lists the
 * suites that the player has. A load itself unlocks no slot: updateModelsBasedOffXP does that, and
 * it measures from what updateModelsRevealedStatusToCurrent has stored before.
 */
#include "brisnel/common/model/PlayerStatsModel.h"

#include "brisnel/common/events/AchievementEvents.h"
#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "proto/Reward.h"

#include <algorithm>

namespace brisnel {
namespace {

// Gives 0 when the order is reversed, as the unsigned difference would otherwise wrap to a huge
// number.
std::uint32_t levelsBetween(std::uint32_t from, std::uint32_t to) {
    return to > from ? to - from : 0;
}

std::vector<std::string> requiredPacksOf(const proto::SlotConfig& slot) {
    std::vector<std::string> packs = {slot.audioPack, slot.betcontrolsPack, slot.resourcesPack, slot.layoutPack};
    if (slot.rainingMoneyConfig.has()) {
        const proto::RainingMoneyConfig& mode = *slot.rainingMoneyConfig;
        packs.insert(packs.end(),
                     {mode.audioPack, mode.bonusPanelsPack, mode.collectionsPack, mode.layoutPack, mode.resourcesPack});
    }
    if (slot.freespinSlotConfig.has())
        packs.push_back(slot.freespinSlotConfig->bonusPanelsPack);
    if (slot.atwPickerConfig.has())
        packs.push_back(slot.atwPickerConfig->audioPack);
    return packs;
}

// The pointer to the previous slot doesn't own it. It stays valid because makeSuite keeps both
// models in the same suite and a load never replaces them.
std::shared_ptr<SlotModel> makeSlot(const proto::SlotConfig& config, const SlotModel* previous) {
    const auto slot = create<SlotModel>();
    slot->id = config.id;
    slot->previous = previous;
    slot->unlockAtLevel = config.unlockLevel;
    slot->themeColor = config.themeColor;
    slot->requiredPacks = requiredPacksOf(config);
    if (previous) {
        // Nobody ever gains level 1, so the way from there begins at 0.
        const std::uint32_t start = previous->unlockAtLevel == 1 ? 0 : previous->unlockAtLevel;
        // One star for each level on the way: with the slot before at level 5 and this one at 8
        // there are 3, with the slot before at level 1 and this one at 5 there are 5.
        slot->totalProgress = slot->slotLevelValue = levelsBetween(start, slot->unlockAtLevel);
    } else {
        // A first slot leaves slotLevelValue at 0, so starsAtLevel gives it either no stars or all
        // of them.
        slot->totalProgress = slot->unlockAtLevel;
    }
    return slot;
}

std::shared_ptr<SlotModel> makeComingSoonElement(const proto::ComingSoonConfig& config, const SlotModel* previous) {
    const auto element = create<SlotModel>();
    element->id = config.id;
    element->previous = previous;
    element->isTransitionElement = true;
    if (config.unlockLevel.has())
        element->unlockAtLevel = config.unlockLevel;
    element->totalProgress = element->slotLevelValue =
        levelsBetween(previous ? previous->unlockAtLevel : 0, config.unlockLevel);
    return element;
}

} // namespace

PlayerStatsModel::PlayerStatsModel(std::shared_ptr<BrisnelConfigModel> config,
                                   std::shared_ptr<FirstTimeConfigModel> firstTimeConfig, std::shared_ptr<Bus> bus)
    : _config(std::move(config)), _bus(std::move(bus)), _xp(create<XPModel>()),
      _collectibles(create<CollectiblesProgressModel>()),
      _firstTimeFlags(create<FirstTimeFlagsModel>(std::move(firstTimeConfig))) {
    _config->whenInitialized(bound<&PlayerStatsModel::prepareModelsFromConfig>(this));
}

void PlayerStatsModel::prepareModelsFromConfig() {
    // Until the first load all suites of the catalogue are in _suiteProgress; readSuites then
    // clears it and puts in only those that the server names.
    for (const proto::SuiteConfig& config : _config->config()->suites) {
        const auto suite = makeSuite(config);
        _suiteProgress.push_back(suite);
        _suiteById[suite->id] = suite;
    }
    limitXP();
}

// Chains the slots in the order of the catalogue, each pointing to the one before, which the star
// meters need for their start. The coming-soon element continues that chain but stays out of the
// slots, so getNextSlotToBeUnlocked doesn't return it.
std::shared_ptr<SuiteProgressModel> PlayerStatsModel::makeSuite(const proto::SuiteConfig& config) {
    const auto suite = create<SuiteProgressModel>();
    suite->id = config.id;
    suite->avatarPack = config.avatarPack;
    const SlotModel* previous = nullptr;
    for (const proto::SlotConfig& slotConfig : config.slots) {
        const auto slot = makeSlot(slotConfig, previous);
        slot->suiteId = config.id;
        slot->slotUnlocked.add(bound<&PlayerStatsModel::triggerUnlockAchievement>(this));
        suite->slots.push_back(slot);
        _slotById[slot->id] = slot;
        // The free-spin mode gets no model of its own: its id leads to the slot's, so progress
        // found under either id is the same.
        if (slotConfig.freespinSlotConfig.has())
            _slotById[slotConfig.freespinSlotConfig->id] = slot;
        previous = slot.get();
    }
    if (config.transitionElement.has()) {
        suite->comingSoonElement = makeComingSoonElement(*config.transitionElement, previous);
        suite->comingSoonElement->suiteId = config.id;
        _slotById[suite->comingSoonElement->id] = suite->comingSoonElement;
    }
    return suite;
}

// Without a catalogue the limits that XPModel starts with stay. Each of the two is set only if the
// catalogue gives it.
void PlayerStatsModel::limitXP() {
    if (!_config->config())
        return;
    const proto::XP highest = proto::highestXP(*_config->config());
    if (highest.points.has())
        _xp->setMaxXP(static_cast<double>(*highest.points));
    if (highest.level.has())
        _xp->setMaxLevel(highest.level);
}

// The order matters. The level has to be there before the suites, as readSlots compares with it,
// and the slots have to be filled before their meters are brought up to date. The listeners come
// after all that, so they find the whole model renewed and not a mixture of two loads.
void PlayerStatsModel::readFromMessage(const proto::PlayerStats& stats) {
    id = stats.id;
    readXP(stats.xp);
    ageCheck = stats.ageCheck;
    readSuites(stats.suiteProgress);
    saveVersion = stats.saveRevision;
    purchasesElsewhere = stats.purchasesElsewhere;
    userRating = stats.userRating;
    _rideStatus = *stats.rideStatus;
    _firstTimeFlags->setFlags(stats.firstTimeFlags);
    _collectibles->readFromMessage(*stats.collectiblesProgress);
    bonusCollectionFrequency = static_cast<std::int32_t>(*stats.bonusCollectionFrequency);
    bonusCollectionEndTime = static_cast<double>(*stats.bonusCollectionEndTime);
    questStatuses = stats.questStatuses;
    updateModelsRevealedStatusToCurrent();
    // The copy is kept for those who register later with onEachLoad.
    _loaded.dispatch(_lastLoad.emplace(stats));
    setInitialized();
}

void PlayerStatsModel::onEachLoad(Callback<void(const proto::PlayerStats&)> callback) {
    // The late caller gets the stored load before it is added to the signal, so it hears of that
    // load once.
    if (_lastLoad)
        callback(*_lastLoad);
    _loaded.add(std::move(callback));
}

// The level goes first because setPoints asks whether it is the highest one and caps the points
// only then. A player without saved progress begins at level 1.
void PlayerStatsModel::readXP(const proto::Optional<proto::XP>& xp) {
    _xp->setLevel(xp.has() ? *xp->level : 1);
    _xp->setPoints(static_cast<double>(*xp->points));
}

// Wipes the whole catalogue first, not only the suites in the message, so that nothing of an
// earlier load or another account is left in a suite that the server doesn't mention. A suite that
// the catalogue doesn't know is skipped together with its slots.
void PlayerStatsModel::readSuites(const std::vector<proto::SuiteProgress>& suites) {
    _suiteProgress.clear();
    // The mark is a NaN, which is unequal even to itself, so it has to be tested with std::isnan
    // and not with ==.
    for (const auto& [suiteId, suite] : _suiteById)
        suite->majorTimeStamp = suite->minorTimeStamp = SuiteProgressModel::neverCollected;
    forEachSlot([this](SlotModel& slot) {
        slot.forgetPlayer();
        // An earlier load may have lowered this level in readSlots, so the catalogue's value has
        // to come back before the new progress is read.
        if (const proto::SlotConfig* const config = _config->getSlotConfigById(slot.id))
            slot.unlockAtLevel = config->unlockLevel;
    });
    for (const proto::SuiteProgress& progress : suites) {
        const auto suite = getSuiteProgress(progress.id);
        if (!suite) {
            logWarn("Unknown Suite Progress Id={0}", *progress.id);
            continue;
        }
        suite->majorTimeStamp = static_cast<double>(*progress.majorHarvestTimeStamp);
        suite->minorTimeStamp = static_cast<double>(*progress.minorlHarvestTimeStamp);
        _suiteProgress.push_back(suite);
        readSlots(progress.slots);
    }
}

// Needs the player's level and the catalogue's unlock levels in place. For a player on level 12, a
// saved slot that the catalogue opens at 20 now opens at 12, while one that opens at 5 stays at 5.
void PlayerStatsModel::readSlots(const std::vector<proto::SlotMachine>& slots) {
    for (const proto::SlotMachine& progress : slots) {
        if (const auto slot = getSlot(progress.slotId)) {
            slot->readFromMessage(progress);
            slot->persisted = true;
            // What the player has opened stays open, also when the catalogue asks for a higher level by now.
            slot->unlockAtLevel = std::min(slot->unlockAtLevel, _xp->level());
        } else {
            logWarn("Unknown Slot Machine Id={0}", *progress.slotId);
        }
    }
}

bool PlayerStatsModel::hasSuiteProgress(std::string_view suiteId) const {
    return std::ranges::any_of(_suiteProgress, [&](const auto& suite) { return suite->id == suiteId; });
}

std::string PlayerStatsModel::getLatestSuiteUnlocked() const {
    if (!_suiteProgress.empty())
        return _suiteProgress.back()->id;
    return _config->suiteIds().empty() ? "" : _config->suiteIds().front();
}

std::shared_ptr<SuiteProgressModel> PlayerStatsModel::getSuiteProgress(const std::string& suiteId) const {
    return valueIn(_suiteById, suiteId);
}

// None when the catalogue has no suite for the slot.
std::shared_ptr<SuiteProgressModel> PlayerStatsModel::getSuiteForSlot(const std::string& slotId) const {
    const proto::SuiteConfig* const suite = _config->getSuiteForSlot(slotId);
    return suite ? getSuiteProgress(suite->id) : nullptr;
}

std::shared_ptr<SlotModel> PlayerStatsModel::getSlot(const std::string& slotId) const {
    return valueIn(_slotById, slotId);
}

// A slot that wasn't left since the load has no exit level and takes the current one, so its meter
// has nothing left to light.
void PlayerStatsModel::updateModelsRevealedStatusToCurrent() {
    forEachSlot([level = _xp->level()](SlotModel& slot) {
        const std::uint32_t seenLevel = slot.xpLevelOnSlotExit == -1 ? level : slot.xpLevelOnSlotExit;
        // A suite's first slot has no meter.
        slot.progressUnlocked = slot.previous ? slot.starsAtLevel(seenLevel) : level;
    });
}

// Leaves progressUnlocked as it is, so calling it again on the same level gives the same result.
// For a slot at level 8 after one at level 1, a player who left on level 4 and is now on 6 has
// seen 4 stars, and 2 are still to light.
void PlayerStatsModel::updateModelsBasedOffXP() {
    forEachSlot([level = _xp->level()](SlotModel& slot) {
        // After a load the slots are locked again, so the first call announces each one that the
        // level opens, and with it the achievement.
        slot.setUnlocked(slot.unlockAtLevel <= level);
        slot.progressToUnlock = slot.starsAtLevel(level) - slot.progressUnlocked;
    });
}

// Tells of the slots that are open already, without touching their locks, whereas slotUnlocked
// speaks only when one opens.
void PlayerStatsModel::triggerAllSlotUnlockedAchievements() {
    forEachSlot([this](const SlotModel& slot) {
        if (slot.isUnlocked())
            triggerUnlockAchievement(slot.id);
    });
}

void PlayerStatsModel::triggerUnlockAchievement(const std::string& slotId) {
    if (_bus)
        _bus->tell(TriggerAchievement{slotId + "_unlock"});
}

template <class Function>
void PlayerStatsModel::forEachSlot(Function function) const {
    // Goes by the catalogue's list because the map has no order, and includes suites that the
    // player hasn't unlocked. Walking _slotById instead would visit a slot twice when its
    // free-spin mode has an id, too.
    for (const std::string& suiteId : _config->suiteIds()) {
        const auto suite = getSuiteProgress(suiteId);
        if (!suite)
            continue;
        for (const auto& slot : suite->slots)
            function(*slot);
        if (suite->comingSoonElement)
            function(*suite->comingSoonElement);
    }
}

} // namespace brisnel
