/*
 * Checks how amounts become text: hundredths of a coin written out, with or without decimals, and
 * big numbers shortened by localised patterns. Both need their language set first.
 */
#include "brisnel/common/CoinNumberConverterFormatter.h"
#include "brisnel/common/NumberUtils.h"
#include "platform/runtime/Device.h"
#include "sorbel/core/TextLocalizer.h"

#include <gtest/gtest.h>

using namespace brisnel;

TEST(CoinTextTest, WritesHundredthsAsCoins) {
    platform::Device::current().language = "en-US";
    struct Case {
        double hundredths;
        const char* plain;
        const char* withZeros;
        const char* whole;
    };
    // Without fractions the amounts are rounded: 1,234.56 goes up to 1,235 and 0.05 down to 0.
    for (const Case& amount : {Case{123'456, "1,234.56", "1,234.56", "1,235"},
                               {100'000, "1,000", "1,000.00", "1,000"},
                               {150, "1.5", "1.50", "2"},
                               {5, "0.05", "0.05", "0"},
                               {2'200'000'000, "22,000,000", "22,000,000.00", "22,000,000"}}) {
        // One formatter takes the settings one after the other, so trailing zeros are still on in
        // the last format(); without fractions they have no effect.
        CoinNumberConverterFormatter formatter;
        EXPECT_EQ(formatter.format(amount.hundredths), amount.plain);
        formatter.setTrailingZeros(CoinNumberConverterFormatter::TrailingZeros::on);
        EXPECT_EQ(formatter.format(amount.hundredths), amount.withZeros);
        formatter.setFractions(false);
        EXPECT_EQ(formatter.format(amount.hundredths), amount.whole);
    }
}

TEST(BigNumberTest, ShortensFromTenThousandOn) {
    const auto texts = platform::create<sorbel::TextLocalizer>();
    texts->setCurrentLanguage("ENG_US");
    texts->registerTextLanguageString("ENG_US", "big_number_billions_abbr", "%billions%B");
    texts->registerTextLanguageString("ENG_US", "big_number_millions_abbr", "%millions%M");
    texts->registerTextLanguageString("ENG_US", "big_number_thousands_abbr", "%thousands%K");
    // Shortening starts above 10,000, not at it: 10,000.5 is 10K, but 10,000 is written out.
    // Numbers are cut, not rounded, so 999,999,999 stays 999M and 12.9 becomes 12.
    const std::pair<double, const char*> cases[] = {{2.5e9, "2B"},      {999'999'999, "999M"}, {1e6, "1M"},
                                                    {15'999, "15K"},    {10'001, "10K"},       {10'000.5, "10K"},
                                                    {10'000, "10,000"}, {12.9, "12"},          {0, "0"}};
    for (const auto& [number, text] : cases)
        EXPECT_EQ(BigNumberFormatter::format(number), text);
}
