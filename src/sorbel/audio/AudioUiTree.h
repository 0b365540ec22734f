#pragma once

#include "sorbel/audio/IAudioInstance.h"

#include <pugixml.hpp>

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace sorbel {

class AudioEngine;

/// Which sounds answer what happens to a view. A view names itself by a path of words, such as "button spin", and says
/// what happened, such as "click". The longest known part of the path answers, or what is above it.
class AudioUiTree {
public:
    /// Adds an events table.
    void read(pugi::xml_node table);

    void playSoundEvent(std::string_view path, std::string_view eventName, AudioEngine& engine,
                        const AudioPlaybackData& data);
    /// Ends what the event played last.
    void stopSoundEvent(std::string_view path, std::string_view eventName);
    /// Changes what the event played last.
    void setSoundEventData(std::string_view path, std::string_view eventName, const AudioPlaybackData& data);

private:
    struct Sound {
        std::string name;
        std::string paramsLine;
        std::shared_ptr<IAudioInstance> newest;
    };
    struct Event {
        std::string name;
        /// What the log calls the cause of a sound.
        std::string trigger;
        std::vector<Sound> sounds;
    };
    struct Node {
        std::string name;
        std::string path;
        Node* parent = nullptr;
        std::vector<Event> events;
        std::vector<std::unique_ptr<Node>> children;
    };

    static void readChildren(Node& parent, pugi::xml_node element);
    static Event readEvent(const Node& node, pugi::xml_node element);
    Event* find(std::string_view path, std::string_view eventName);

    /// For each table what is above its nodes, without events.
    std::vector<std::unique_ptr<Node>> _tables;
};

} // namespace sorbel
