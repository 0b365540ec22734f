/*
 * Finds the device's category by testing each row of a table against the screen and the operating
 * system. One criterion that fits is enough for a row, and kinds other than the three known ones
 * fit nothing.
 */
#include "sorbel/assets/DeviceCategory.h"

#include "platform/core/Log.h"
#include "platform/runtime/Device.h"
#include "sorbel/core/XmlUtils.h"

#include <algorithm>
#include <cctype>

namespace sorbel {
namespace {

bool isWithin(double value, pugi::xml_node criterion) {
    // The lower bound is excluded and the upper included: with min 160 and max 240, 240 fits and
    // 160 doesn't, so rows can share a bound without overlap.
    return value > parseUintAttribute(criterion, "min") && value <= parseUintAttribute(criterion, "max");
}

bool runsOn(std::string system, pugi::xml_node criterion) {
    std::ranges::transform(system, system.begin(), [](unsigned char letter) { return std::tolower(letter); });
    // The system is in lower case by now, so the name in the table must be too.
    return system.find(criterion.attribute("name").value()) != std::string::npos;
}

bool fits(pugi::xml_node criterion) {
    const Device& device = Device::current();
    const std::string_view kind = criterion.name();
    return (kind == "dpi" && isWithin(device.screenDpi, criterion)) ||
           (kind == "resX" && isWithin(std::max(device.screenWidth, device.screenHeight), criterion)) ||
           (kind == "os" && runsOn(device.operatingSystem, criterion));
}

} // namespace

std::optional<DeviceCategory> DeviceCategory::detect(pugi::xml_node table) {
    std::optional<DeviceCategory> category;
    for (const pugi::xml_node definition : table.children("definition"))
        if (std::ranges::any_of(definition.children(), fits))
            category = {definition.attribute("name").value(), parseNumberAttribute(definition, "scalefactor")};
    if (category)
        logInfo("Detected Device Category : {} at {} pixels a unit", category->name, category->scaleFactor);
    return category;
}

} // namespace sorbel
