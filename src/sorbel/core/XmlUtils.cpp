/*
 * Turns the attributes and texts of pugixml elements into numbers, flags, lists, dates and nested
 * records. The attribute readers take the raw text and pass it to the parsers for numbers and
 * texts, and differ mainly in what they give for an absent or unreadable one.
 * parseChildrenNamesAndValues() walks down a tree and leaves the leaves to parseValue(), which
 * picks a type from the look of the text.
 */
#include "sorbel/core/XmlUtils.h"

#include "sorbel/core/DateUtils.h"
#include "sorbel/core/Numbers.h"
#include "sorbel/core/TextUtils.h"

#include <algorithm>
#include <cmath>

namespace sorbel {
namespace {

// Looks two levels down: true for an element like <a><b>5</b></a>, but false for <a>5</a>, since a
// text node has no children, and for <a><b/></a>.
bool hasElementWithContent(pugi::xml_node element) {
    return std::any_of(element.begin(), element.end(),
                       [](pugi::xml_node child) { return !child.first_child().empty(); });
}

} // namespace

// Comments and child elements may break the text into several nodes, which are joined here in
// their order. The text inside child elements is not included.
std::string textOf(pugi::xml_node element) {
    std::string text;
    for (const pugi::xml_node child : element)
        if (child.type() == pugi::node_pcdata || child.type() == pugi::node_cdata)
            text += child.value();
    return text;
}

std::int32_t parseIntAttribute(pugi::xml_node element, const char* name, std::int32_t fallback) {
    const pugi::xml_attribute attribute = element.attribute(name);
    return attribute ? toInt32(parseNumber(attribute.value())) : fallback;
}

std::uint32_t parseUintAttribute(pugi::xml_node element, const char* name, std::uint32_t fallback) {
    const pugi::xml_attribute attribute = element.attribute(name);
    return attribute ? toUint32(parseNumber(attribute.value())) : fallback;
}

// An infinite value becomes 0 as well, so the result is always finite.
double parseWholeNumberAttribute(pugi::xml_node element, const char* name) {
    const double value = parseNumber(element.attribute(name).value());
    return std::isfinite(value) ? value : 0;
}

// pugixml gives an empty text for an absent attribute, so absence and a text without a number both
// end in the fallback, unlike in parseIntAttribute().
double parseNumberAttribute(pugi::xml_node element, const char* name, double fallback) {
    const double value = parseLeadingNumber(element.attribute(name).value());
    return std::isnan(value) ? fallback : value;
}

bool parseBooleanAttribute(pugi::xml_node element, const char* name, bool fallback) {
    const pugi::xml_attribute attribute = element.attribute(name);
    return attribute ? isTrue(attribute.value()) : fallback;
}

// An attribute that is present but empty gives a list with one empty part, where
// parseCommaSeparatedAttribute() gives an empty list.
std::optional<std::vector<std::string>> parseStringVectorAttribute(pugi::xml_node element, const char* name) {
    const pugi::xml_attribute attribute = element.attribute(name);
    return attribute ? std::optional(split(attribute.value())) : std::nullopt;
}

// Makes one number from each part, unreadable ones included, so the positions in the list match
// those in the text.
std::optional<std::vector<std::uint32_t>> parseUintVectorAttribute(pugi::xml_node element, const char* name) {
    const auto texts = parseStringVectorAttribute(element, name);
    if (!texts)
        return std::nullopt;
    std::vector<std::uint32_t> numbers;
    for (const std::string& text : *texts)
        numbers.push_back(toUint32(parseNumber(text)));
    return numbers;
}

std::optional<std::vector<std::string>> parseCommaSeparatedAttribute(pugi::xml_node element, const char* name) {
    const pugi::xml_attribute attribute = element.attribute(name);
    return attribute ? std::optional(splitAndTrim(attribute.value())) : std::nullopt;
}

std::optional<double> parseUTCDateAttribute(pugi::xml_node element, const char* name) {
    constexpr std::size_t dayLength = std::string_view("2013-05-21").size();
    const std::string_view text = element.attribute(name).value();
    if (text.empty())
        return std::nullopt;
    // One more character is let pass, as in "2013-05-21Z".
    std::vector<std::string> day = split(text.size() == dayLength + 1 ? text.substr(0, dayLength) : text, '-');
    // Guarantees the three parts that are read below: "2013-05" gets an empty day, and anything
    // after a third part is dropped.
    day.resize(3);
    return startOfDay(parseNumber(day[0]), parseNumber(day[1]), parseNumber(day[2]));
}

// The order of the tests decides the type: "12" becomes a signed integer, while "1.5" and "-3" get
// past the digits test and stay doubles. "1" is a number and not a flag, and "yes" stays a text
// because only the plain flag words count here.
Value parseValue(pugi::xml_node element) {
    const std::string whole = textOf(element);
    const std::string_view text = trim(whole);
    const double number = parseNumber(text);
    // Must come before the digits test, which finds no foreign character in an empty text either
    // and would make a number of it.
    if (text.empty())
        return text;
    if (text.starts_with("0x"))
        return toUint32(number);
    if (text.find_first_not_of("0123456789") == std::string_view::npos)
        return toInt32(number);
    if (!std::isnan(number))
        return number;
    if (const auto flag = parseFlag(text, FlagWords::plain))
        return *flag;
    return text;
}

// Calls itself for children that hold filled elements. From <a><b>1</b><c><d>2</d></c></a> comes a
// record with b as 1 and c as another record, in which d is 2.
std::shared_ptr<Record> parseChildrenNamesAndValues(pugi::xml_node element) {
    auto values = record();
    for (const pugi::xml_node child : element)
        values->set(child.name(),
                    hasElementWithContent(child) ? Value(parseChildrenNamesAndValues(child)) : parseValue(child));
    return values;
}

} // namespace sorbel
