#pragma once

#include "packer/BitmapFont.h"

#include <map>
#include <set>

namespace packer {

/// An XML file by the name that it gets.
using Tables = std::map<std::string, std::string>;
using Sources = std::vector<std::filesystem::path>;

/// The texts of all the sources in one table.
std::string textTable(const Sources& sources);
/// A table for each language, called "NAME-LANGUAGE.xml".
Tables textTables(const std::string& name, const Sources& sources);

/// The bitmap fonts that the sources describe.
std::vector<FontStyle> fontStyles(const Sources& sources);
/// Which of them stands for a font name of the layouts, in each language.
std::string fontTable(const Sources& sources);

/// The five tables of the sound engine. The groups are the packs that hold sounds.
Tables audioTables(const Sources& sources, const std::set<std::string>& groups);

/// The configuration of a particle emitter.
std::string particleTable(const std::filesystem::path& source);

} // namespace packer
