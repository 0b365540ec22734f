#pragma once

#include "platform/files/Files.h"

#include <functional>

/// For files that only this program writes.
namespace platform::files {

/// Keeps a file or folder as NAME.damaged, out of the way of the next; a second one as NAME.damaged2, and so on. That
/// needs no right to read it.
void setAside(const Path& file, std::string_view reason);

/// What read(bytes) makes of a file; an empty value when there is none. One that it throws for is damaged and set
/// aside, as is one that can't be read any more. Throws Unreadable when that is so only now.
template <class Read>
auto readUndamaged(const Path& file, Read read) -> std::invoke_result_t<Read, const std::string&> {
    if (!exists(file))
        return {};
    try {
        return read(files::read(file));
    } catch (const Unreadable&) {
        throw;
    } catch (const std::exception& error) {
        setAside(file, error.what());
        return {};
    }
}

/// Makes a folder unless it is there. Another takes the place of one that can't be listed any more, so this is for
/// files that can be had again. Throws Unreadable.
void makeDirectory(const Path& directory);

/// For what can be done without, such as a setting: on a full disk, the file stays as it was.
void writeIfPossible(const Path& file, std::string_view bytes);

} // namespace platform::files
