/*
 * Turns the text of a message source into bytes, finding the class by the name in its first line.
 */
#include "proto/runtime/Message.h"

#include "proto/runtime/Text.h"

#include <fmt/format.h>

namespace proto {

string encodeSource(std::string_view text, std::string_view file) {
    return encodeSource(text, file, {});
}

string encodeSource(std::string_view text, std::string_view file,
                    const std::function<void(const SourceValue&)>& onValue) {
    constexpr std::string_view mark = "# proto-message: ";
    const std::string_view line = text.substr(0, text.find('\n'));
    const Type* const type = line.starts_with(mark) ? Type::find(line.substr(mark.size())) : nullptr;
    if (!type)
        throw Error(fmt::format("{}:1: error: '{}' and the name of a message expected", file, mark));
    // The whole text goes in, first line too: it is a comment to the parser, and line numbers stay
    // right.
    TextInput in(text, file);
    if (onValue)
        in.onValue = [&](SourceValue value) {
            // The path begins with a dot, so .rides becomes RideConfig.rides.
            value.field.insert(0, type->name());
            onValue(value);
        };
    const auto message = type->make();
    type->parse(*message, in, "");
    return type->write(*message);
}

} // namespace proto
