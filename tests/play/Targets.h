#pragma once

#include "platform/display/Geometry.h"

#include <string>
#include <vector>

namespace platform {
class NativeStage;
}

/// A button that a player could press now, and where.
struct Target {
    std::string name;
    platform::Point pixel;
};

std::vector<Target> findTargets(platform::NativeStage& stage);
