#pragma once

#include "platform/display/DisplayList.h"
#include "platform/display/NativeStage.h"

#include <nlohmann/json.hpp>

#include <functional>
#include <iosfwd>
#include <map>
#include <string>
#include <vector>

namespace brisnel {

/// Plays the game by commands, one a line, each answered by one line of JSON: {"ok":true, …} or {"error":"…"}, with
/// "over" once the game has ended. It touches what a player could touch, in the same way.
class Driver {
public:
    using Words = std::vector<std::string>;
    using Answer = nlohmann::ordered_json;
    /// Gets the words after the command's name, and returns what to add to the answer. An error that it throws becomes
    /// the answer.
    using Command = std::function<Answer(const Words&)>;

    Driver(std::shared_ptr<platform::NativeStage> stage, std::shared_ptr<platform::EventDispatcher> bus);

    /// Adds a command, or replaces one.
    void add(const std::string& name, std::size_t fewestWords, Command command);

    Answer execute(const std::string& line);
    /// Executes what comes in until that ends, or the game does.
    void run(std::istream& commands, std::ostream& answers);

    /// The frontmost node of that name on the stage, or of the last name of a path such as "menu/play", whose other
    /// names are those of ancestors. Throws when there is none.
    platform::Node& find(const std::string& path) const;

private:
    struct Entry {
        std::size_t fewestWords;
        Command command;
    };

    void addCommands();
    void step();
    Answer wait(const Words& words);
    void drag(platform::Node& node, platform::Point distance);
    platform::Point touchablePixel(platform::Node& node) const;

    std::shared_ptr<platform::NativeStage> _stage;
    std::shared_ptr<platform::EventDispatcher> _bus;
    std::map<std::string, Entry> _commands;
};

} // namespace brisnel
