#pragma once

#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/common/screens/BrisnelScreenLoaderBase.h"
#include "brisnel/download/SlotsDownloadingQueue.h"
#include "brisnel/slots/machine/MachineModeModel.h"

namespace brisnel {

/// Loads what a machine needs, and fills the machine model. The screen's key is the id of a slot or a free-spin mode.
class MachineModeLoader : public Described<MachineModeLoader, BrisnelScreenLoaderBase> {
public:
    void unload() override;

protected:
    std::deque<Step> getLoadSteps() override;
    std::vector<std::string> getAssetPackNames() override;
    std::vector<std::string> getAudioPackNames() override;
    void loadConfigurations() override;
    /// What the dialogs and bonus games of a slot ask for later. They then have it at once.
    virtual void loadAdditionalConfigurations();

private:
    const proto::SlotConfig& slot() const { return existing(_catalogue->getSlotConfigById(screenKey()), screenKey()); }
    void downloadMachine();

    Shared<BrisnelConfigModel> _catalogue;
    Shared<PlayerStatsModel> _stats;
    Shared<MachineModeModel> _model;
    Shared<SlotsDownloadingQueue> _downloads;
};

} // namespace brisnel
