#include "platform/files/OwnFiles.h"

#include "platform/core/Log.h"

namespace platform::files {

void setAside(const Path& file, std::string_view reason) {
    const Path place = file.string() + ".damaged";
    logError("A damaged file is kept as {}: {}", place.string(), reason);
    std::error_code ignored;
    remove_all(place, ignored);
    move(file, place, Existing::replace);
}

void makeDirectory(const Path& directory) {
    create_directories(directory);
    try {
        list(directory);
    } catch (const Unreadable&) {
        throw;
    } catch (const std::exception& error) {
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
