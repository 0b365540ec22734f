/*
 * Tells the screen loader which asset packs and configurations a raining money needs. The packs
 * are named by the catalogue's entry, the configurations by the screen's key and a suffix, so both
 * depend on that key.
 */
#include "brisnel/slots/rainmoney/RainMoneyModeLoader.h"

#include "brisnel/common/picker/RainingMoneyConstants.h"
#include "platform/runtime/Error.h"
#include "proto/RainingMoney.h"

namespace brisnel {

// Throws instead of returning null, so callers use the result unchecked.
const proto::RainingMoneyConfig& RainMoneyModeLoader::mode() const {
    const proto::RainingMoneyConfig* const config = _catalogue->getRainMoneyConfigById(screenKey());
    if (!config)
        throw Error("The catalogue has no raining money " + screenKey());
    return *config;
}

std::vector<std::string> RainMoneyModeLoader::getAssetPackNames() {
    return {mode().resourcesPack, mode().layoutPack, mode().bonusPanelsPack};
}

void RainMoneyModeLoader::loadConfigurations() {
    loadConfiguration<proto::PickerConfig>(screenKey() + RainingMoneyConstants::PICKER_SUFFIX);
    loadConfiguration<proto::RainingMoneyBonusViewConfig>(screenKey() + RainingMoneyConstants::UI_CONFIG_SUFFIX);
}

} // namespace brisnel
