#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace packer {

struct ZipEntry {
    std::string name;
    std::string data;
};

/// A zip archive. The same entries always give the same bytes.
std::string zip(const std::vector<ZipEntry>& entries);

uint32_t checksum(const std::string& data);

} // namespace packer
