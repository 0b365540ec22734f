#pragma once

#include "brisnel/common/rest/StartRequestCommand.h"
#include "sorbel/assets/AssetManager.h"
#include "sorbel/assets/DlcIndex.h"

namespace brisnel {

/// Gets the index of the asset packs that can be downloaded, and makes the
/// asset manager for this device. The start waits until the disk has room for
/// what is still to come.
class GetDlcIndexCommand : public platform::Described<GetDlcIndexCommand, StartRequestCommand> {
public:
    using Described::Described;

protected:
    void populate() override;
    void read(const sorbel::RestAnswer& answer) override;
    void onSuccessHandler(const sorbel::RestAnswer& answer) override;

private:
    void makeAssetManager(const std::optional<sorbel::DeviceCategory>& category);
    void checkSpace();

    sorbel::DlcIndex _index;
    std::shared_ptr<sorbel::AssetManager> _assets;
};

} // namespace brisnel
