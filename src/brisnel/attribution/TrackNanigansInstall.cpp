/*
 * Reports a first installation to Nanigans, under the application id of the build's region and
 * with the player's user id. Later runs and devices without the extension send nothing. The
 * identity must be set before this runs.
 */
#include "brisnel/attribution/TrackNanigansInstall.h"

#include "platform/core/Log.h"
#include "platform/extension/Extension.h"

namespace brisnel {

void TrackNanigansInstall::execute() {
    if (!_installation->isFreshInstall())
        return;
    const auto service = Extension::open("com.ombrix.sorbel.nanigans");
    if (!service)
        return logInfo("This device has no Nanigans");
    const std::string& application =
        _build->isDevicePlatformRegionUS() ? _build->facebookAppId() : _build->facebookRowAppId();
    service->call("trackNanigansEvent", {application, _identity->tessikUserId(), "install", "main"});
}

} // namespace brisnel
