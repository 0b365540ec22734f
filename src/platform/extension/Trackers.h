#pragma once

#include "platform/core/Signal.h"
#include "platform/extension/Extension.h"

namespace platform {

/// A simulated service that measures which advertisements bring players. Nothing that it is told leaves the device.
class Tracker : public Described<Tracker, Extension> {
public:
    /// What any of them was told, as in "trackAction open".
    static inline Signal<const std::string&> told;

protected:
    void add(std::string function, std::size_t numArguments);
    using Extension::add;
};

class MobileAppTrackerService : public Described<MobileAppTrackerService, Tracker> {
public:
    MobileAppTrackerService();
};

class FiksuService : public Described<FiksuService, Tracker> {
public:
    FiksuService();
};

class NanigansTracker : public Described<NanigansTracker, Tracker> {
public:
    NanigansTracker();
};

} // namespace platform
