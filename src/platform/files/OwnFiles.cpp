/*
 * Puts damaged files and folders aside under a new name, so that the program can go on with fresh
 * ones. makeDirectory tests a folder by listing it and falls back on setAside, while
 * writeIfPossible turns a failed write into a warning.
 */
#include "platform/files/OwnFiles.h"

#include "platform/core/Log.h"

namespace platform::files {
namespace {

constexpr const char* damagedSuffix = ".damaged";

} // namespace

void setAside(const Path& file, std::string_view reason) {
    const std::string usual = file.string() + damagedSuffix;
    Path place = usual;
    // With cache.damaged already there, cache goes to cache.damaged2.
    for (int number = 2; exists(place); ++number)
        place = usual + std::to_string(number);
    logError("A damaged file is kept as {}: {}", place.string(), reason);
    move(file, place, Existing::replace);
}

void makeDirectory(const Path& directory) {
    create_directories(directory);
    try {
        // Only the throwing matters here; an Unreadable folder stays, as it may be listed again
        // later.
        list(directory);
    } catch (const Unreadable&) {
        throw;
    } catch (const std::exception& error) {
        // One is enough of what is large and can be had again.
        std::error_code ignored;
        remove_all(Path(directory.string() + damagedSuffix), ignored);
        setAside(directory, error.what());
        create_directories(directory);
    }
}

void writeIfPossible(const Path& file, std::string_view bytes) {
    try {
        write(file, bytes, Durable::soon);
    } catch (const std::exception& error) {
        logWarn("{} isn't kept. {}", file.filename().string(), error.what());
    }
}

} // namespace platform::files
