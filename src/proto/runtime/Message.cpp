#include "proto/runtime/Message.h"

#include <fmt/format.h>

namespace proto {

string encodeSource(std::string_view text, std::string_view file) {
    constexpr std::string_view mark = "# proto-message: ";
    const std::string_view line = text.substr(0, text.find('\n'));
    const Type* const type = line.starts_with(mark) ? Type::find(line.substr(mark.size())) : nullptr;
    if (!type)
        throw Error(fmt::format("{}:1: error: '{}' and the name of a message expected", file, mark));
    AnyMessage message(*type);
    message.parse(text, file);
    return message.write();
}

} // namespace proto
