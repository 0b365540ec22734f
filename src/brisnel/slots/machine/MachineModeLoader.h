#pragma once

#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/game/screens/BrisnelScreenLoaderBase.h"
#include "brisnel/slots/machine/MachineModeModel.h"

namespace brisnel {

/// Loads what a machine needs, and fills the machine model. The screen's key is the id of a slot or a free-spin mode.
class MachineModeLoader : public platform::Described<MachineModeLoader, BrisnelScreenLoaderBase> {
public:
    void unload() override;

protected:
    std::vector<std::string> getAssetPackNames() override;
    std::vector<std::string> getAudioPackNames() override;
    void loadConfigurations() override;
    /// What the dialogs and bonus games of a slot ask for later. They then have it at once.
    virtual void loadAdditionalConfigurations();

private:
    const proto::SlotConfig& slot() const;

    platform::Shared<BrisnelConfigModel> _catalogue;
    platform::Shared<MachineModeModel> _model;
};

} // namespace brisnel
