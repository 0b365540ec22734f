/*
 * Compares the checksum of a file's bytes with the one in its name; a name that carries none
 * passes.
 */
#include "proto/ReleasedFile.h"

#include <zlib.h>

#include <algorithm>
#include <charconv>

namespace proto {

bool isWhole(const std::filesystem::path& file, std::string_view bytes) {
    const std::string name = file.stem().string();
    const std::size_t mark = name.rfind("-r");
    std::uint32_t expected = 0;
    if (mark == std::string::npos ||
        std::from_chars(name.data() + mark + 2, name.data() + name.size(), expected).ec != std::errc())
        return true;
    // The CRC-32 of no bytes is 0, which becomes 1 here.
    return std::max(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()), 1ul) == expected;
}

} // namespace proto
