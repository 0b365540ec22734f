#pragma once

#include "brisnel/common/BrisnelFilePaths.h"
#include "brisnel/config/ConfigIndex.h"
#include "sorbel/assets/FileAssetPack.h"

namespace brisnel {

/// Makes downloads fail at random, for whoever tries out what the game does then. Nothing happens until it is enabled.
class ChaosMonkeyService : public Described<ChaosMonkeyService, Object> {
public:
    static constexpr double faultProbability = 0.3;

    explicit ChaosMonkeyService(std::shared_ptr<BrisnelFilePaths> paths = Shared<BrisnelFilePaths>())
        : _paths(std::move(paths)) {}

    bool isEnabled() const { return _isEnabled; }
    void setEnabled(bool isEnabled);

    /// The entry, or one whose file isn't there.
    ConfigEntryIndex goBananas(ConfigEntryIndex entry) const;
    /// The pack, or one in its place that can't be downloaded. The next call for that one gives the real pack back.
    std::shared_ptr<FileAssetPack> stickFingerInLightSocket(std::shared_ptr<FileAssetPack> pack);

private:
    bool isFaultDue() const;

    std::shared_ptr<BrisnelFilePaths> _paths;
    bool _isEnabled = false;
    /// The packs that others stand for, by their names.
    std::map<std::string, std::shared_ptr<FileAssetPack>> _replaced;
};

} // namespace brisnel
