/*
 * Turns a text into a pugixml document or throws an Error; what is returned has passed both the
 * parser and a walk that limits the depth.
 */
#include "platform/files/Xml.h"

#include "platform/runtime/Error.h"

#include <fmt/format.h>

#include <algorithm>

namespace platform {
namespace {

constexpr int deepestNesting = 200;

class DepthCheck : public pugi::xml_tree_walker {
    // Returning false ends the walk, and `traverse` then returns false as well.
    bool for_each(pugi::xml_node&) override { return depth() < deepestNesting; }
};

} // namespace

pugi::xml_document parseXml(std::string_view text) {
    pugi::xml_document document;
    if (const auto result = document.load_buffer(text.data(), text.size()); !result) {
        const auto fault = text.begin() + std::min<std::ptrdiff_t>(result.offset, std::ssize(text));
        throw Error(fmt::format("{} in line {}", result.description(), 1 + std::count(text.begin(), fault, '\n')));
    }
    if (DepthCheck check; !document.traverse(check))
        throw Error("The elements are nested too deeply");
    return document;
}

} // namespace platform
