/*
 * Writes an object with a number and a byte string as AMF, compares its bytes, and reads it back
 * at the sizes where the encoding changes. Reading returns nothing for a well-formed value of
 * another kind or class, and throws for bytes that are cut off or make no sense.
 */
#include "platform/files/Amf.h"

#include <gtest/gtest.h>

using namespace platform;

namespace {

std::string written(double number, const std::string& bytes) {
    std::string object;
    appendAmfObject(object, "C", {{"n", number}, {"b", bytes}});
    return object;
}

} // namespace

TEST(Amf, WritesAnObjectWithItsClassAndMembers) {
    // The literals are split because C and b are hex digits and would be taken into the escape
    // before them. 300 is written in two groups of seven bits, 2 * 128 + 44.
    EXPECT_EQ(written(300, "xy"), "\x0A\x2B\x03"
                                  "C\x03n\x03"
                                  "b\x04\x82\x2C\x0C\x05xy\x01");
}

TEST(Amf, ReadsWhatItWrites) {
    // Beside each limit at which the form of a number or of a length changes.
    for (const double number : {0., -1., 127., 128., 16383., 16384., 2097151., 2097152., 268435455., 268435456.,
                                -268435456., -268435457., 0.5, 1e300})
        for (const std::size_t size : {0, 63, 64, 8191, 8192, 1048575, 1048576}) {
            // A length shares its number with a flag bit, so it grows by a byte at 64 where a
            // number does at 128. The text behind it shows that reading stops at the object's end.
            const std::string bytes = written(number, std::string(size, 'x')) + "rest";
            ByteInput in(bytes);
            const auto members = takeAmfObject(in, "C");
            EXPECT_EQ(std::get<double>(members->at("n")), number);
            EXPECT_EQ(std::get<std::string>(members->at("b")).size(), size);
            EXPECT_EQ(in.rest(), "rest");
        }
}

TEST(Amf, RefusesWhatItDoesNotExpect) {
    const std::string good = written(1, "x");
    const auto take = [](std::string_view bytes, const char* name = "C") {
        ByteInput in(bytes);
        return takeAmfObject(in, name).has_value();
    };
    EXPECT_FALSE(take(good, "D"));
    EXPECT_FALSE(take("\x06\x03x"));
    // Each shorter beginning of a good object has to throw, the empty one included.
    for (std::size_t size = 0; size < good.size(); ++size)
        EXPECT_THROW(take(good.substr(0, size)), std::exception) << size;
    // Lengths from hell, a reference, and a member that the class doesn't have.
    EXPECT_THROW(take("\x0A\xFF\xFF\xFF\xFB\x03"
                      "C"),
                 std::exception);
    EXPECT_THROW(take("\x0A\x0B\xFF\xFF\xFF\xFF"), std::exception);
    EXPECT_THROW(take("\x0A\x0B\x02"), std::exception);
    EXPECT_THROW(take("\x0A\x0B\x03"
                      "C\x03x"),
                 std::exception);
}
