#pragma once

#include "brisnel/common/model/BaseModel.h"
#include "platform/runtime/Error.h"
#include "proto/BrisnelConfig.h"

#include <string>
#include <unordered_map>

namespace proto {
struct BootStrapConfig;
}

namespace brisnel {

/// The catalogue of suites, slots and levels, with all that is in it by its id; and what the server said at the start.
/// A look-up of an id that the catalogue lacks gives none.
class BrisnelConfigModel : public Described<BrisnelConfigModel, BaseModel> {
public:
    const std::shared_ptr<const proto::BrisnelConfig>& config() const { return _config; }
    void setConfig(std::shared_ptr<const proto::BrisnelConfig> config);

    const std::vector<std::string>& suiteIds() const { return _suiteIds; }
    const proto::SuiteConfig* getSuiteConfigById(std::string_view id) const;
    /// In the order of their unlocking; without the coming-soon element.
    std::vector<std::string> getSlotIdsInSuite(std::string_view suiteId) const;
    /// The same with the coming-soon element, if there is one, at the end.
    const std::vector<std::string>& getSuiteSlotIds(std::string_view suiteId) const;
    /// Also of a free-spin mode.
    const proto::SlotConfig* getSlotConfigById(std::string_view id) const;
    const proto::SuiteConfig* getSuiteForSlot(std::string_view slotId) const;

    /// The slot that a bonus mode belongs to; empty when there is none.
    std::string_view getParentSlotIdForBonusMode(std::string_view modeId) const;
    const proto::RainingMoneyConfig* getRainMoneyConfigById(std::string_view modeId) const;
    const proto::ATWPickerConfig* getATWPickerConfigById(std::string_view modeId) const;

    const proto::XPLevelConfig* getXPLevelConfig(std::uint32_t level) const;

    /// None until the server has answered.
    std::shared_ptr<const proto::BootStrapConfig> bootstrapConfig;
    /// Whether the start-up has downloaded the first lobby's packs, so that the lobby need not.
    bool initialLoadingScreen = false;

private:
    /// Keys and values are in the catalogue.
    template <class T>
    using ById = std::unordered_map<std::string_view, T>;

    void add(const proto::SuiteConfig& suite);
    void addModes(const proto::SlotConfig& slot);

    std::shared_ptr<const proto::BrisnelConfig> _config;
    std::vector<std::string> _suiteIds;
    ById<const proto::SuiteConfig*> _suites;
    ById<std::vector<std::string>> _suiteSlotIds;
    ById<const proto::SlotConfig*> _slots;
    ById<const proto::SuiteConfig*> _suiteOfSlot;
    ById<std::string_view> _slotOfMode;
    ById<const proto::RainingMoneyConfig*> _rainingMoney;
    ById<const proto::ATWPickerConfig*> _pickers;
};

/// An entry of the catalogue that the caller can't do without. Throws when there is none.
template <class Config>
const Config& existing(const Config* entry, const std::string& id) {
    if (!entry)
        throw Error("The catalogue has no " + id);
    return *entry;
}

} // namespace brisnel
