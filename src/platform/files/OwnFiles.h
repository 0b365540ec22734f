#pragma once

#include "platform/core/Log.h"
#include "platform/files/Files.h"

#include <functional>

/// For files that only this program writes.
namespace platform::files {

/// What read(bytes) makes of a file; an empty value when there is none. One that it throws for is damaged: it is set
/// aside as NAME.damaged, out of the way of the next. Throws Unreadable when it can't be read now.
template <class Read>
auto readUndamaged(const Path& file, Read read) -> std::invoke_result_t<Read, const std::string&> {
    if (!exists(file))
        return {};
    const std::string bytes = files::read(file);
    try {
        return read(bytes);
    } catch (const std::exception& error) {
        const std::string place = file.string() + ".damaged";
        logError("A damaged file is kept as {}: {}", place, error.what());
        move(file, place, Existing::replace);
        return {};
    }
}

/// For what can be done without, such as a setting: on a full disk, the file stays as it was.
void writeIfPossible(const Path& file, std::string_view bytes);

} // namespace platform::files
