#pragma once

#include "brisnel/common/BrisnelFilePaths.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "platform/context/Command.h"

#include <set>

namespace brisnel {

/// Knows whether this run is the first one after an installation or an update. A file has every version that ever ran
/// on the device.
class ApplicationInstallOrUpdateChecker : public Described<ApplicationInstallOrUpdateChecker, Object> {
public:
    void appStartedWithVersion(const std::string& version);
    bool isFreshInstall() const { return _isFreshInstall; }
    bool isUpdate() const { return _isUpdate; }

private:
    std::set<std::string> readVersions();

    const files::Path _versionsFile = Shared<BrisnelFilePaths>()->appDataDirectory() / "app-installed-versions";
    bool _isFreshInstall = false;
    bool _isUpdate = false;
};

class ApplicationInstallCheckCommand : public Described<ApplicationInstallCheckCommand, Command> {
public:
    void execute() override { _checker->appStartedWithVersion(_build->clientVersionWithSnapshotRemoved()); }

private:
    Shared<ApplicationInstallOrUpdateChecker> _checker;
    Shared<BuildConfigModel> _build;
};

} // namespace brisnel
