#include "platform/core/Utf8.h"

#include <algorithm>

namespace platform {

std::u32string decodeUtf8(std::string_view text) {
    std::u32string result;
    for (std::size_t index = 0; index < text.size();) {
        const auto lead = static_cast<unsigned char>(text[index++]);
        const int more = lead < 0x80 ? 0 : lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : lead >= 0xC0 ? 1 : -1;
        char32_t character = more == 0 ? lead : lead & (0x3F >> std::max(more, 0));
        int left = more;
        for (; left > 0 && index < text.size() && (text[index] & 0xC0) == 0x80; --left)
            character = character << 6 | (text[index++] & 0x3F);
        result += left == 0 ? character : U'\uFFFD';
    }
    return result;
}

} // namespace platform
