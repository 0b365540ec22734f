/*
 * Answers questions about files on top of the platform's file functions: whether a folder has
 * room, how a size reads, where an outside path may lead, and what a properties file holds. The
 * helpers share no state.
 */
#include "brisnel/common/FileUtils.h"

#include "platform/core/Log.h"
#include "sorbel/core/TextUtils.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace brisnel {
namespace {

using platform::files::Path;

} // namespace

bool FileUtils::hasSpaceAvailable(const Path& directory, std::uint64_t bytes) {
    try {
        // Creating a file proves that the folder takes one, which the free bytes alone don't tell.
        // A std::exception from here ends in false.
        files::remove(files::makeTemporary(directory));
        return files::freeBytes(directory) >= bytes;
    } catch (const std::exception& error) {
        logWarn("hasSpaceAvailable space check failed. {}", error.what());
        return false;
    }
}

std::string FileUtils::bytesToString(std::uint64_t bytes, Rounding rounding) {
    constexpr std::array units{"bytes", "Kb", "MB", "GB", "TB", "PB", "EB"};
    auto size = static_cast<double>(bytes);
    std::size_t unit = 0;
    // 64 bits hold less than 16 EB, so the loop ends within the units: 1,610,612,736 bytes take
    // three divisions and give 1.5 GB.
    for (; size >= 1024; ++unit)
        size /= 1024;
    size = rounding == Rounding::fuzzy ? std::ceil(size / 100) * 100 : std::round(size * 100) / 100;
    return fmt::format("{} {}", size, units[unit]);
}

std::optional<Path> FileUtils::fileWithin(const Path& directory, const std::string& path) {
    const Path relative = path;
    // An absolute path would replace the directory when joined. ".." is refused as a whole
    // component only: "a/../b" fails, "a..b" passes.
    const bool leadsOut = path.empty() || relative.is_absolute() || path.find('\\') != std::string::npos ||
                          std::count(relative.begin(), relative.end(), "..") > 0;
    return leadsOut ? std::nullopt : std::optional(directory / relative);
}

FileUtils::Properties FileUtils::readProperties(const Path& file) {
    Properties properties;
    for (std::string line : split(files::read(file), '\n')) {
        if (line.ends_with('\r'))
            line.pop_back();
        const std::vector<std::string> parts = split(line, '=');
        // A line without "=" gets an empty value, and a repeated key keeps its last one.
        properties[parts[0]] = parts.size() > 1 ? parts[1] : "";
    }
    return properties;
}

} // namespace brisnel
