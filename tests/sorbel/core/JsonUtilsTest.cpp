/*
 * Parses JSON into records and lists, and checks that malformed text throws.
 */
#include "sorbel/core/JsonUtils.h"

#include <gtest/gtest.h>

using namespace platform;
using namespace sorbel;

TEST(JsonUtils, ReadsWhatComesFromOutside) {
    const Value value = parseJson(R"({"list": [1, 1.5, "a", true, null]})");
    const auto list = value.object<Record>()->get("list").object<List>();
    EXPECT_EQ(list->values, (std::vector<Value>{1, 1.5, "a", true, {}}));
    // The last text is well-formed with its million closed brackets, so it must be refused for its
    // depth and not overflow the stack.
    for (const std::string& text :
         {std::string("{"), std::string(1'000'000, '['), std::string(1'000'000, '[') + std::string(1'000'000, ']')})
        EXPECT_THROW(parseJson(text), std::exception);
}
