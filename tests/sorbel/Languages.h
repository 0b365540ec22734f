#pragma once

#include "platform/files/Files.h"
#include "platform/files/Xml.h"

#include <fmt/format.h>

#include <map>

/// The languages that the sample content has texts in, with what devices call them: "GER_DE" is "de".
inline std::map<std::string, std::string> contentLanguages() {
    const auto read = [](const char* name) {
        return platform::parseXml(
            platform::files::read(platform::files::Path(PACKED_CONTENT "/application/config") / name));
    };
    const pugi::xml_document texts = read("localization_base.xml"), known = read("localizer.xml");
    std::map<std::string, std::string> languages;
    for (const pugi::xpath_node& row : known.select_nodes("//language")) {
        const std::string name = row.node().attribute("name").value();
        if (texts.select_node(fmt::format("//content[@lang='{}']", name).c_str()))
            languages[name] = row.node().attribute("languageCode").value();
    }
    return languages;
}
