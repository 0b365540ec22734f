#pragma once

#include "platform/core/Find.h"
#include "sorbel/audio/AudioCategory.h"
#include "sorbel/audio/AudioParameters.h"
#include "sorbel/audio/AudioUiTree.h"
#include "sorbel/audio/AudioVariationTracker.h"

#include <map>
#include <set>
#include <vector>

namespace sorbel {

class IAssetPack;

/// A sound as the designer defined it. Its name is also that of its sound file.
struct AudioDescription {
    std::string name;
    /// None when the sound stands in a category that doesn't exist.
    std::optional<AudioCategory> category;
    AudioParameters categoryParameters;
    AudioParameters parameters;
    /// Sounds of one bundle are unloaded together.
    std::string bundle;
    bool isUnloadedAfterPlay;
    /// Whether the sound plays without a group that brought it.
    bool isStreaming;
};

/// One sound of several, with a params line of its own.
struct AudioItem {
    std::string name;
    std::string paramsLine;
};

/// Sounds that start together.
struct AudioSetDescription {
    std::string name;
    std::vector<AudioItem> items;
};

/// Sounds that take turns.
struct AudioVariationDescription {
    std::vector<AudioItem> items;
    AudioVariationTracker tracker;
};

/// Everything that sound designers configure. Its descriptions live as long as itself.
class AudioDatabase {
public:
    /// The names of the tables in their pack.
    struct Tables {
        std::string definitions;
        std::string sets;
        std::string events;
        std::string groups;
        std::string variations;
    };

    /// Reads the tables that the pack has. Throws when one is no XML document.
    void read(IAssetPack& pack, const Tables& tables);

    const AudioParameters& globalParameters() const { return _globalParameters; }
    const AudioDescription* sound(std::string_view name) const;
    std::vector<const AudioDescription*> soundsInBundle(std::string_view bundle) const;
    const AudioSetDescription* set(std::string_view name) const { return findIn(_sets, name); }
    AudioVariationDescription* variation(std::string_view name) { return findIn(_variations, name); }
    bool hasGroup(std::string_view name) const { return _groups.contains(name); }
    AudioUiTree& uiTree() { return _uiTree; }

private:
    template <class T>
    using ByName = std::map<std::string, T, std::less<>>;

    void readDefinitions(pugi::xml_node table);
    void readCategory(pugi::xml_node element);
    void readSets(pugi::xml_node table);
    void readVariations(pugi::xml_node table);

    AudioParameters _globalParameters;
    std::map<std::optional<AudioCategory>, AudioParameters> _categories;
    std::map<std::optional<AudioCategory>, ByName<AudioDescription>> _sounds;
    ByName<AudioSetDescription> _sets;
    ByName<AudioVariationDescription> _variations;
    std::set<std::string, std::less<>> _groups;
    AudioUiTree _uiTree;
};

} // namespace sorbel
