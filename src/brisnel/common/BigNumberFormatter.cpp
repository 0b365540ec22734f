/*
 * Picks the largest unit that the number reaches and puts the count of such units, rounded down,
 * into a localized text.
 */
#include "brisnel/common/BigNumberFormatter.h"

#include "sorbel/core/TextLocalizer.h"

#include <cmath>

namespace brisnel {

std::string BigNumberFormatter::format(double number) {
    const TextLocalizer& texts = *TextLocalizer::current();
    const auto inUnits = [&](double unit, const char* textId, const char* parameter) {
        return texts.getTextWithNamedParameters(textId, {{parameter, std::floor(number / unit)}});
    };
    if (number >= 1e9)
        return inUnits(1e9, "big_number_billions_abbr", "billions");
    if (number >= 1e6)
        return inUnits(1e6, "big_number_millions_abbr", "millions");
    // Exactly 10,000 is still written in full; 12,900 is floored from 12.9 to 12.
    if (number > 10'000)
        return inUnits(1e3, "big_number_thousands_abbr", "thousands");
    return texts.getTextForInt(static_cast<std::int64_t>(number));
}

} // namespace brisnel
