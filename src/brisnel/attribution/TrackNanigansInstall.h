#pragma once

#include "brisnel/appinstall/ApplicationInstallOrUpdateChecker.h"
#include "brisnel/tessik/TessikIdentity.h"

namespace brisnel {

/// Tells Nanigans of an installation.
class TrackNanigansInstall : public platform::Described<TrackNanigansInstall, platform::Command> {
public:
    void execute() override;

private:
    platform::Shared<ApplicationInstallOrUpdateChecker> _installation;
    platform::Shared<BuildConfigModel> _build;
    platform::Shared<TessikIdentity> _identity;
};

} // namespace brisnel
