#pragma once

#include "platform/files/Files.h"

#include <map>

namespace brisnel {

/// What the game does with files, beyond the platform.
namespace FileUtils {

/// Whether a file can be written in that folder, and so many bytes are free there.
bool hasSpaceAvailable(const files::Path& directory, std::uint64_t bytes);

enum class Rounding { exact, fuzzy };
/// A size for people, as in "1.5 GB"; or, fuzzy, rounded up to whole hundreds: "400 MB".
std::string bytesToString(std::uint64_t bytes, Rounding rounding = Rounding::exact);

/// A file below the folder by a path that came from outside. None for one that would lead out of it.
std::optional<files::Path> fileWithin(const files::Path& directory, const std::string& path);

using Properties = std::map<std::string, std::string, std::less<>>;
/// A file with a line for each property: its key, "=" and its value, both as they stand.
Properties readProperties(const files::Path& file);

} // namespace FileUtils

} // namespace brisnel
