#pragma once

#include "platform/display/Geometry.h"
#include "play/Chance.h"

#include <memory>
#include <string>
#include <vector>

namespace platform {
class NativeStage;
}
namespace sorbel {
class UIButton;
}

/// Something that a player could press now, and where.
struct Target {
    std::string name;
    platform::Point pixel;
};

std::vector<Target> findTargets(platform::NativeStage& stage);
/// One of them for somebody who mostly wants to spin.
const Target& choose(const std::vector<Target>& targets, Chance& chance);

/// The buttons that can be used, and lie open before the player, but that no touch reaches.
std::vector<std::shared_ptr<sorbel::UIButton>> findDeafButtons(platform::NativeStage& stage);
