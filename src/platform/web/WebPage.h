#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace platform {

/// What there is to read on a web page.
struct WebPage {
    struct Block {
        enum class Kind { paragraph, heading, item };

        Kind kind = Kind::paragraph;
        /// Without markup, in UTF-8. Its lines end only where the page wants it.
        std::string text;
        /// Where its first link leads, as the page says it; empty without one.
        std::string link{};

        bool operator==(const Block&) const = default;
    };

    std::string title;
    std::vector<Block> blocks;

    /// Reads HTML, however damaged.
    static WebPage read(std::string_view html);
};

} // namespace platform
