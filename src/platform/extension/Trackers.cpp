#include "platform/extension/Trackers.h"

#include "platform/core/Log.h"
#include "platform/runtime/Error.h"

namespace platform {

void Tracker::add(std::string function, std::size_t numArguments) {
    add(function, numArguments, [function](std::span<const Value> arguments) -> Value {
        std::string report = function;
        for (const Value& argument : arguments)
            report += ' ' + argument.toText();
        logInfo("{}", report);
        told.dispatch(report);
        return {};
    });
}

MobileAppTrackerService::MobileAppTrackerService() {
    // The account, and what proves that it is ours, are for nobody to see.
    add("init", [] { told.dispatch("init"); });
    for (const char* setting : {"setSiteId", "setDebugMode", "setAllowDuplicates", "setUserId"})
        add(setting, 1);
    add("trackInstall", 0);
    add("trackUpdate", 0);
    add("trackAction", 1);
    // The action, its items as JSON, what it has earned, and in which currency.
    add("trackActionWithEventItem", 4);
}

FiksuService::FiksuService() {
    add("isSupported", [] { return true; });
    add("create", 0);
    add("setClientId", [](const std::string& id) {
        constexpr std::size_t longestId = 64;
        if (id.empty() || id.size() > longestId)
            throw Error("This is no client id");
        told.dispatch("setClientId " + id);
    });
    add("uploadPurchaseEvent", 2);
    add("uploadRegistrationEvent", 0);
}

NanigansTracker::NanigansTracker() {
    // The application at Facebook, the user, and the type and name of what has happened.
    add("trackNanigansEvent", 4);
}

} // namespace platform
