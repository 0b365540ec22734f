#include "platform/files/OwnFiles.h"

namespace platform::files {

void writeIfPossible(const Path& file, std::string_view bytes) {
    try {
        write(file, bytes, Durable::soon);
    } catch (const std::exception& error) {
        logWarn("{} isn't kept. {}", file.filename().string(), error.what());
    }
}

} // namespace platform::files
