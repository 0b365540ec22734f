/*
 * Builds a zip archive in memory. One pass over the entries writes each one's header and data to
 * the archive and its record to a separate directory string, which follows at the end with the
 * closing record. Sizes and offsets take 32 bits and the number of entries 16, so an archive has
 * to stay within these.
 */
#include "packer/Zip.h"

#include <zlib.h>

#include <stdexcept>

namespace packer {

namespace {

constexpr uint16_t version = 20;
constexpr uint16_t namesAreUtf8 = 1 << 11;
constexpr uint16_t stored = 0, deflated = 8;
/// The first day that an archive can name.
constexpr uint32_t noDate = 1 << 21 | 1 << 16;

// Lowest byte first: 0x0403 becomes 3, 4. The argument's type picks the overload and so the width
// of the field, hence the casts in the calls.
void append(std::string& archive, uint16_t value) {
    archive += {char(value), char(value >> 8)};
}

void append(std::string& archive, uint32_t value) {
    append(archive, uint16_t(value));
    append(archive, uint16_t(value >> 16));
}

/// Without the zlib header, as archives want it.
std::string deflate(const std::string& data) {
    z_stream stream = {};
    if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, -MAX_WBITS, 9, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::runtime_error("cannot deflate");
    // Room for the worst case, so a single call with Z_FINISH gets everything out. The string is
    // cut to the real length afterwards.
    std::string result(deflateBound(&stream, data.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(data.data()));
    stream.avail_in = uInt(data.size());
    stream.next_out = reinterpret_cast<Bytef*>(result.data());
    stream.avail_out = uInt(result.size());
    ::deflate(&stream, Z_FINISH);
    result.resize(stream.total_out);
    deflateEnd(&stream);
    return result;
}

} // namespace

uint32_t checksum(const std::string& data) {
    return uint32_t(crc32_z(0, reinterpret_cast<const Bytef*>(data.data()), data.size()));
}

std::string zip(const std::vector<ZipEntry>& entries) {
    std::string archive, directory;
    for (const ZipEntry& entry : entries) {
        const bool isPacked = entry.name.ends_with(".webp") || entry.name.ends_with(".sound");
        const std::string packed = isPacked ? entry.data : deflate(entry.data);
        // Of 1000 bytes, at most 899 may be left. Entries that count as packed already keep their
        // size, so they end up stored.
        const bool pays = packed.size() < entry.data.size() * 9 / 10;
        // These fields are the same in the entry's header and in its directory record.
        std::string description;
        append(description, version);
        append(description, namesAreUtf8);
        append(description, pays ? deflated : stored);
        append(description, noDate);
        append(description, checksum(entry.data));
        append(description, uint32_t(pays ? packed.size() : entry.data.size()));
        append(description, uint32_t(entry.data.size()));
        append(description, uint16_t(entry.name.size()));
        append(description, uint16_t(0)); // no extra field

        directory += "PK\1\2";
        append(directory, version);
        directory += description;
        directory.append(10, '\0'); // no comment, first disk, no attributes
        // Where the entry's header will begin, so this has to come before the archive grows.
        append(directory, uint32_t(archive.size()));
        directory += entry.name;

        archive += "PK\3\4" + description + entry.name + (pays ? packed : entry.data);
    }
    const auto start = uint32_t(archive.size());
    const auto count = uint16_t(entries.size());
    archive += directory + "PK\5\6";
    append(archive, uint32_t(0)); // one disk
    append(archive, count);
    append(archive, count);
    append(archive, uint32_t(directory.size()));
    append(archive, start);
    append(archive, uint16_t(0)); // no comment
    return archive;
}

} // namespace packer
