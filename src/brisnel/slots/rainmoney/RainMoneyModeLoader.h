#pragma once

#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/screens/BrisnelScreenLoaderBase.h"

namespace brisnel {

/// Loads the raining money of a machine. The screen's key is the id of the mode.
class RainMoneyModeLoader : public Described<RainMoneyModeLoader, BrisnelScreenLoaderBase> {
protected:
    std::vector<std::string> getAssetPackNames() override;
    std::vector<std::string> getAudioPackNames() override { return {mode().audioPack}; }
    void loadConfigurations() override;

private:
    const proto::RainingMoneyConfig& mode() const;

    Shared<BrisnelConfigModel> _catalogue;
};

} // namespace brisnel
