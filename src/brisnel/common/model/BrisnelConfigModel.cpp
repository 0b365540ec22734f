/*
 * Indexes the catalogue once, when it is set, so that later look-ups by id are plain map searches.
 * Keys and entries point into the catalogue instead of copying it, which is why the model shares
 * its ownership. Suites lead to their slots, and slots to their bonus modes.
 */
#include "brisnel/common/model/BrisnelConfigModel.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"

namespace brisnel {

void BrisnelConfigModel::setConfig(std::shared_ptr<const proto::BrisnelConfig> config) {
    _config = std::move(config);
    for (const proto::SuiteConfig& suite : _config->suites)
        add(suite);
}

void BrisnelConfigModel::add(const proto::SuiteConfig& suite) {
    _suiteIds.push_back(suite.id);
    _suites[suite.id] = &suite;
    std::vector<std::string>& slotIds = _suiteSlotIds[suite.id];
    for (const proto::SlotConfig& slot : suite.slots) {
        slotIds.push_back(slot.id);
        _slots[slot.id] = &slot;
        _suiteOfSlot[slot.id] = &suite;
        addModes(slot);
    }
    // This element goes into the id list alone, not among the slots, so getSlotConfigById doesn't
    // find it by this entry.
    if (suite.transitionElement.has())
        slotIds.push_back(suite.transitionElement->id);
}

// A free-spin mode is itself a slot configuration and so joins the slots. It gets no suite here:
// go through getParentSlotIdForBonusMode, then getSuiteForSlot.
void BrisnelConfigModel::addModes(const proto::SlotConfig& slot) {
    const auto add = [&](const auto& mode, auto& modes) {
        if (!mode.has())
            return;
        modes[mode->id] = &*mode;
        _slotOfMode[mode->id] = slot.id;
    };
    add(slot.freespinSlotConfig, _slots);
    add(slot.rainingMoneyConfig, _rainingMoney);
    add(slot.atwPickerConfig, _pickers);
}

const proto::SuiteConfig* BrisnelConfigModel::getSuiteConfigById(std::string_view id) const {
    return valueIn(_suites, id);
}

std::vector<std::string> BrisnelConfigModel::getSlotIdsInSuite(std::string_view suiteId) const {
    std::vector<std::string> ids;
    if (const proto::SuiteConfig* const suite = getSuiteConfigById(suiteId))
        for (const proto::SlotConfig& slot : suite->slots)
            ids.push_back(slot.id);
    return ids;
}

const std::vector<std::string>& BrisnelConfigModel::getSuiteSlotIds(std::string_view suiteId) const {
    // Static, because the caller gets a reference that must outlive the call.
    static const std::vector<std::string> none;
    const auto found = _suiteSlotIds.find(suiteId);
    return found == _suiteSlotIds.end() ? none : found->second;
}

const proto::SlotConfig* BrisnelConfigModel::getSlotConfigById(std::string_view id) const {
    return valueIn(_slots, id);
}

const proto::SuiteConfig* BrisnelConfigModel::getSuiteForSlot(std::string_view slotId) const {
    return valueIn(_suiteOfSlot, slotId);
}

std::string_view BrisnelConfigModel::getParentSlotIdForBonusMode(std::string_view modeId) const {
    return valueIn(_slotOfMode, modeId);
}

const proto::RainingMoneyConfig* BrisnelConfigModel::getRainMoneyConfigById(std::string_view modeId) const {
    return valueIn(_rainingMoney, modeId);
}

const proto::ATWPickerConfig* BrisnelConfigModel::getATWPickerConfigById(std::string_view modeId) const {
    return valueIn(_pickers, modeId);
}

// Needs a catalogue, unlike the map look-ups. Level 3 is expected at index 2 and must also say
// that it is 3; a gap in the list gives a warning and null. Testing for 0 first keeps level - 1
// from wrapping.
const proto::XPLevelConfig* BrisnelConfigModel::getXPLevelConfig(std::uint32_t level) const {
    const std::vector<proto::XPLevelConfig>& levels = _config->xpLevels;
    if (level >= 1 && level <= levels.size() && levels[level - 1].level == level)
        return &levels[level - 1];
    logWarn("cannot find the level configuration for level {0}", level);
    return nullptr;
}

} // namespace brisnel
