#pragma once

#include <pugixml.hpp>

#include <optional>
#include <string>

namespace sorbel {

/// A class of devices that share their art: its tier.
struct DeviceCategory {
    /// As the files of the packs name it.
    std::string name = "xdpi";
    /// The pixels of its art for a unit of the layouts.
    double scaleFactor = 2;

    /// The last row of the table that has a criterion which fits this device; none when no row has.
    static std::optional<DeviceCategory> detect(pugi::xml_node table);
};

} // namespace sorbel
