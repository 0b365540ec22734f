/*
 * Turns the XML tables of a pack into descriptions that are looked up by name. One pack after
 * another can be read, and each adds to what is there: a sound, set or variation read again
 * replaces the one of the same name. Entries are overwritten in place and not removed, so pointers
 * to them stay valid as long as the database.
 */
#include "sorbel/audio/AudioDatabase.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "sorbel/assets/IAssetPack.h"
#include "sorbel/assets/XMLAsset.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/core/XmlUtils.h"

namespace sorbel {
namespace {

// A template because pugixml gives children() and children(name) different range types. Nodes that
// are no elements, such as text, would become items without a name.
template <class Elements>
std::vector<AudioItem> itemsOf(Elements elements) {
    std::vector<AudioItem> items;
    for (const pugi::xml_node element : elements)
        if (element.type() == pugi::node_element)
            items.push_back({element.attribute("name").value(), element.attribute("params").value()});
    return items;
}

} // namespace

void AudioDatabase::read(IAssetPack& pack, const Tables& tables) {
    // A table that the pack lacks becomes an empty node, which is false and has no children, so
    // reading it adds nothing.
    const auto table = [&](const std::string& name) {
        const auto asset = pack.asset<XMLAsset>(name);
        return asset ? asset->xml() : pugi::xml_node();
    };
    // All or nothing: the first of these that is malformed throws.
    const pugi::xml_node definitions = table(tables.definitions);
    const pugi::xml_node sets = table(tables.sets);
    const pugi::xml_node events = table(tables.events);
    const pugi::xml_node groups = table(tables.groups);
    const pugi::xml_node variations = table(tables.variations);
    // Definitions and sets count only together: a pack with just one of them adds neither, but its
    // groups, variations and events are still read.
    if (definitions && sets) {
        readDefinitions(definitions);
        readSets(sets);
    }
    for (const pugi::xml_node group : groups.children("group"))
        _groups.insert(group.attribute("name").value());
    readVariations(variations);
    _uiTree.read(events);
}

void AudioDatabase::readDefinitions(pugi::xml_node table) {
    if (const pugi::xml_node global = table.child("global"))
        _globalParameters = AudioParameters::parse(global.attribute("params").value());
    for (const pugi::xml_node category : table.children("category"))
        readCategory(category);
}

void AudioDatabase::readCategory(pugi::xml_node element) {
    const std::string name = element.attribute("name").value();
    const auto category = audioCategoryOf(name);
    // The sounds of an unknown category are kept all the same, under none, and sound() finds them.
    if (!category && BuildGlobalProperties::isDebug())
        logWarn("Invalid category: {}", name);
    // What the common tables say of a category, which come first, holds for the sounds of every pack.
    const AudioParameters own = AudioParameters::parse(element.attribute("params").value());
    // The stored entry stays that of the first table to name the category. A later pack's line
    // changes only this copy, for its own sounds.
    AudioParameters parameters = _categories.try_emplace(category, own).first->second;
    parameters.overrideWith(own);

    ByName<AudioDescription>& sounds = _sounds[category];
    for (const pugi::xml_node audio : element.children("audio")) {
        const std::string soundName = audio.attribute("name").value();
        sounds[soundName] = {soundName,
                             category,
                             parameters,
                             AudioParameters::parse(audio.attribute("params").value()),
                             audio.attribute("vesk").value(),
                             parseBooleanAttribute(audio, "unloadAfterPlay"),
                             parseBooleanAttribute(audio, "streaming")};
    }
}

void AudioDatabase::readSets(pugi::xml_node table) {
    for (const pugi::xml_node set : table.children("set")) {
        const std::string name = set.attribute("name").value();
        _sets[name] = {name, itemsOf(set.children("play"))};
    }
}

void AudioDatabase::readVariations(pugi::xml_node table) {
    for (const pugi::xml_node variation : table.children()) {
        auto items = itemsOf(variation.children());
        // The tracker is made for the number of items and replaced along with them, so the two
        // agree; a variation read again starts its turns afresh.
        const AudioVariationTracker tracker(items.size());
        _variations.insert_or_assign(variation.attribute("name").value(),
                                     AudioVariationDescription{std::move(items), tracker});
    }
}

// When a name stands in several categories, the first in the map's order wins: none, then the
// order of the enum. One in both sfx and vo gives that of sfx.
const AudioDescription* AudioDatabase::sound(std::string_view name) const {
    for (const auto& [category, sounds] : _sounds)
        if (const AudioDescription* sound = findIn(sounds, name))
            return sound;
    return nullptr;
}

// An empty bundle name would match all sounds without a bundle, so the caller has to rule it out.
std::vector<const AudioDescription*> AudioDatabase::soundsInBundle(std::string_view bundle) const {
    std::vector<const AudioDescription*> found;
    for (const auto& [category, sounds] : _sounds)
        for (const auto& [name, sound] : sounds)
            if (sound.bundle == bundle)
                found.push_back(&sound);
    return found;
}

} // namespace sorbel
