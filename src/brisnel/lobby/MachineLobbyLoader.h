#pragma once

#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/model/MachineLobbyModel.h"
#include "brisnel/common/screens/BrisnelScreenLoaderBase.h"
#include "brisnel/download/SlotsDownloadingQueue.h"
#include "brisnel/loading/LoadingScreenContentView.h"
#include "platform/context/Bus.h"

namespace brisnel {

/// Loads the lobby of a suite, whose id is the screen's key. What the suite still lacks on this device is downloaded.
class MachineLobbyLoader : public Described<MachineLobbyLoader, BrisnelScreenLoaderBase> {
protected:
    std::deque<Step> getLoadSteps() override;
    std::vector<std::string> getAssetPackNames() override;
    void loadConfigurations() override;

private:
    const proto::SuiteConfig& suite() const;
    void downloadResources();

    Shared<Bus> _bus;
    Shared<BrisnelConfigModel> _catalogue;
    Shared<MachineLobbyModel> _lobby;
    Shared<LoadingScreenContentView> _loadingScreen;
    Shared<SlotsDownloadingQueue> _machines;
    /// It goes on when the player gives up the lobby meanwhile.
    std::shared_ptr<ResourceDownloadQueue> _download;
};

} // namespace brisnel
