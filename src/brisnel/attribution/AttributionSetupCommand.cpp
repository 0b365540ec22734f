#include "brisnel/attribution/Fiksu.h"
#include "brisnel/attribution/MobileAppTracker.h"
#include "brisnel/attribution/TrackNanigansInstall.h"
#include "brisnel/common/Features.h"
#include "sorbel/core/BuildGlobalProperties.h"

namespace brisnel {

void AttributionSetupCommand::execute() {
    if (BuildGlobalProperties::isOnDevice()) {
        start<MobileAppTracker>();
        start<Fiksu>();
    }
    on<TrackNanigansInstall, TessikIdentitySet>(CommandMap::Lasting::once);
}

} // namespace brisnel
