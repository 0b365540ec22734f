#include "brisnel/driver/Driver.h"

#include "platform/display/SimulatedInput.h"
#include "platform/display/TextField.h"

#include <iostream>
#include <sstream>

using namespace platform;

namespace brisnel {
namespace {

constexpr double frame = 1000.0 / 60;
constexpr double longestWait = 60'000;
constexpr int dragSteps = 10;

/// The last child is in front.
template <class Function>
Node* findFrontmost(Node& node, const Function& isWanted) {
    if (const auto* container = dynamic_cast<const Container*>(&node))
        for (auto child = container->children().rbegin(); child != container->children().rend(); ++child)
            if (Node* found = findFrontmost(**child, isWanted))
                return found;
    return isWanted(node) ? &node : nullptr;
}

std::vector<std::string> split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, separator);)
        if (!part.empty())
            parts.push_back(part);
    return parts;
}

/// Whether the node's name and those of its ancestors end the path. Other nodes may lie between them.
bool isAt(const Node& node, const std::vector<std::string>& path) {
    if (node.name() != path.back())
        return false;
    std::size_t left = path.size() - 1;
    for (const Node* ancestor = node.parent(); ancestor && left > 0; ancestor = ancestor->parent())
        if (ancestor->name() == path[left - 1])
            --left;
    return left == 0;
}

Driver::Answer describe(const Node& node) {
    const Rect box = node.bounds(node.root());
    const auto round = [](double value) { return std::round(value * 10) / 10; };
    Driver::Answer answer{{"class", std::string(node.objectClass().name())},
                          {"name", node.name()},
                          {"box", {round(box.x), round(box.y), round(box.width), round(box.height)}},
                          {"visible", node.isVisible()}};
    if (const auto* field = dynamic_cast<const TextField*>(&node))
        answer["text"] = field->text();
    if (const auto* container = dynamic_cast<const Container*>(&node); container && container->numChildren() > 0)
        for (const auto& child : container->children())
            answer["children"].push_back(describe(*child));
    return answer;
}

} // namespace

Driver::Driver(std::shared_ptr<NativeStage> stage, std::shared_ptr<EventDispatcher> bus)
    : _stage(std::move(stage)), _bus(std::move(bus)) {
    addCommands();
    // What the game does by itself at its start is not up to the commands.
    step();
}

void Driver::add(const std::string& name, std::size_t fewestWords, Command command) {
    _commands[name] = {fewestWords, std::move(command)};
}

Driver::Answer Driver::execute(const std::string& line) {
    Words words = split(line, ' ');
    try {
        const auto entry = words.empty() ? _commands.end() : _commands.find(words[0]);
        if (entry == _commands.end())
            throw std::invalid_argument("There is no such command");
        words.erase(words.begin());
        if (words.size() < entry->second.fewestWords)
            throw std::invalid_argument("The command needs more words");
        Answer answer{{"ok", true}};
        if (const Answer more = entry->second.command(words); more.is_object())
            answer.update(more);
        if (Loop::current().isStopped())
            answer["over"] = true;
        return answer;
    } catch (const std::exception& error) {
        return {{"error", error.what()}};
    }
}

void Driver::run(std::istream& commands, std::ostream& answers) {
    for (std::string line; !Loop::current().isStopped() && std::getline(commands, line);)
        answers << execute(line).dump(-1, ' ', false, Answer::error_handler_t::replace) << std::endl;
}

Node& Driver::find(const std::string& path) const {
    const auto isWanted = [names = split(path, '/')](const Node& node) { return !names.empty() && isAt(node, names); };
    Node* found = findFrontmost(*_stage, isWanted);
    if (!found && DisplayList::current())
        found = findFrontmost(*DisplayList::current()->stage(), isWanted);
    if (!found)
        throw std::invalid_argument("There is no node " + path);
    return *found;
}

void Driver::addCommands() {
    add("advance", 1, [this](const Words& words) {
        Loop::current().advance(std::stod(words[0]));
        return Answer();
    });
    add("wait", 1, [this](const Words& words) { return wait(words); });
    add("tree", 0, [this](const Words& words) {
        return Answer{{"tree", describe(words.empty() ? *DisplayList::current()->stage() : find(words[0]))}};
    });
    add("tap", 1, [this](const Words& words) {
        drag(find(words[0]), {});
        return Answer();
    });
    add("drag", 3, [this](const Words& words) {
        drag(find(words[0]), {std::stod(words[1]), std::stod(words[2])});
        return Answer();
    });
    add("text", 1, [this](const Words& words) {
        const Node* field =
            findFrontmost(find(words[0]), [](const Node& node) { return dynamic_cast<const TextField*>(&node); });
        if (!field)
            throw std::invalid_argument("There is no text in " + words[0]);
        return Answer{{"text", static_cast<const TextField*>(field)->text()}};
    });
    add("shot", 1, [this](const Words& words) {
        _stage->picture()->save(words[0]);
        return Answer();
    });
    add("resize", 2, [this](const Words& words) {
        simulated::resize(*_stage, std::stoi(words[0]), std::stoi(words[1]));
        step();
        return Answer();
    });
    const auto addInput = [this](const std::string& name, auto input) {
        add(name, 0, [this, input](const Words&) {
            input();
            step();
            return Answer();
        });
    };
    addInput("back", [] { simulated::key(KeyEvent::back); });
    addInput("pause", [] { simulated::focus(false); });
    addInput("resume", [] { simulated::focus(true); });
    addInput("quit", [] { simulated::closeWindow(); });
}

void Driver::step() {
    Loop::current().advance(frame);
}

Driver::Answer Driver::wait(const Words& words) {
    const double limit = words.size() > 1 ? std::stod(words[1]) : longestWait;
    bool hasCome = false;
    const EventDispatcher::Listener listener = [&] { hasCome = true; };
    _bus->addEventListener(words[0], listener);
    Loop::current().runUntil([&] { return hasCome; }, limit);
    _bus->removeEventListener(words[0], listener);
    if (!hasCome)
        throw std::runtime_error(words[0] + " has not come");
    return {};
}

/// A pixel where the node, or what is below it, would get the touch: the middle, or else one of some others.
Point Driver::touchablePixel(Node& node) const {
    const Rect box = node.stage()->toPixels() * node.bounds(*node.stage());
    for (const double down : {0.5, 0.3, 0.7, 0.1, 0.9})
        for (const double across : {0.5, 0.3, 0.7, 0.1, 0.9}) {
            const Point pixel{std::floor(box.x + box.width * across), std::floor(box.y + box.height * down)};
            for (const Node* hit = _stage->nodeAt(pixel); hit; hit = hit->parent())
                if (hit == &node)
                    return pixel;
        }
    throw std::runtime_error(node.name() + " cannot be touched");
}

/// A tap is a drag over no distance. The distance is in units of the node's stage.
void Driver::drag(Node& node, Point distance) {
    const Matrix toPixels = node.stage()->toPixels();
    const Point start = touchablePixel(node);
    const auto at = [&](double share) {
        return Point{start.x + toPixels.a * distance.x * share, start.y + toPixels.d * distance.y * share};
    };
    simulated::mouse(TouchPhase::began, start);
    step();
    if (distance != Point{})
        for (int done = 1; done <= dragSteps; ++done) {
            simulated::mouse(TouchPhase::moved, at(static_cast<double>(done) / dragSteps));
            step();
        }
    simulated::mouse(TouchPhase::ended, at(1));
    step();
}

} // namespace brisnel
