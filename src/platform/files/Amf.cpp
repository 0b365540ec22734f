/*
 * Writes and reads binary values of two shapes: an object with a class name and named members, and
 * a set of texts kept as a dictionary. The append functions add to the end of a byte string, and
 * the take functions consume the same layout from a ByteInput, so a change on one side needs its
 * mirror on the other. Lengths and headers pass through appendCount and takeCount, often with
 * flags in their low bits. A kind or flag that the reader doesn't know makes it throw or return
 * nothing.
 */
#include "platform/files/Amf.h"

#include <bit>

namespace platform {
namespace {

enum Marker : std::uint8_t {
    isTrue = 0x03,
    integer = 0x04,
    real = 0x05,
    text = 0x06,
    object = 0x0A,
    byteArray = 0x0C,
    dictionary = 0x11
};

/// Lengths and other numbers have 29 bits: up to three groups of seven, and then eight.
constexpr std::uint32_t most = (1u << 29) - 1;
/// Marks what stands here itself, and is no reference to something before it.
constexpr std::uint32_t isInline = 1;
/// An object that names its members, and could have more.
constexpr std::uint32_t isDynamicObject = 0b1011;

// Seven bits go into each byte, highest first, and the top bit says that another byte follows. So
// 300 becomes 0x82 0x2C: 300 >> 7 is 2, and 44 is left. From 1 << 21 on there are four bytes, the
// last with eight bits of its own. The count has to fit in 29 bits, as higher ones would be lost.
void appendCount(std::string& bytes, std::uint32_t count) {
    constexpr std::uint32_t more = 0x80;
    const bool isLong = count >= 1u << 21;
    const std::uint32_t last = isLong ? count & 0xFF : count & 0x7F;
    const std::uint32_t groups = isLong ? count >> 8 : count >> 7;
    for (int shift = 14; shift >= 0; shift -= 7)
        if (isLong || groups >> shift)
            bytes += static_cast<char>(groups >> shift | more);
    bytes += static_cast<char>(last);
}

std::uint32_t takeCount(ByteInput& in) {
    std::uint32_t count = 0;
    for (int group = 0; group < 3; ++group) {
        const auto byte = in.number<std::uint8_t>();
        count = count << 7 | (byte & 0x7F);
        if (byte < 0x80)
            return count;
    }
    // After three bytes that each announced another, the fourth has no such mark, so all of its
    // eight bits count.
    return count << 8 | in.number<std::uint8_t>();
}

void appendText(std::string& bytes, std::string_view text) {
    if (text.size() > most >> 1)
        throw std::length_error("Too long for this format");
    appendCount(bytes, static_cast<std::uint32_t>(text.size()) << 1 | isInline);
    bytes += text;
}

std::string_view takeText(ByteInput& in) {
    const std::uint32_t header = takeCount(in);
    if (!(header & isInline))
        throw std::runtime_error("A reference where none can be");
    return in.take(header >> 1);
}

void appendNumberValue(std::string& bytes, double number) {
    constexpr double limit = 1 << 28;
    // The range is tested first because converting a double that doesn't fit an int32_t is
    // undefined. NaN fails these comparisons and is kept as a real, as are fractions.
    if (number >= -limit && number < limit && number == static_cast<std::int32_t>(number)) {
        bytes += static_cast<char>(Marker::integer);
        // The mask keeps the low 29 bits of a negative number: -1 becomes 0x1FFFFFFF, and
        // takeValue shifts that up and down by 3 to get -1 back.
        appendCount(bytes, static_cast<std::uint32_t>(static_cast<std::int32_t>(number)) & most);
    } else {
        bytes += static_cast<char>(Marker::real);
        appendNumber(bytes, std::bit_cast<std::uint64_t>(number));
    }
}

AmfValue takeValue(ByteInput& in) {
    switch (in.number<std::uint8_t>()) {
    case Marker::integer:
        // The highest of the 29 bits is the sign.
        return static_cast<double>(static_cast<std::int32_t>(takeCount(in) << 3) >> 3);
    case Marker::real:
        return std::bit_cast<double>(in.number<std::uint64_t>());
    case Marker::byteArray:
        return std::string(takeText(in));
    default:
        throw std::runtime_error("An unknown kind of value");
    }
}

} // namespace

void appendAmfObject(std::string& bytes, std::string_view className,
                     const std::vector<std::pair<std::string_view, AmfValue>>& members) {
    bytes += static_cast<char>(Marker::object);
    // With two members this is 2 << 4 | 0b1011, or 43. All names follow, then all values in the
    // same order, since that is how the reader pairs them.
    appendCount(bytes, static_cast<std::uint32_t>(members.size()) << 4 | isDynamicObject);
    appendText(bytes, className);
    for (const auto& [name, value] : members)
        appendText(bytes, name);
    for (const auto& [name, value] : members) {
        if (const auto* number = std::get_if<double>(&value)) {
            appendNumberValue(bytes, *number);
        } else {
            bytes += static_cast<char>(Marker::byteArray);
            appendText(bytes, std::get<std::string>(value));
        }
    }
    // An empty name ends the list of further members, of which none are written; takeAmfObject
    // throws when it finds another there.
    appendText(bytes, "");
}

std::optional<std::map<std::string, AmfValue, std::less<>>> takeAmfObject(ByteInput& in, std::string_view className) {
    if (in.number<std::uint8_t>() != Marker::object)
        return std::nullopt;
    const std::uint32_t traits = takeCount(in);
    if ((traits & 0b1111) != isDynamicObject || takeText(in) != className)
        return std::nullopt;
    std::vector<std::string_view> names;
    for (std::uint32_t left = traits >> 4; left > 0; --left)
        names.push_back(takeText(in));
    std::map<std::string, AmfValue, std::less<>> members;
    for (const std::string_view name : names)
        members.emplace(name, takeValue(in));
    if (!takeText(in).empty())
        throw std::runtime_error("More members than the class has");
    return members;
}

std::string amfDictionaryOf(const std::set<std::string>& keys) {
    constexpr char strongKeys = 0;
    std::string bytes{static_cast<char>(Marker::dictionary)};
    appendCount(bytes, static_cast<std::uint32_t>(keys.size()) << 1 | isInline);
    bytes += strongKeys;
    for (const std::string& key : keys) {
        bytes += static_cast<char>(Marker::text);
        appendText(bytes, key);
        bytes += static_cast<char>(Marker::isTrue);
    }
    return bytes;
}

std::set<std::string> keysOfAmfDictionary(std::string_view bytes) {
    ByteInput in(bytes);
    if (in.number<std::uint8_t>() != Marker::dictionary)
        return {};
    const std::uint32_t header = takeCount(in);
    // Skips the byte that amfDictionaryOf writes as strongKeys, whatever its value.
    in.take(1);
    std::set<std::string> keys;
    for (std::uint32_t left = header >> 1; left > 0; --left) {
        if (in.number<std::uint8_t>() != Marker::text)
            throw std::runtime_error("A key that is no text");
        keys.emplace(takeText(in));
        if (in.number<std::uint8_t>() != Marker::isTrue)
            throw std::runtime_error("A value that is not true");
    }
    return keys;
}

} // namespace platform
