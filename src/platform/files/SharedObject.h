#pragma once

#include "platform/files/Files.h"

#include <map>

namespace platform {

/// Named texts that stay from one run to the next, such as copies of configuration files.
class SharedObject {
public:
    /// Reads what an earlier run kept under that name. A damaged file reads as an empty one. Throws Unreadable.
    explicit SharedObject(const std::string& name);

    std::map<std::string, std::string> values;

    /// Writes the values to the disk.
    void flush() const;

private:
    files::Path _file;
};

} // namespace platform
