#pragma once

#include <cstdint>
#include <istream>
#include <string>
#include <vector>

// Reads zip archives, as far as asset packs need it: stored and deflated entries. Nothing that an archive says of
// itself is believed unchecked.
//
// The entries of a pack are read on all cores at once. With libzip, each would have to open the archive for itself, and
// reading would take twice as long.

namespace sorbel {

struct ZipEntry {
    std::string name;
    std::uint16_t method;
    /// The CRC-32 of its contents.
    std::uint32_t checksum;
    /// How many bytes the entry takes in the archive.
    std::uint32_t compressedSize;
    /// Where the entry's own header is.
    std::uint32_t position;
};

/// The entries in the order of the archive's directory. Throws when it is malformed or has encrypted entries.
std::vector<ZipEntry> listZip(std::istream& archive);

/// The contents of an entry. Throws when they are cut short, damaged or compressed in another way.
std::string readZip(std::istream& archive, const ZipEntry& entry);

/// Reads all of it, and throws if anything is damaged.
void checkZip(std::istream& archive);

} // namespace sorbel
