#include "brisnel/attribution/Fiksu.h"
#include "brisnel/attribution/MobileAppTracker.h"
#include "brisnel/attribution/TrackNanigansInstall.h"
#include "brisnel/common/Features.h"
#include "sorbel/core/BuildGlobalProperties.h"

namespace brisnel {

void AttributionSetupCommand::execute() {
    using sorbel::BuildGlobalProperties;
    if (BuildGlobalProperties::isMobile() && !BuildGlobalProperties::isRunningOnEmulator()) {
        start<MobileAppTracker>();
        start<Fiksu>();
    }
    on<TrackNanigansInstall, TessikIdentitySet>(platform::CommandMap::Lasting::once);
}

} // namespace brisnel
