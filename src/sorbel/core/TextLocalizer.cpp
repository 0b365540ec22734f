/*
 * Stores texts by language, id and form, and answers requests for them with their parameters
 * filled in. A lookup goes through find() for the current language, then for the fallback, and
 * ends at the id itself; fill() then turns written line breaks into real ones, applies the literal
 * replacers and puts in numbered parameters. Named parameters come last, on the text that
 * getText() has finished. Numbers given as parameters take the localiser's number format.
 * Registering and forgetting both walk an XML document through forEachText().
 */
#include "sorbel/core/TextLocalizer.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "platform/runtime/Error.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/core/Numbers.h"
#include "sorbel/core/TextUtils.h"
#include "sorbel/core/XmlUtils.h"

#include <fmt/ranges.h>

#include <algorithm>

namespace sorbel {
namespace {

constexpr int singularForm = 1;
constexpr int pluralForm = 2;

bool isDigit(char letter) {
    return letter >= '0' && letter <= '9';
}

/// What the name of a parameter is written with.
constexpr const char* nameLetters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_. \t\n\v\f\r";

/// Texts are written with a backslash and an n for a line break.
void breakLines(std::string& text) {
    for (std::size_t at = 0; (at = text.find("\\n", at)) != std::string::npos; ++at)
        text.replace(at, 2, 1, '\n');
}

/// Fills %1 and so on. %12 is never taken for %1 and a 2.
void fillNumbered(std::string& text, std::size_t number, const std::string& value) {
    const std::string placeholder = fmt::format("%{}", number);
    for (std::size_t at = 0; (at = text.find(placeholder, at)) != std::string::npos;) {
        const std::size_t end = at + placeholder.size();
        if (end < text.size() && isDigit(text[end])) {
            at = end;
        } else {
            text.replace(at, placeholder.size(), value);
            // Moves past the value, so that a value holding "%1" itself isn't filled again without
            // end.
            at += value.size();
        }
    }
}

/// The first %name% of a text, with its signs; empty when there is none.
std::string_view firstNamed(std::string_view text) {
    for (std::size_t at = text.find('%'); at != std::string_view::npos;) {
        const std::size_t end = text.find_first_not_of(nameLetters, at + 1);
        if (end == std::string_view::npos)
            break;
        if (text[end] == '%' && end > at + 1)
            return text.substr(at, end + 1 - at);
        // Goes on at the letter that ended the name, since it may be the sign that opens the next
        // one: in "%%size%" the first sign is passed over and "%size%" is found.
        at = text.find('%', end);
    }
    return {};
}

// The part has to be a view into the same text, as the distance between their pointers gives the
// position.
std::string_view behind(std::string_view part, std::string_view text) {
    return text.substr(static_cast<std::size_t>(part.data() + part.size() - text.data()));
}

std::string textOf(const TextLocalizer& texts, const Value& value) {
    if (value.isInteger())
        return texts.getTextForInt(value.integer());
    return value.isNumber() ? texts.getTextForNumber(value.number()) : value.toText();
}

/// Fills %name% wherever there is a value of that name.
std::string fillNamed(const TextLocalizer& texts, std::string_view text, const Record& parameters) {
    std::string filled;
    // Values go straight to the result and the search goes on in the rest of the text, so a value
    // that contains "%size%" stays as it is. A name without a value keeps its signs.
    for (std::string_view named; !(named = firstNamed(text)).empty();) {
        filled.append(text.data(), named.data());
        text = behind(named, text);
        const Value& value = parameters.get(named.substr(1, named.size() - 2));
        if (value.isNone() && BuildGlobalProperties::isDebug())
            logWarn("Missing replacement {} before {}", named, text);
        filled += value.isNone() ? named : textOf(texts, value);
    }
    return filled.append(text);
}

template <class Action>
void forEachText(pugi::xml_node root, Action action) {
    for (const pugi::xpath_node content : root.select_nodes(".//content"))
        for (const pugi::xpath_node text : content.node().select_nodes(".//text"))
            action(content.node().attribute("lang").value(), text.node().attribute("id").value(), text.node());
}

} // namespace

std::string TextLocalizer::getTextByArray(std::string_view id, const std::vector<Value>& parameters) const {
    return _showsIds ? std::string(id) : fill(getTextRaw(id), parameters);
}

std::string TextLocalizer::getTextWithNamedParameters(std::string_view id, const Record& parameters) const {
    if (_showsIds)
        return std::string(id);
    if (BuildGlobalProperties::isDebug() && !id.empty() && !isIDValid(id))
        logWarn("Missing localization id: {}", id);
    return fillNamed(*this, getText(id), parameters);
}

// firstNamed() takes "% or 20%" for a name, as names may hold blanks. One that begins with a blank
// is therefore skipped, and the search goes on behind it.
bool TextLocalizer::hasNamedParameters(std::string_view text) {
    std::string_view named = firstNamed(text);
    // As in "50% or 20%".
    while (named.starts_with("% "))
        named = firstNamed(text = behind(named, text));
    return !named.empty();
}

std::string TextLocalizer::getTextRaw(std::string_view id, int count) const {
    const std::string* text = find(_currentLanguage, id, count);
    if (!text)
        text = find(_fallbackLanguage, id, count);
    if (text)
        return *text;
    return std::string(BuildGlobalProperties::isDevelopment() ? NON_EXISTENT_PREFIX : "").append(id);
}

// The count ends at the first gap: with title1, title2 and title4, two ids are returned. The
// current language isn't asked, so it doesn't change the length.
std::vector<std::string> TextLocalizer::getTextIds(std::string_view root) const {
    std::vector<std::string> ids;
    for (int number = 1;; ++number) {
        std::string id = fmt::format("{}{}", root, number);
        if (!find(_fallbackLanguage, id))
            return ids;
        ids.push_back(std::move(id));
    }
}

const std::string* TextLocalizer::find(std::string_view language, std::string_view id, int count) const {
    const Texts* texts = findIn(_languages, language);
    const Forms* forms = texts ? findIn(*texts, id) : nullptr;
    // The exact count goes first, then singular or plural, then the form without a count: 5 tries
    // 5, 2 and 0, while 1 tries 1 and 0. A count of 0, the default of a lookup, tries 0 before 2.
    if (forms)
        for (const int form : {count, count == 1 ? singularForm : pluralForm, 0})
            if (const std::string* text = findIn(*forms, form))
                return text;
    return nullptr;
}

std::string TextLocalizer::fill(std::string text, const std::vector<Value>& parameters) const {
    breakLines(text);
    // Runs before the numbers are filled, so a replacement may itself contain "%1".
    for (const auto& [token, replacement] : _literals)
        if (const std::size_t at = text.find(token); at != std::string::npos)
            text.replace(at, token.size(), replacement);
    for (std::size_t index = 0; index < parameters.size(); ++index)
        fillNumbered(text, index + 1, textOf(*this, parameters[index]));
    return text;
}

std::string TextLocalizer::getTextForInt(std::int64_t value) const {
    return _formatter ? _formatter->formatInt(value) : groupDigits(value);
}

std::string TextLocalizer::getTextForNumber(double value) const {
    return _formatter ? _formatter->format(value) : Value(value).toText();
}

void TextLocalizer::registerTextLanguageData(pugi::xml_node root) {
    forEachText(root, [this](const char* language, const char* id, pugi::xml_node text) {
        registerTextLanguageString(language, id, trim(textOf(text)), parseIntAttribute(text, "plural"));
    });
}

void TextLocalizer::forgetTextLanguageData(pugi::xml_node root) {
    // Drops the id with all its forms. The language's own entry stays, even when empty, so
    // isLanguageLoaded() still answers true.
    forEachText(root, [this](const char* language, const char* id, pugi::xml_node) { _languages[language].erase(id); });
}

void TextLocalizer::registerTextLanguageString(std::string_view language, std::string_view id, std::string_view text,
                                               int form) {
    Forms& forms = _languages[std::string(language)][std::string(id)];
    // With plural forms off, every text lands in form 0, where a later one replaces the earlier.
    // With them on, a debug build throws for a second text in the same form.
    if (_pluralForms == PluralForms::off)
        form = 0;
    else if (BuildGlobalProperties::isDebug() && forms.contains(form))
        throw Error(fmt::format("Duplicate language entry! langCode: {} textId: {}", language, id));
    forms[form] = text;
}

void TextLocalizer::addLiteralReplacer(std::string token, std::string replacement) {
    // Stored with its signs, as fill() searches for it: "coin" becomes "%coin%". A known token
    // keeps its place in the order of replacement.
    token = "%" + token + "%";
    const auto known =
        std::find_if(_literals.begin(), _literals.end(), [&](const auto& literal) { return literal.first == token; });
    if (known == _literals.end())
        _literals.emplace_back(std::move(token), std::move(replacement));
    else
        known->second = std::move(replacement);
}

bool TextLocalizer::debugValidate(std::string_view referenceLanguage) const {
    if (!BuildGlobalProperties::isDebug() || _currentLanguage == referenceLanguage) {
        logInfo("No validation occurs on English files");
        return true;
    }
    const auto missing = idsMissingIn(_currentLanguage, referenceLanguage);
    const auto additional = idsMissingIn(referenceLanguage, _currentLanguage);
    if (!missing.empty())
        logInfo("Language {} has missing text ids compared to '{}': {}", _currentLanguage, referenceLanguage,
                fmt::join(missing, ", "));
    if (!additional.empty())
        logInfo("Language {} has additional text ids compared to '{}': {}", _currentLanguage, referenceLanguage,
                fmt::join(additional, ", "));
    return missing.empty() && additional.empty();
}

// An empty text counts as missing. The ids are views into the stored keys and hold until those
// texts are forgotten. A reference language that isn't loaded gives none.
std::vector<std::string_view> TextLocalizer::idsMissingIn(std::string_view language, std::string_view reference) const {
    std::vector<std::string_view> missing;
    if (const Texts* texts = findIn(_languages, reference))
        for (const auto& [id, forms] : *texts)
            if (const std::string* text = find(language, id); !text || text->empty())
                missing.push_back(id);
    return missing;
}

} // namespace sorbel
