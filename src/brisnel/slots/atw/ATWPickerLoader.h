#pragma once

#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/screens/BrisnelScreenLoaderBase.h"

namespace brisnel {

/// Loads pick-a-prize. The screen's key is the id of the bonus mode.
class ATWPickerLoader : public Described<ATWPickerLoader, BrisnelScreenLoaderBase> {
protected:
    std::vector<std::string> getAssetPackNames() override {
        return {*config().avatarPack, *config().layoutPack, *config().resourcesPack};
    }
    std::vector<std::string> getAudioPackNames() override { return {*config().audioPack}; }

private:
    const proto::ATWPickerConfig& config() const;

    Shared<BrisnelConfigModel> _catalogue;
};

} // namespace brisnel
