/*
 * Splits, joins and hashes texts and reads flag words.
 */
#include "sorbel/core/TextUtils.h"

#include <gmock/gmock.h>

using namespace sorbel;
using testing::ElementsAre;

TEST(TextUtils, SplitsAndJoins) {
    EXPECT_THAT(split("a,, b,"), ElementsAre("a", "", " b", ""));
    // Unlike split, this drops the parts that are blank after trimming.
    EXPECT_THAT(splitAndTrim(" US ,, \t,GB, "), ElementsAre("US", "GB"));
    EXPECT_THAT(splitAndTrim(""), ElementsAre());
    for (const auto& [base, part] : {std::pair("a", "b"), {"a/", "b"}, {"a", "/b"}, {"a/", "/b"}})
        EXPECT_EQ(joinPath(base, part), "a/b");
    // An empty side adds no slash and leaves the other as it is.
    EXPECT_EQ(joinPath("", "/b"), "/b");
    EXPECT_EQ(joinPath("a", ""), "a");
}

TEST(TextUtils, ReadsTheWordsForAFlag) {
    EXPECT_EQ(parseFlag("YES"), true);
    EXPECT_EQ(parseFlag("Off"), false);
    // The plain set knows no "yes", which gives nullopt and not false.
    EXPECT_EQ(parseFlag("YES", FlagWords::plain), std::nullopt);
    EXPECT_EQ(parseFlag("False", FlagWords::plain), false);
    EXPECT_FALSE(isTrue(" true"));
    EXPECT_FALSE(isTrue(""));
}

TEST(TextUtils, SumsCharacters) {
    EXPECT_EQ(hashString(""), 0u);
    EXPECT_EQ(hashString("abc"), 294u);
    // The sum runs over UTF-16 units, so the emoji adds both halves of its surrogate pair.
    EXPECT_EQ(hashString("ä😀"), 0xE4u + 0xD83D + 0xDE00);
}
