/*
 * Turns line-based sources into the XML that a game reads: texts, fonts, sounds and particles. The
 * functions for tables read the sources into lines, check them, build a pugi document and return
 * it as text. The first mistake ends the call with a SourceError that names its place. Texts go
 * through one reader that sorts them by language and id; fonts, sounds and events go through
 * childNamed, so that entries of several sources meet in one element. What fonts can show is
 * worked out from the finished font table, and compared with the texts in a call of its own.
 */
#include "packer/Tables.h"

#include "packer/Xml.h"
#include "platform/core/Utf8.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <regex>

namespace packer {

namespace {

/// The child of that tag and name, which is made when it is missing.
pugi::xml_node childNamed(pugi::xml_node parent, const char* tag, const char* attribute, const std::string& name) {
    // A later line with the same name gets the element that is there already, which is how sources
    // add to each other. A caller that wants to replace the contents has to clear them itself.
    if (const pugi::xml_node child = parent.find_child_by_attribute(tag, attribute, name.c_str()))
        return child;
    pugi::xml_node child = parent.append_child(tag);
    set(child, attribute, name);
    return child;
}

struct Text {
    Place place;
    std::string text;
};
using Texts = std::map<std::string, Text>;

/// A line such as: collect  Collect your coins
void readText(const Line& line, const std::string& language, Texts& texts) {
    // In "collect  Collect your coins" idEnd is 7 and start is 9, so extra spaces can line up the
    // texts without becoming part of them. For an id alone idEnd is npos, the search from there
    // gives npos again, and the error follows.
    const size_t idEnd = line.text.find(' ');
    const size_t start = line.text.find_first_not_of(' ', idEnd);
    if (start == std::string::npos)
        throw SourceError(line.place, "expected a text after its id");
    const std::string id = line.text.substr(0, idEnd);
    // The map is shared by all sources, so an id cannot come back for the same language in another
    // of them either.
    if (!texts.try_emplace(id, Text{line.place, line.text.substr(start)}).second)
        throw SourceError(line.place, fmt::format("\"{}\" has a text in {} already", id, language));
}

/// Texts by language and id, as their sources have them.
std::map<std::string, Texts> readTexts(const Sources& sources) {
    std::map<std::string, Texts> languages;
    for (const auto& source : sources) {
        for (const Line& header : readLines(source)) {
            // A header can name several languages: below "en de", each line is stored once for en
            // and once for de.
            for (const std::string& language : split(header.text, ' ')) {
                // A language gets into the map only with its first line. So each one has a text at
                // least, and checkLetters can take the first without asking.
                for (const Line& line : header.children)
                    readText(line, language, languages[language]);
            }
        }
    }
    return languages;
}

/// Words such as %amount%, which the game replaces. It knows them by the same names in every language.
std::set<std::string> placeholdersOf(const std::string& text) {
    // Compared as sets, so neither order nor repetition counts: "%a% of %b%" agrees with "%b%,
    // %a%, %a%". "100% sure" has no placeholder, as a space cannot be part of one.
    static const std::regex pattern("%\\w+%");
    return {std::sregex_token_iterator(text.begin(), text.end(), pattern), {}};
}

/// The game looks into another language only when a pack has nothing at all in the player's.
void checkTranslations(const std::map<std::string, Texts>& languages) {
    for (const auto& [language, texts] : languages) {
        for (const auto& [id, text] : texts) {
            // Each pair of languages comes up in both orders, so a text that only one of them has
            // is found whichever that is.
            for (const auto& [other, translations] : languages) {
                const auto translation = translations.find(id);
                if (translation == translations.end())
                    throw SourceError(text.place, fmt::format("\"{}\" has no text in {}", id, other));
                // The languages are sorted, so when de and en differ, it is the text in en that is
                // reported.
                if (placeholdersOf(text.text) != placeholdersOf(translation->second.text))
                    throw SourceError(translation->second.place,
                                      fmt::format("\"{}\" has other placeholders than in {}", id, language));
            }
        }
    }
}

void appendLanguage(pugi::xml_node contents, const std::string& language, const Texts& texts) {
    // Made even without any texts, since textTables writes a table for an added language, too.
    pugi::xml_node content = contents.append_child("content");
    set(content, "lang", language);
    for (const auto& [id, text] : texts) {
        pugi::xml_node node = content.append_child("text");
        set(node, "id", id);
        node.text() = text.text.c_str();
    }
}

/// A line such as: title  spartan  size=40 yOffset=2. It takes the place of an earlier one for the language.
void setIndirection(pugi::xml_node map, const Line& line, const std::vector<FontStyle>& styles) {
    Words words(line);
    pugi::xml_node entry = childNamed(map, "indirection", "id", words.next("a font name of the layouts"));
    const std::string font = words.next("a font");
    if (std::ranges::find(styles, font, &FontStyle::name) == styles.end())
        throw SourceError(line.place, fmt::format("there is no font \"{}\"", font));
    // An earlier line may have filled the entry. Everything goes but the first attribute, which is
    // the id from childNamed: without it, the next line could not find the entry again.
    while (entry.last_attribute() != entry.first_attribute())
        entry.remove_attribute(entry.last_attribute());
    set(entry, "fontName", font);
    set(entry, "fontSize", words.setting("size", "0"));
    set(entry, "yOffset", words.setting("yOffset", "0"));
    words.end();
}

/// Everything of the line that is left, as parameters of a sound: "volume=0.5,loops=-1".
void setParameters(pugi::xml_node node, Words& words) {
    static const std::set<std::string> known{"delay", "volume", "every", "fadeIn",       "fadeOut",
                                             "pitch", "pan",    "loops", "maxInstances", "priority"};
    std::string parameters;
    // The parameters keep the order of the line, and a comma goes in front of each but the first.
    for (const Word& word : words.rest()) {
        if (!known.contains(word.key))
            throw SourceError(words.place(), word.key.empty() ? fmt::format("unexpected \"{}\"", word.value)
                                                              : fmt::format("a sound has no \"{}\"", word.key));
        // A value can have bounds, as in "volume=0.5:0.8". The numbers themselves are not used:
        // each part is only converted to check it, and the value goes into the table as it is
        // written.
        for (const std::string& bound : split(word.value, ':'))
            toNumber(bound, words.place());
        parameters += (parameters.empty() ? "" : ",") + word.key + "=" + word.value;
    }
    // Two lines can open the same category through childNamed, but only one of them can have
    // parameters. A line without any leaves those that are there.
    if (!parameters.empty() && node.attribute("params"))
        throw SourceError(words.place(), "has its parameters already");
    if (!parameters.empty())
        set(node, "params", parameters);
}

/// The names are those that a sound can have here.
template <class Names>
void appendSounds(pugi::xml_node parent, const char* tag, const std::vector<Line>& lines, const Names& names,
                  std::initializer_list<const char*> switches = {}) {
    for (const Line& line : lines) {
        Words words(line);
        pugi::xml_node sound = parent.append_child(tag);
        const std::string name = words.next("the name of a sound");
        // A category passes a set of files, the other kinds a map of definitions. All that is
        // needed of either is contains.
        if (!names.contains(name))
            throw SourceError(line.place, fmt::format("there is no sound \"{}\"", name));
        set(sound, "name", name);
        // These have to be taken before setParameters, which goes through all that is left and
        // would refuse them as unknown.
        for (const char* setting : switches) {
            if (const auto value = words.setting(setting))
                set(sound, setting, *value);
        }
        setParameters(sound, words);
    }
}

/// A quantity of a particle emitter, under the names of the file that the game reads. With a finish, particles change
/// from the one to the other during their life.
struct Quantity {
    const char* key;
    const char* start;
    // Null when the quantity cannot vary: no element is written for it then, and a "~" in the line
    // is an error.
    const char* startVariance;
    // Null when the quantity has no value for the end of a life. "to" is an error then.
    const char* finish = nullptr;
    const char* finishVariance = nullptr;
    // The value when the source has no such line. If it starts with "#", the quantity is taken for
    // a colour.
    const char* otherwise = "0";
};

// The table is written in this order, whatever the order in the source. Fields that are left out
// keep their defaults, so angle has no finish and is 0 unless a line says otherwise.
constexpr Quantity quantities[]{
    {"duration", "duration", nullptr, nullptr, nullptr, "-1"},
    {"max", "maxParticles", nullptr, nullptr, nullptr, "50"},
    {"life", "particleLifeSpan", "particleLifespanVariance", nullptr, nullptr, "1"},
    {"size", "startParticleSize", "startParticleSizeVariance", "finishParticleSize", "FinishParticleSizeVariance",
     "16"},
    {"angle", "angle", "angleVariance"},
    {"rotation", "rotationStart", "rotationStartVariance", "rotationEnd", "rotationEndVariance"},
    {"speed", "speed", "speedVariance"},
    {"radial", "radialAcceleration", "radialAccelVariance"},
    {"tangential", "tangentialAcceleration", "tangentialAccelVariance"},
    {"radius", "maxRadius", "maxRadiusVariance"},
    {"innerRadius", "minRadius", nullptr},
    {"spin", "rotatePerSecond", "rotatePerSecondVariance"},
    {"color", "startColor", "startColorVariance", "finishColor", "finishColorVariance", "#FFFFFF"},
    {"gravity", "gravity", nullptr, nullptr, nullptr, "0,0"},
    {"area", "sourcePositionVariance", nullptr, nullptr, nullptr, "0,0"},
};

/// A number, a point "x,y", or a colour "#RRGGBB" or "#RRGGBBAA".
void writeQuantity(pugi::xml_node root, const char* element, const std::string& value, const Place& place) {
    pugi::xml_node node = root.append_child(element);
    if (value.starts_with('#')) {
        // The alpha stays 255 when there is no fourth pair of digits. "#FF8000" becomes red 1,
        // green 128/255 or about 0.5, blue 0 and alpha 1.
        unsigned channels[4]{0, 0, 0, 255};
        std::sscanf(toColor(value, place).c_str(), "#%2x%2x%2x%2x", &channels[0], &channels[1], &channels[2],
                    &channels[3]);
        for (int i = 0; i < 4; ++i)
            set(node, std::array{"red", "green", "blue", "alpha"}[i], channels[i] / 255.0);
    } else if (const size_t comma = value.find(','); comma != std::string::npos) {
        set(node, "x", toNumber(value.substr(0, comma), place));
        set(node, "y", toNumber(value.substr(comma + 1), place));
    } else {
        set(node, "value", toNumber(value, place));
    }
}

/// A line such as "size 18 ~6 to 4 ~2": a value and its variance at the start, and at the end of a particle's life.
void writeQuantities(pugi::xml_node root, const Quantity& quantity, const Line& line) {
    // It has to have the form of the quantity, so that a colour gets its four channels. They are
    // all spelt out, because "#000000" would leave the alpha at 255 and have the opacity vary by
    // 1.
    const char* const noVariance = quantity.otherwise[0] == '#' ? "#00000000" : "0";
    Words words(line);
    words.next("a quantity");
    std::string value = words.next("a value");
    // The word that is read but not yet used. For "size 18 ~6 to 4 ~2" it is "~6", then "to", then
    // "~2", and empty in the end; the start gets 18 and 6, the finish 4 and 2.
    std::optional next = words.nextIfAny();
    const auto write = [&](const char* element, const char* variance) {
        writeQuantity(root, element, value, line.place);
        // A "~" word stays in next here, so "duration 5 ~1" ends in the error for unexpected
        // words.
        if (!variance)
            return;
        const bool varies = next && next->starts_with('~');
        writeQuantity(root, variance, varies ? next->substr(1) : noVariance, line.place);
        if (varies)
            next = words.nextIfAny();
    };
    write(quantity.start, quantity.startVariance);
    if (quantity.finish) {
        // Without "to", value is still that of the start: "size 18 ~6" also finishes at 18. The
        // variance there is 0, since "~6" has been used up by the start.
        if (next == "to") {
            value = words.next("a value");
            next = words.nextIfAny();
        }
        write(quantity.finish, quantity.finishVariance);
    }
    if (next)
        throw SourceError(line.place, fmt::format("unexpected \"{}\"", *next));
    words.end();
}

/// What lies below is covered by particles that are normal, and lit by those that add.
void writeBlending(pugi::xml_node root, const Line& line) {
    Words words(line);
    words.next("a quantity");
    const std::string blend = words.next("normal or add");
    words.end();
    if (blend != "normal" && blend != "add")
        throw SourceError(line.place, fmt::format("particles are normal or add, not \"{}\"", blend));
    // The source factor is the same for both kinds, and only the destination tells them apart.
    writeQuantity(root, "blendFuncSource", "770", line.place);
    writeQuantity(root, "blendFuncDestination", blend == "add" ? "1" : "771", line.place);
}

/// As in "on button click": the last word is the event, those before it lead to the node.
pugi::xml_node eventNode(pugi::xml_node root, Words& words) {
    // The caller has read "on" already. "on shop button click" makes a node button inside a node
    // shop, and the event click in that. Asking for two words at once ensures that there is a node
    // for the event.
    std::vector<std::string> path{words.next("a node of the interface"), words.next("an event")};
    while (const auto word = words.nextIfAny())
        path.push_back(*word);
    // Stops before the last word. Lines whose paths begin alike share those nodes.
    for (size_t i = 0; i + 1 < path.size(); ++i)
        root = childNamed(root, "node", "classification", path[i]);
    return childNamed(root, "event", "name", path.back());
}

} // namespace

Definitions textIds(const Sources& sources) {
    Definitions ids;
    for (const auto& [language, texts] : readTexts(sources)) {
        // An id counts once for all languages, with its place in the first of them by name, as
        // try_emplace leaves what is there. Missing translations are no error here.
        for (const auto& [id, text] : texts)
            ids.try_emplace(id, text.place);
    }
    return ids;
}

std::string textTable(const Sources& sources) {
    pugi::xml_document document;
    pugi::xml_node contents = document.append_child("contents");
    const auto languages = readTexts(sources);
    checkTranslations(languages);
    for (const auto& [language, texts] : languages)
        appendLanguage(contents, language, texts);
    return toText(document);
}

Tables textTables(const std::string& name, const Sources& sources, const std::set<std::string>& added) {
    Tables tables;
    auto languages = readTexts(sources);
    checkTranslations(languages);
    // This has to come after the check, which would find every text missing in an empty language.
    // One that has texts already keeps them.
    for (const std::string& language : added)
        languages.try_emplace(language);
    for (const auto& [language, texts] : languages) {
        pugi::xml_document document;
        appendLanguage(document.append_child("contents"), language, texts);
        tables[fmt::format("{}-{}.xml", name, language)] = toText(document);
    }
    return tables;
}

std::vector<FontStyle> fontStyles(const Sources& sources) {
    std::vector<FontStyle> styles;
    for (const auto& source : sources) {
        for (const Line& line : readLines(source)) {
            // Other lines are passed over without a complaint; fontTable is what refuses those of
            // an unknown kind.
            if (line.text.starts_with("font "))
                styles.emplace_back(line);
        }
    }
    return styles;
}

std::string fontTable(const Sources& sources) {
    // Collected from all sources first, so that a language can use a font that only a later source
    // describes.
    const auto styles = fontStyles(sources);
    pugi::xml_document document;
    pugi::xml_node root = document.append_child("fontIndirections");
    for (const auto& source : sources) {
        for (const Line& header : readLines(source)) {
            Words languages(header);
            const std::string kind = languages.next("a font or languages");
            if (kind == "font")
                continue;
            if (kind != "languages")
                throw SourceError(header.place, fmt::format("expected a font or languages, not \"{}\"", kind));
            // Each language gets entries of its own. After "languages en de", a header "languages
            // de" can replace some of them for de and leave en alone.
            while (const auto language = languages.nextIfAny()) {
                const pugi::xml_node map = childNamed(root, "fontMap", "lang", *language);
                for (const Line& line : header.children)
                    setIndirection(map, line, styles);
            }
        }
    }
    return toText(document);
}

Alphabets alphabets(const Sources& fonts) {
    // Reading the finished table back means that replaced lines are out of it, and only fonts that
    // a language really ends up with are counted.
    pugi::xml_document table;
    table.load_string(fontTable(fonts).c_str());
    Alphabets alphabets;
    for (const FontStyle& style : fontStyles(fonts)) {
        const Alphabet alphabet{style.name, charactersOf(style)};
        // Others are for numbers alone.
        if (!alphabet.characters.contains('a'))
            continue;
        // A style is entered once for a language, however many font names of the layouts lead to
        // it there.
        for (const pugi::xml_node map : table.document_element().children())
            if (map.find_child_by_attribute("fontName", style.name.c_str()))
                alphabets.emplace(map.attribute("lang").value(), alphabet);
    }
    return alphabets;
}

void checkLetters(const Sources& texts, const Alphabets& alphabets) {
    for (const auto& [language, all] : readTexts(texts)) {
        const auto [first, last] = alphabets.equal_range(language);
        // Without any alphabets, nothing is checked. As soon as there is one, each language that
        // has texts needs its own.
        if (first == last && !alphabets.empty())
            throw SourceError(all.begin()->second.place,
                              fmt::format("there is no font for the language \"{}\"", language));
        // Placeholders are checked as they are written, like the rest of the text. One font that
        // lacks the character is enough for the error, which gives é as U+00E9.
        for (const auto& [id, text] : all)
            for (const char32_t character : platform::decodeUtf8(text.text))
                for (const auto& [name, alphabet] : std::ranges::subrange(first, last))
                    if (!alphabet.characters.contains(character))
                        throw SourceError(text.place,
                                          fmt::format("the font \"{}\" lacks a character of \"{}\": U+{:04X}",
                                                      alphabet.font, id, std::uint32_t(character)));
    }
}

Definitions audioNames(const Sources& sources) {
    Definitions names;
    for (const auto& source : sources) {
        for (const Line& line : readLines(source)) {
            Words words(line);
            const std::string kind = words.next("a table entry");
            // A set or variation defines its own name, and a category those of the sounds below
            // it. When a name comes twice, the first place is kept.
            if (kind == "set" || kind == "variation")
                names.try_emplace(words.next("a name"), line.place);
            for (const Line& sound : line.children) {
                if (kind == "category")
                    names.try_emplace(Words(sound).next("the name of a sound"), sound.place);
            }
        }
    }
    return names;
}

Tables audioTables(const Sources& sources, const std::set<std::string>& files, const Definitions& others) {
    static const std::set<std::string> categories{"music", "sfx", "ambience", "sting", "ui", "vo"};
    // Names are gathered before any line is used, so a set can refer to one that is defined
    // further down or in another source.
    Definitions names = audioNames(sources);
    names.insert(others.begin(), others.end());
    pugi::xml_document definitions, sets, variations, events;
    pugi::xml_node definitionRoot = definitions.append_child("definitions");
    pugi::xml_node setRoot = sets.append_child("sets");
    pugi::xml_node variationRoot = variations.append_child("variations");
    pugi::xml_node eventRoot = events.append_child("events");
    for (const auto& source : sources) {
        for (const Line& line : readLines(source)) {
            Words words(line);
            const std::string kind = words.next("a table entry");
            if (kind == "global") {
                // Put in front, so that it precedes the categories wherever its line stands.
                setParameters(definitionRoot.prepend_child("global"), words);
            } else if (kind == "category") {
                const std::string name = words.next("a category");
                if (!categories.contains(name))
                    throw SourceError(line.place, fmt::format("there is no category \"{}\"", name));
                // Sounds of a category have to be files. The other kinds look in names instead, so
                // a file is known to them only once a category lists it or others has it.
                pugi::xml_node category = childNamed(definitionRoot, "category", "name", name);
                setParameters(category, words);
                appendSounds(category, "audio", line.children, files, {"streaming", "unloadAfterPlay"});
            } else if (kind == "set") {
                // The line of a set has only its name; parameters belong to the sounds below it.
                appendSounds(childNamed(setRoot, "set", "name", words.next("a name")), "play", line.children, names);
            } else if (kind == "variation") {
                appendSounds(childNamed(variationRoot, "variation", "name", words.next("a name")), "item",
                             line.children, names);
            } else if (kind == "on") {
                appendSounds(eventNode(eventRoot, words), "sound", line.children, names);
            } else {
                throw SourceError(line.place, fmt::format("unknown entry \"{}\"", kind));
            }
            words.end();
        }
    }
    // All four are returned even when a kind has no entries, and its table is then just the root.
    return {{"audio_definitions.xml", toText(definitions)},
            {"audio_sets.xml", toText(sets)},
            {"audio_variations.xml", toText(variations)},
            {"audio_events.xml", toText(events)}};
}

std::string audioGroupTable(const std::set<std::string>& packs) {
    pugi::xml_document document;
    pugi::xml_node groups = document.append_child("groups");
    for (const std::string& pack : packs)
        set(groups.append_child("group"), "name", pack);
    return toText(document);
}

std::string particleTable(const std::filesystem::path& source) {
    // Lines are taken out as they are used, so that what remains in the end is unknown. For the
    // same reason "radius" has to be looked up before the loop, which removes it.
    std::map<std::string, Line> lines;
    for (const Line& line : readLines(source)) {
        const std::string key = line.text.substr(0, line.text.find(' '));
        if (!lines.try_emplace(key, line).second)
            throw SourceError(line.place, fmt::format("there is another \"{}\"", key));
    }
    pugi::xml_document document;
    pugi::xml_node root = document.append_child("particleEmitterConfig");
    // Particles that have a radius circle around the emitter; others fly.
    writeQuantity(root, "emitterType", lines.contains("radius") ? "1" : "0", {source});
    // Not one of the quantities below, so it would be left over as unknown if it stayed in.
    const auto blend = lines.extract("blend");
    writeBlending(root, blend ? blend.mapped() : Line{{source}, "blend normal", {}});
    for (const Quantity& quantity : quantities) {
        const auto line = lines.extract(quantity.key);
        // A missing quantity is written as if the source had this line. For size it is "size 16",
        // which makes both start and finish 16, without variance.
        const std::string otherwise = fmt::format("{} {}", quantity.key, quantity.otherwise);
        writeQuantities(root, quantity, line ? line.mapped() : Line{{source}, otherwise, {}});
    }
    if (!lines.empty())
        throw SourceError(lines.begin()->second.place, fmt::format("unknown quantity \"{}\"", lines.begin()->first));
    return toText(document);
}

} // namespace packer
