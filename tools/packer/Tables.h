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
/// A table for each language, called "NAME-LANGUAGE.xml". Every language has to have all of them.
Tables textTables(const std::string& name, const Sources& sources);

/// The bitmap fonts that the sources describe.
std::vector<FontStyle> fontStyles(const Sources& sources);
/// Which of them stands for a font name of the layouts, in each language.
std::string fontTable(const Sources& sources);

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
