#include "packer/Xml.h"

#include <fmt/format.h>

#include <cmath>
#include <sstream>

namespace packer {

void set(pugi::xml_node node, const char* attribute, const std::string& value) {
    node.append_attribute(attribute) = value.c_str();
}

void set(pugi::xml_node node, const char* attribute, double value) {
    constexpr double precision = 1e5;
    // Adding zero turns a negative zero into a plain one.
    set(node, attribute, fmt::to_string(std::round(value * precision) / precision + 0.0));
}

std::string toText(const pugi::xml_document& document) {
    std::ostringstream text;
    document.save(text, " ");
    return std::move(text).str();
}

} // namespace packer
