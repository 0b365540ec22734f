#pragma once

#include "brisnel/common/rest/Server.h"
#include "platform/context/Command.h"
#include "platform/runtime/Wish.h"
#include "sorbel/assets/AssetManager.h"
#include "sorbel/assets/DlcIndex.h"
#include "sorbel/assets/XMLAsset.h"

namespace brisnel {

/// Asks which asset packs can be downloaded.
struct GetDlcIndex {
    static constexpr const char* endpoint = "dlc_index";
    static constexpr auto session = Server::Session::none;
    using Answer = DlcIndex;
    bool holdsGame = true;

    static void write(Record& values);
    static Answer read(const RestAnswer& answer) { return DlcIndex::fromJSON(*answer.json); }
};

/// Gets the index of the asset packs that can be downloaded, and makes the asset manager for this device. The start
/// waits until the disk has room for what is still to come.
class GetDlcIndexCommand : public Described<GetDlcIndexCommand, Command> {
public:
    void execute() override;

private:
    void makeAssetManager(const DlcIndex& index, const std::optional<DeviceCategory>& category);
    void tellOfRefusal();
    void checkSpace();

    std::shared_ptr<XMLAsset> _categories;
    /// The disk may not tell at once what is there.
    std::shared_ptr<Wish> _packs;
    std::shared_ptr<AssetManager> _assets;
};

} // namespace brisnel
