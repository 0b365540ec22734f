/*
 * Compares the English texts that the simulated services use with the keys of translations.json,
 * and checks the translations themselves. The texts come together in one set, from the content's
 * JSON files and from calls in the C++ sources, and that set has to equal the keys.
 */
#include "sorbel/Languages.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include <regex>

using nlohmann::json;
using platform::files::Path;

namespace {

json readContent(const char* file) {
    return json::parse(platform::files::read(Path(SCRIPTS) / "../../../content/application" / file));
}

/// All that stands in the file under one of these keys, however deep.
void collect(const json& content, std::set<std::string>& texts) {
    // Goes down into each object and array, whatever its key. An entry {"title": "Gold", "reward":
    // 100} gives only "Gold", as a reward counts only when it is text.
    for (const auto& [key, value] : content.items())
        if (value.is_structured())
            collect(value, texts);
        else if (key == "name" || key == "title" || key == "description" || key == "text" ||
                 (key == "reward" && value.is_string()))
            texts.insert(value);
}

/// What the code of the simulated services has translated.
void collectFromCode(std::set<std::string>& texts) {
    // Captures the literal with its quotes and escapes, so that the JSON parser below can decode
    // it: \" becomes a plain quote. So the literal may use only escapes that JSON has too.
    const std::regex call(R"re(translated\(\s*("(?:[^"\\]|\\.)*"))re");
    for (const auto& file : std::filesystem::recursive_directory_iterator(Path(SCRIPTS) / "../../../src/platform")) {
        if (file.path().extension() != ".cpp")
            continue;
        const std::string code = platform::files::read(file.path());
        for (std::sregex_iterator found(code.begin(), code.end(), call), end; found != end; ++found)
            texts.insert(json::parse((*found)[1].str()).get<std::string>());
    }
}

std::size_t placesIn(const std::string& text) {
    std::size_t count = 0;
    for (std::size_t at = 0; (at = text.find("{}", at)) != std::string::npos; ++at)
        ++count;
    return count;
}

} // namespace

TEST(TranslationsTest, WhatTheSimulatedServicesSayIsThereInEachLanguage) {
    std::set<std::string> texts;
    for (const char* file :
         {"ads/pages.json", "googlegames/achievements.json", "googlegames/quests.json", "store/products.json"})
        collect(readContent(file), texts);
    collectFromCode(texts);
    const json translations = readContent("config/translations.json");
    std::set<std::string> languages, translated;
    for (const auto& [name, code] : contentLanguages())
        languages.insert(code);
    languages.erase("en");
    for (const auto& [english, others] : translations.items()) {
        translated.insert(english);
        // Nobody has translated it yet.
        if (others.empty())
            continue;
        // A missing language counts as a text without places, so for "{} of {}" it fails here with
        // 0 instead of 2.
        for (const std::string& language : languages)
            EXPECT_EQ(placesIn(others.value(language, "")), placesIn(english)) << language << ": " << english;
        for (const auto& [language, text] : others.items())
            EXPECT_NE(text, "") << language << ": " << english;
        EXPECT_EQ(others.size(), languages.size()) << english;
    }
    // Works in both directions: a text without an entry fails, and so does an entry whose text is
    // no longer found.
    EXPECT_THAT(translated, testing::ContainerEq(texts));
}
