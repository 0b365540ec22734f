#pragma once

#include "packer/BitmapFont.h"

#include <map>
#include <set>

namespace packer {

/// An XML file by the name that it gets.
using Tables = std::map<std::string, std::string>;
using Sources = std::vector<std::filesystem::path>;

/// What sources define by name, and where.
using Definitions = std::map<std::string, Place>;

/// The ids of the sources' texts.
Definitions textIds(const Sources& sources);
/// The texts of all the sources in one table.
std::string textTable(const Sources& sources);
/// A table for each language, called "NAME-LANGUAGE.xml". Every language has to have all of them, but one that has none
/// can be added: the game shows the texts of another then.
Tables textTables(const std::string& name, const Sources& sources, const std::set<std::string>& added = {});

/// The fonts that the sources describe.
std::vector<FontStyle> fontStyles(const Sources& sources);
/// Which of them stands for a font name of the layouts, in each language.
std::string fontTable(const Sources& sources);

/// What a font can show that texts are set in.
struct Alphabet {
    std::string font;
    std::set<char32_t> characters;
};
/// Those of each language.
using Alphabets = std::multimap<std::string, Alphabet>;
Alphabets alphabets(const Sources& fonts);
/// Any text may be set in any font of its language, which has to have one.
void checkLetters(const Sources& texts, const Alphabets& alphabets);

/// The sounds, sets and variations that the sources define.
Definitions audioNames(const Sources& sources);
/// The tables of the sound engine: how the sounds of these files are played, and when. The sources can also use what is
/// defined elsewhere.
Tables audioTables(const Sources& sources, const std::set<std::string>& files, const Definitions& others);

/// The packs that can be loaded for their sounds alone.
std::string audioGroupTable(const std::set<std::string>& packs);

/// The configuration of a particle emitter.
std::string particleTable(const std::filesystem::path& source);

} // namespace packer
