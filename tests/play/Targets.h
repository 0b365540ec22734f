#pragma once

#include "platform/display/Geometry.h"

#include <memory>
#include <string>
#include <vector>

namespace platform {
class NativeStage;
}
namespace sorbel {
class UIButton;
}

/// A button that a player could press now, and where.
struct Target {
    std::string name;
    platform::Point pixel;
};

std::vector<Target> findTargets(platform::NativeStage& stage);

/// The buttons that can be used, and lie open before the player, but that no touch reaches.
std::vector<std::shared_ptr<sorbel::UIButton>> findDeafButtons(platform::NativeStage& stage);
