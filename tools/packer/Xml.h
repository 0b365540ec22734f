#pragma once

#include <pugixml.hpp>

#include <string>

namespace packer {

void set(pugi::xml_node node, const char* attribute, const std::string& value);
/// Rounded to what a screen can show, which keeps the noise of the arithmetic out of the file.
void set(pugi::xml_node node, const char* attribute, double value);

std::string toText(const pugi::xml_document& document);

} // namespace packer
