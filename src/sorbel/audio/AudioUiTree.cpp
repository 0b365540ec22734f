/*
 * Builds one tree of nodes for each events table, and answers a view's path and event name with
 * the sounds to play, stop or change. The public sound methods all go through find(), which picks
 * one event among all tables. playSoundEvent() leaves the newest instance in each sound, and
 * stopSoundEvent() and setSoundEventData() reach the sounds through it. Views whose paths lead to
 * the same event therefore share that instance.
 */
#include "sorbel/audio/AudioUiTree.h"

#include "sorbel/audio/AudioEngine.h"
#include "sorbel/core/TextUtils.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

namespace sorbel {
namespace {

std::string lowerCase(std::string_view text) {
    std::string lower(text);
    for (char& letter : lower)
        if (letter >= 'A' && letter <= 'Z')
            letter += 'a' - 'A';
    return lower;
}

} // namespace

void AudioUiTree::read(pugi::xml_node table) {
    readChildren(*_tables.emplace_back(std::make_unique<Node>()), table);
}

void AudioUiTree::readChildren(Node& parent, pugi::xml_node element) {
    for (const pugi::xml_node child : element.children("node")) {
        const std::string name = lowerCase(child.attribute("classification").value());
        // A node without a classification is left out with all that is below it.
        if (name.empty())
            continue;
        const std::string path = parent.path.empty() ? name : parent.path + ' ' + name;
        // Nodes are held by pointer, so the parent pointers stay right while the list of children
        // grows.
        Node& node = *parent.children.emplace_back(std::make_unique<Node>(Node{name, path, &parent, {}, {}}));
        for (const pugi::xml_node event : child.children("event"))
            if (*event.attribute("name").value())
                node.events.push_back(readEvent(node, event));
        readChildren(node, child);
    }
}

AudioUiTree::Event AudioUiTree::readEvent(const Node& node, pugi::xml_node element) {
    const std::string name = lowerCase(element.attribute("name").value());
    Event event{name, fmt::format("classifier='{}', event={}", node.path, name), {}};
    for (const pugi::xml_node sound : element.children("sound"))
        if (*sound.attribute("name").value())
            event.sounds.push_back({sound.attribute("name").value(), sound.attribute("params").value(), nullptr});
    return event;
}

// In each table it goes down as far as the words match, then up to the nearest node that has the
// event. If "click" is only on "button", the path "button spin" still gets the click of "button".
// The words are compared as given with lower-cased names.
AudioUiTree::Event* AudioUiTree::find(std::string_view path, std::string_view eventName) {
    const std::vector<std::string> words = split(path, ' ');
    const std::string name = lowerCase(eventName);
    Event* closest = nullptr;
    std::size_t longestPath = 0;
    for (const auto& table : _tables) {
        Node* node = table.get();
        for (const std::string& word : words) {
            const auto child =
                std::ranges::find_if(node->children, [&](const auto& each) { return each->name == word; });
            if (child == node->children.end())
                break;
            node = child->get();
        }
        const auto event = [&] { return std::ranges::find(node->events, name, &Event::name); };
        while (node->parent && event() == node->events.end())
            node = node->parent;
        // The root has no events and an empty path, so a table without an answer ends there and
        // never passes this check, and event() is only dereferenced where it was found. Between
        // paths of equal length the table read first wins.
        if (node->path.size() > longestPath) {
            closest = &*event();
            longestPath = node->path.size();
        }
    }
    return closest;
}

void AudioUiTree::playSoundEvent(std::string_view path, std::string_view eventName, AudioEngine& engine,
                                 const AudioPlaybackData& data) {
    Event* event = find(path, eventName);
    if (!event)
        return;
    for (Sound& sound : event->sounds) {
        const std::shared_ptr<IAudioInstance> instance =
            sound.paramsLine.empty() ? engine.createAudio(sound.name, event->trigger)
                                     : engine.createAudioWithParameters(sound.name, sound.paramsLine, event->trigger);
        if (!instance)
            continue;
        // Kept whatever play() answers; an instance from an earlier play is no longer reached from
        // here.
        sound.newest = instance;
        instance->play(data);
    }
}

void AudioUiTree::stopSoundEvent(std::string_view path, std::string_view eventName) {
    if (Event* event = find(path, eventName))
        for (Sound& sound : event->sounds)
            if (const auto newest = std::exchange(sound.newest, nullptr))
                newest->stop();
}

void AudioUiTree::setSoundEventData(std::string_view path, std::string_view eventName, const AudioPlaybackData& data) {
    if (Event* event = find(path, eventName))
        for (const Sound& sound : event->sounds)
            if (sound.newest)
                sound.newest->setPlaybackData(data);
}

} // namespace sorbel
