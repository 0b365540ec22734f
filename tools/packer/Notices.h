#pragma once

#include <filesystem>
#include <string>

namespace packer {

/// A web page of what the makers of these packages want to be told of them in each copy. The source names a Debian
/// package a line, and each brings its text.
std::string noticesPage(const std::filesystem::path& source);

} // namespace packer
