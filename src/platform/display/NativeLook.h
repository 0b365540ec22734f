#pragma once

#include "platform/display/Stage.h"
#include "platform/display/TextField.h"

#include <functional>

/// What the operating system's own panels look like. Their sizes are for a screen of one height, and scaled to others.
namespace platform::native {

constexpr std::uint32_t panelColor = 0xF4F4F4;
constexpr std::uint32_t textColor = 0x202020;
/// For what is beside the point.
constexpr std::uint32_t faintColor = 0x707070;
constexpr std::uint32_t accentColor = 0x2A6DB0;

double scaleFor(const Stage& stage);

std::shared_ptr<TextField> makeText(double width, double height, const std::string& text, double size,
                                    std::uint32_t color = textColor);
/// Empty. Calls back when what is in it is touched and let go.
std::shared_ptr<Container> makePressable(std::function<void()> onPressed);
std::shared_ptr<Container> makeButton(double width, double height, const std::string& label,
                                      std::function<void()> onPressed);
/// A text in the middle of a box. A long one gets smaller.
std::shared_ptr<TextField> makeCentredText(double width, double height, const std::string& text, double size,
                                           std::uint32_t color = textColor);

void add(Container& container, const std::shared_ptr<Node>& node, double x, double y, const char* name = "");

} // namespace platform::native
