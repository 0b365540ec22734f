/*
 * Declares a command whose injected models supply the three things it needs: whether to report,
 * for which application and for which user.
 */
#pragma once

#include "brisnel/appinstall/ApplicationInstallOrUpdateChecker.h"
#include "brisnel/tessik/TessikIdentity.h"

namespace brisnel {

/// Tells Nanigans of an installation.
class TrackNanigansInstall : public Described<TrackNanigansInstall, Command> {
public:
    void execute() override;

private:
    Shared<ApplicationInstallOrUpdateChecker> _installation;
    Shared<BuildConfigModel> _build;
    Shared<TessikIdentity> _identity;
};

} // namespace brisnel
