#pragma once

#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/screens/BrisnelScreenLoaderBase.h"
#include "brisnel/slots/bonus/BonusModeTransitionCommand.h"
#include "proto/Picker.h"

namespace brisnel {

/// Brings the player from a machine into its raining money. Whoever left the game during one begins it anew.
class RainMoneyTransitionCommand : public BonusTransitionOn<RainMoneyTransitionCommand, BeginRainingMoney> {
private:
    void begin() override;
    void open(std::shared_ptr<const proto::PickerConfig> rules);
};

/// Loads the raining money of a machine. The screen's key is the id of the mode.
class RainMoneyModeLoader : public Described<RainMoneyModeLoader, BrisnelScreenLoaderBase> {
protected:
    std::vector<std::string> getAssetPackNames() override;
    std::vector<std::string> getAudioPackNames() override { return {mode().audioPack}; }
    void loadConfigurations() override;

private:
    const proto::RainingMoneyConfig& mode() const {
        return existing(_catalogue->getRainMoneyConfigById(screenKey()), screenKey());
    }

    Shared<BrisnelConfigModel> _catalogue;
};

} // namespace brisnel
