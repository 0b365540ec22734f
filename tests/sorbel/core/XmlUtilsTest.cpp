/*
 * Reads typed values out of XML attributes and child elements. What matters most is the line
 * between an absent attribute, which gives the default or nullopt, and one that is present but
 * empty or unreadable. Texts are converted with fixed rules for fractions, signs and hexadecimal
 * digits, which the tables below pin down.
 */
#include "sorbel/core/XmlUtils.h"

#include "platform/files/Xml.h"

#include <gmock/gmock.h>

using namespace platform;
using namespace sorbel;
using testing::ElementsAre;
using testing::Optional;

TEST(XmlUtils, ConvertsNumbersExactly) {
    const pugi::xml_document document = parseXml(
        R"(<a real="12.9" negative="-3.7" minus="-1" hex="0x1A" word="abc" unit=" 12px" empty="" big="1e99"/>)");
    const pugi::xml_node a = document.first_child();
    struct Case {
        const char* name;
        std::int32_t asInt;
        std::uint32_t asUint;
        double asNumber;
    };
    // Integers cut the fraction and wrap for unsigned, so -3.7 gives -3 and 4294967293. They give
    // 0 for unreadable text, where the real reading takes the default 10. That reading also
    // accepts a leading number, so " 12px" gives 12 and "0x1A" stops after its 0.
    for (const Case& expected : {Case{"real", 12, 12, 12.9},
                                 {"negative", -3, 4294967293, -3.7},
                                 {"minus", -1, 4294967295, -1},
                                 {"hex", 26, 26, 0},
                                 {"word", 0, 0, 10},
                                 {"unit", 0, 0, 12},
                                 {"empty", 0, 0, 10},
                                 {"big", 0, 0, 1e99},
                                 {"absent", 10, 10, 10}}) {
        EXPECT_EQ(parseIntAttribute(a, expected.name, 10), expected.asInt) << expected.name;
        EXPECT_EQ(parseUintAttribute(a, expected.name, 10), expected.asUint) << expected.name;
        EXPECT_EQ(parseNumberAttribute(a, expected.name, 10), expected.asNumber) << expected.name;
    }
}

TEST(XmlUtils, TellsAbsentAttributesFromEmptyOnes) {
    const pugi::xml_document document =
        parseXml(R"(<a list=" US, ,GB" numbers="1,-1" empty="" flag="yes" odd="maybe"/>)");
    const pugi::xml_node a = document.first_child();
    // The plain list keeps blanks and empty parts, so an empty attribute is a list of one empty
    // string; the comma-separated reading trims the parts and drops blank ones.
    EXPECT_THAT(parseStringVectorAttribute(a, "list"), Optional(ElementsAre(" US", " ", "GB")));
    EXPECT_THAT(parseStringVectorAttribute(a, "empty"), Optional(ElementsAre("")));
    EXPECT_EQ(parseStringVectorAttribute(a, "absent"), std::nullopt);
    EXPECT_THAT(parseCommaSeparatedAttribute(a, "list"), Optional(ElementsAre("US", "GB")));
    EXPECT_EQ(parseCommaSeparatedAttribute(a, "absent"), std::nullopt);
    // The -1 wraps to the largest unsigned value.
    EXPECT_THAT(parseUintVectorAttribute(a, "numbers"), Optional(ElementsAre(1u, 4294967295u)));
    EXPECT_TRUE(parseBooleanAttribute(a, "flag"));
    // The default is for absent attributes: an unknown word is false even when the default is
    // true.
    EXPECT_FALSE(parseBooleanAttribute(a, "odd", true));
    EXPECT_TRUE(parseBooleanAttribute(a, "absent", true));
}

TEST(XmlUtils, ReadsDays) {
    const pugi::xml_document document = parseXml(R"(<a day="2013-05-21" marked="2013-05-21Z" empty=""/>)");
    // The Z changes nothing, as both forms mean midnight UTC.
    for (const char* name : {"day", "marked"})
        EXPECT_EQ(parseUTCDateAttribute(document.first_child(), name), 1'369'094'400'000) << name;
    EXPECT_EQ(parseUTCDateAttribute(document.first_child(), "empty"), std::nullopt);
}

TEST(XmlUtils, ReadsChildrenAsWhatTheyLookLike) {
    const pugi::xml_document document = parseXml(
        "<r><hex>0x1F</hex><int> 42 </int><real>-5</real><flag>TRUE</flag><text>yes</text><none/><b><c>x</c></b></r>");
    // The type follows from the look of the text: hexadecimal and unsigned digits become integers,
    // "-5" a real, and true or false in any case a flag. "yes" stays text here, although
    // parseBooleanAttribute reads it as true. An element with children becomes a nested record.
    const auto values = parseChildrenNamesAndValues(document.first_child());
    EXPECT_EQ(values->get("hex"), Value(31));
    EXPECT_EQ(values->get("int"), Value(42));
    EXPECT_EQ(values->get("real"), Value(-5.0));
    EXPECT_EQ(values->get("flag"), Value(true));
    EXPECT_EQ(values->get("text"), Value("yes"));
    EXPECT_EQ(values->get("none"), Value(""));
    EXPECT_EQ(values->get("b").object<Record>()->get("c"), Value("x"));
}
