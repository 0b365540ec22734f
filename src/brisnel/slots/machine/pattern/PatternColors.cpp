/*
 * Turns the id of a pattern into its colour by reading the number after the prefix and looking it
 * up in a repeating table.
 */
#include "brisnel/slots/machine/pattern/PatternColors.h"

#include <charconv>
#include <iterator>

namespace brisnel {
namespace {

/// Of "line1" and so on. After the thirtieth they begin anew.
constexpr std::uint32_t colors[] = {
    0xD71918, 0x00CB15, 0x0A66CA, 0xFE980E, 0x990BCA, 0x0DE3FF, 0xADFF4D, 0xFDFE1F, 0xFF00F6, 0x23AC70,
    0xA26EEB, 0xEB73B9, 0x85FF6D, 0xFFC44C, 0xCA5F00, 0x0063AD, 0xB3007A, 0xFF7A5C, 0xFF8AB5, 0x0041D3,
    0xD02A65, 0xBED500, 0x5CFFEA, 0x0078A9, 0xFFE178, 0xA70C70, 0xD71918, 0xECECEC, 0xA80E11, 0x3B6300,
};
constexpr std::size_t mostLines = 50;

} // namespace

std::uint32_t getPatternColor(std::string_view patternId) {
    constexpr std::string_view prefix = "line";
    if (!patternId.starts_with(prefix))
        return 0;
    patternId.remove_prefix(prefix.size());
    std::size_t number = 0;
    const char* const end = patternId.data() + patternId.size();
    const auto read = std::from_chars(patternId.data(), end, number);
    // The whole rest must be a number from 1 to 50 without a leading zero. An empty or overflowing
    // one leaves number at 0, and so gives black.
    if (read.ptr != end || number < 1 || number > mostLines || patternId.starts_with('0'))
        return 0;
    // "line31" gives 30 % 30 = 0, the first colour again.
    return colors[(number - 1) % std::size(colors)];
}

} // namespace brisnel
