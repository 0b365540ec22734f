/*
 * Starts the services that are told of installations and purchases. The two trackers are created
 * only on a device and wait for the player's identity by themselves. The Nanigans command is
 * mapped to the same event and runs once, as an installation is to be reported a single time.
 */
#include "brisnel/appinstall/ApplicationInstallOrUpdateChecker.h"
#include "brisnel/attribution/Fiksu.h"
#include "brisnel/attribution/MobileAppTracker.h"
#include "brisnel/common/Features.h"
#include "platform/core/Log.h"
#include "sorbel/core/BuildGlobalProperties.h"

namespace brisnel {
namespace {

/// Tells Nanigans of an installation.
class TrackNanigansInstall : public Described<TrackNanigansInstall, Command> {
public:
    void execute() override {
        // The checker must have seen the version by now, since its flag is false until then and
        // nothing would be sent.
        if (!Shared<ApplicationInstallOrUpdateChecker>()->isFreshInstall())
            return;
        const auto service = Extension::open("com.ombrix.sorbel.nanigans");
        if (!service)
            return logInfo("This device has no Nanigans");
        // Builds for the US region report under one Facebook application, those for the rest of
        // the world under another.
        const Shared<BuildConfigModel> build;
        const std::string& application =
            build->isDevicePlatformRegionUS() ? build->facebookAppId() : build->facebookRowAppId();
        const std::string& user = Shared<TessikIdentity>()->tessikUserId();
        service->call("trackNanigansEvent", {application, user, "install", "main"});
    }
};

} // namespace

void AttributionSetupCommand::execute() {
    if (BuildGlobalProperties::isOnDevice()) {
        start<MobileAppTracker>();
        start<Fiksu>();
    }
    // The command sends the user id, so it has to wait until the identity is set.
    on<TrackNanigansInstall, TessikIdentitySet>(CommandMap::Lasting::once);
}

} // namespace brisnel
