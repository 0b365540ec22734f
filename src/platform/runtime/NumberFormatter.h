#pragma once

#include "platform/core/Layers.h"

#include <cstdint>
#include <memory>
#include <string>

namespace platform {

/// Writes numbers as people of a locale do, always with the digits 0 to 9.
class NumberFormatter {
public:
    /// The locale's name, as in "pt-BR". An unknown one gives a neutral format.
    explicit NumberFormatter(const std::string& locale);
    ~NumberFormatter();

    /// The most digits after the decimal separator. The number is rounded to them, a half away from zero.
    void setFractionDigits(int digits);
    /// Fills the fraction up with zeros.
    void setTrailingZeros(bool isOn);
    /// Whether a 0 stands before the decimal separator of a number below one.
    void setLeadingZero(bool isOn);

    std::string format(double number) const;
    std::string formatInt(std::int64_t number) const;

private:
    struct Format;

    void update();

    std::string _locale;
    int _fractionDigits = 2;
    bool _hasTrailingZeros = false;
    bool _hasLeadingZero = true;
    std::unique_ptr<const Format> _format;
};

} // namespace platform
