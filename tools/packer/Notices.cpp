#include "packer/Notices.h"

#include "packer/Source.h"

#include <pugixml.hpp>

#include <sstream>

namespace packer {

namespace {

/// A paragraph ends at an empty line, for which these files also write a dot.
void addParagraphs(pugi::xml_node body, const std::string& text) {
    // An empty handle means that no paragraph is open, so several empty lines in a row make no
    // empty paragraphs.
    pugi::xml_node paragraph;
    for (const std::string& line : split(text, '\n')) {
        const size_t start = line.find_first_not_of(" \t");
        if (start == std::string::npos || line.substr(start) == ".") {
            paragraph = {};
            continue;
        }
        if (paragraph)
            paragraph.append_child("br");
        else
            paragraph = body.append_child("p");
        // As a text node it is escaped when the page is saved, so addresses in angle brackets stay
        // readable.
        paragraph.append_child(pugi::node_pcdata).set_value(line.c_str() + start);
    }
}

} // namespace

std::string noticesPage(const std::filesystem::path& source) {
    pugi::xml_document page;
    page.append_child(pugi::node_doctype).set_value("html");
    pugi::xml_node html = page.append_child("html");
    html.append_child("head").append_child("title").text() = "Notices";
    pugi::xml_node body = html.append_child("body");
    for (const Line& line : readLines(source)) {
        const std::filesystem::path notice = "/usr/share/doc/" + line.text + "/copyright";
        if (!exists(notice))
            throw SourceError(line.place, "the package \"" + line.text + "\" brings no " + notice.string());
        body.append_child("h2").text() = line.text.c_str();
        addParagraphs(body, readFile(notice));
    }
    std::ostringstream text;
    // Otherwise pugixml would put an XML declaration before the doctype.
    page.save(text, "", pugi::format_raw | pugi::format_no_declaration);
    return std::move(text).str();
}

} // namespace packer
