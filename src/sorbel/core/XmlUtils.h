#pragma once

#include "platform/core/Value.h"

#include <pugixml.hpp>

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// Reads the framework's XML descriptions. An attribute's text alone is attribute(name).as_string(fallback).

namespace sorbel {

/// All text directly inside an element.
std::string textOf(pugi::xml_node element);

/// The fallback stands for an absent attribute only: a text that is no number gives 0.
std::int32_t parseIntAttribute(pugi::xml_node element, const char* name, std::int32_t fallback = 0);
std::uint32_t parseUintAttribute(pugi::xml_node element, const char* name, std::uint32_t fallback = 0);
/// The number that the whole text is; 0 when it isn't one.
double parseWholeNumberAttribute(pugi::xml_node element, const char* name);
/// The number that the text begins with; the fallback when there is none.
double parseNumberAttribute(pugi::xml_node element, const char* name, double fallback = 0);
/// Any text but "true", "1", "yes" and "on" gives false.
bool parseBooleanAttribute(pugi::xml_node element, const char* name, bool fallback = false);

/// The lists are none when the attribute is absent. The first keeps its parts as they are, empty ones included; the
/// last loses empty parts and the white space around the others.
std::optional<std::vector<std::string>> parseStringVectorAttribute(pugi::xml_node element, const char* name);
std::optional<std::vector<std::uint32_t>> parseUintVectorAttribute(pugi::xml_node element, const char* name);
std::optional<std::vector<std::string>> parseCommaSeparatedAttribute(pugi::xml_node element, const char* name);

/// The start in UTC of a day written as "2013-05-21", in milliseconds since the epoch.
std::optional<double> parseUTCDateAttribute(pugi::xml_node element, const char* name);

/// The element's text as what it looks like: a number, a flag ("true" or "false"), or a text.
Value parseValue(pugi::xml_node element);
/// The children by their names: each a value or, when it holds elements that aren't empty, another such record.
std::shared_ptr<Record> parseChildrenNamesAndValues(pugi::xml_node element);

} // namespace sorbel
