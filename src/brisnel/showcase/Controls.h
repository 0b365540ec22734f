#pragma once

#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// A box with a text in its middle, around its own origin.
std::shared_ptr<sorbel::IDisplayElementContainer> makeLabel(std::string text, double width, double height,
                                                            std::uint32_t color);

/// What lies behind everything on a screen. It is larger than any window needs.
std::shared_ptr<sorbel::IDisplayElement> makeBackground(std::uint32_t color);

/// A button that triggers an event. It is named after its text.
std::shared_ptr<sorbel::UIButton> makeButton(const std::string& text, platform::Point place, platform::EventType event,
                                             std::shared_ptr<platform::Record> data = nullptr);

} // namespace brisnel
