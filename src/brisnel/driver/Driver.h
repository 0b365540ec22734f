#pragma once

#include "platform/context/Bus.h"
#include "platform/display/DisplayList.h"
#include "platform/display/NativeStage.h"
#include "sorbel/core/DataEvent.h"

#include <nlohmann/json.hpp>

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

namespace brisnel {

class Program;

/// Plays the game by commands, one a line, each answered by one line of JSON: {"ok":true, …} or {"error":"…"}, with the
/// "errors" that the game has reported since the last answer, and "over" once it has ended. It touches what a player
/// could touch, in the same way.
///
/// What is to be touched or seen need not be there yet: the game is played on until it is, or for 20 seconds at the
/// most. "! COMMAND" is one that has to fail, and at once.
class Driver {
public:
    using Words = std::vector<std::string>;
    using Answer = nlohmann::ordered_json;
    using Command = std::function<Answer(const Words&)>;

    explicit Driver(const Program& program);
    Driver(std::shared_ptr<NativeStage> stage, std::shared_ptr<Bus> bus);
    Driver(const Driver&) = delete;
    Driver& operator=(const Driver&) = delete;

    /// Adds a command, or replaces one. It gets the words after its name, and can return what to add to the answer. An
    /// error that it throws becomes the answer.
    template <class Function>
    void add(const std::string& name, std::size_t fewestWords, Function command) {
        if constexpr (std::is_void_v<std::invoke_result_t<Function, const Words&>>)
            _commands[name] = {fewestWords, [command = std::move(command)](const Words& words) {
                                   command(words);
                                   return Answer();
                               }};
        else
            _commands[name] = {fewestWords, std::move(command)};
    }

    Answer execute(const std::string& line);
    /// Executes what comes from standard input until that ends, or the game does. In real time the game goes on between
    /// the commands.
    void run();

    /// The frontmost node of that name on the stage, or of the last name of a path such as "menu/play", whose other
    /// names are those of ancestors. Throws when there is none.
    Node& find(const std::string& path) const;

private:
    struct Entry {
        std::size_t fewestWords;
        Command command;
    };

    // The commands that let the game go on, that play it, that are up to the device, and that look at it.
    void addTimes();
    void addMoves();
    void addDevice();
    void addLooks();
    Answer carryOut(Words words);
    void step();
    /// Looks again in every frame until that no longer throws a NotYet.
    template <class Look>
    auto patiently(const Look& look);
    template <class Function>
    Node* search(const std::string& path, const Function& isWanted) const;
    Answer wait(const Words& words);
    Answer orderNextSpin(const Words& words);
    void startRide(const std::string& rideId);
    /// Has the current screen tell the event, as if a button of it did.
    void send(const std::string& type, const std::string& data) const;
    void expect(const std::string& path, const std::string& text) const;
    /// The node that the first word names; without one, all that the display list shows.
    const Node& findOrAll(const Words& words) const;
    void tap(const std::string& path, int times);
    void drag(const std::string& path, Point distance);
    void touch(TouchPhase phase, Point pixel);
    /// Another finger rests on that, or is lifted.
    void rest(const std::string& path);
    void lift();
    Point touchablePixel(Node& node) const;

    std::shared_ptr<NativeStage> _stage;
    std::shared_ptr<Bus> _bus;
    std::map<std::string, Entry> _commands;
    double _patience = 0;
    std::optional<Point> _resting;
    std::vector<std::string> _errors;
    /// The listeners for errors live as long as it does.
    const std::shared_ptr<Record> _life = record();
};

} // namespace brisnel
