/*
 * Turns the pictures of a pack and the lines of its layout sources into one XML library of images,
 * containers, flipbooks, text fields, emitters and tweens. The constructor registers pictures
 * first, then sorts the lines; containers, flipbooks and uses of templates are only remembered
 * there. What reads symbols later expands the templates first, and boxOf() then writes a symbol
 * when its box is first asked for, and before it whatever it places. So sources can name symbols
 * in any order, and the state of each symbol reveals one that contains itself. Names that may
 * belong to other packs, such as texts, events, components and libraries, are looked up through
 * _names.
 */
#include "packer/Layout.h"

#include "packer/BitmapFont.h"
#include "packer/Smear.h"
#include "packer/Xml.h"
#include "platform/display/BlendMode.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace packer {

namespace {

double radians(double degrees) {
    return degrees * std::numbers::pi / 180;
}

/// An instance keeps one group of settings for each of these slots.
const char* slotOf(const std::string& component) {
    // The beginning is tested before the end, so a name that has both "Align" in front and
    // "Allocation" behind belongs to "alignment".
    if (component.starts_with("Align"))
        return "alignment";
    return component.ends_with("Allocation") ? "sizeAllocation" : "class";
}

/// What stands for a text in another place; a number or a sentence is shown as it is.
bool isTextId(const std::string& text) {
    // The letter is taken as unsigned, since std::isalpha has no defined result for a negative
    // char, such as a byte of a UTF-8 sequence can be.
    const auto isLetter = [](unsigned char letter) { return std::isalpha(letter); };
    const auto isIdLetter = [](unsigned char letter) { return std::isalnum(letter) || letter == '_'; };
    // "play_2" is an id; "12" has no letter, and "Play now" has a space. A single plain word such
    // as "Hello" also counts as an id, so it has to exist as a text.
    return std::ranges::any_of(text, isLetter) && std::ranges::all_of(text, isIdLetter);
}

/// The line of a template with its parameters replaced. Mistakes in it are those of the line that uses the template.
Line filledIn(Line line, const std::vector<std::pair<std::string, std::string>>& values, const Place& place) {
    line.place = place;
    // Parameters are replaced one after the other, so a later one is also replaced within the
    // value of an earlier one. The search is for plain characters, not whole words: a parameter
    // "NAME" is found in "NAME_icon" too.
    for (const auto& [parameter, value] : values) {
        // The search goes on behind the inserted value. Otherwise a value that contains its own
        // parameter would be replaced again without end.
        for (size_t at = 0; (at = line.text.find(parameter, at)) != std::string::npos; at += value.size())
            line.text.replace(at, parameter.size(), value);
    }
    for (Line& child : line.children)
        child = filledIn(std::move(child), values, place);
    return line;
}

} // namespace

/// What a motion can change, by the names that the game uses.
struct Layout::Property {
    // The name becomes the type of a track in the file and is the key in Motion::tracks; the
    // member says where a Placement keeps the same value. Both have to mean the same thing.
    const char* name;
    double Placement::* member;
};

// Translates a setting into the values that it changes, for a placement at rest as well as for a
// motion. "scale=2,3" gives scaleX 2 and scaleY 3, "alpha=0.5" just one pair. The properties are
// static, so the returned pointers stay valid.
std::vector<std::pair<const Layout::Property*, double>> Layout::propertiesOf(const Word& word, const Place& place) {
    static constexpr Property x{"x", &Placement::x}, y{"y", &Placement::y}, scaleX{"scaleX", &Placement::scaleX},
        scaleY{"scaleY", &Placement::scaleY}, rotation{"rotation", &Placement::rotation},
        alpha{"alpha", &Placement::alpha};
    static const std::map<std::string, std::vector<const Property*>> settings{
        {"at", {&x, &y}},          {"x", {&x}},        {"y", {&y}}, {"scale", {&scaleX, &scaleY}},
        {"rotation", {&rotation}}, {"alpha", {&alpha}}};
    const auto setting = settings.find(word.key);
    if (setting == settings.end())
        throw SourceError(place, fmt::format("unknown setting \"{}\"", word.key));
    auto values = split(word.value, ',');
    // A single number counts for both directions: "scale=2" becomes 2 and 2. Further numbers
    // aren't cut off, so "x=1,2" fails below.
    if (values.size() == 1)
        values.resize(setting->second.size(), values[0]);
    if (values.size() != setting->second.size())
        throw SourceError(place, fmt::format("too many or too few numbers for \"{}\"", word.key));
    std::vector<std::pair<const Property*, double>> result;
    for (size_t i = 0; i < values.size(); ++i) {
        const double value = toNumber(values[i], place);
        // Sources give degrees, while a Placement holds radians for std::cos and std::sin: 90
        // becomes about 1.571.
        result.emplace_back(setting->second[i], word.key == "rotation" ? radians(value) : value);
    }
    return result;
}

void Layout::Placement::read(Words& words) {
    // The order of this list decides, not that of the words in the line. As "at" comes first, "x=5
    // at=10,20" ends with x 5 and y 20.
    for (const char* key : {"at", "x", "y", "scale", "rotation", "alpha"}) {
        if (const auto text = words.setting(key)) {
            for (const auto& [property, value] : propertiesOf({key, *text}, words.place()))
                this->*(property->member) = value;
        }
    }
}

void Layout::Placement::writeMatrix(pugi::xml_node node) const {
    set(node, "a", scaleX * std::cos(rotation));
    set(node, "b", scaleX * std::sin(rotation));
    set(node, "c", -scaleY * std::sin(rotation));
    set(node, "d", scaleY * std::cos(rotation));
    set(node, "x", x - anchorX * scaleX);
    set(node, "y", y - anchorY * scaleY);
}

// Finds the upright box around a child once it is placed. Each corner is measured from the anchor,
// scaled, turned and then moved to x and y. Turned by 90 degrees around an anchor at 0, the corner
// (10, 20) lands on (-20, 10), so all four corners have to be looked at, not just two.
Box Layout::Placement::around(const Box& box) const {
    Box result;
    for (const double cornerX : {box.left, box.right()}) {
        for (const double cornerY : {box.top, box.bottom()}) {
            const double px = (cornerX - anchorX) * scaleX, py = (cornerY - anchorY) * scaleY;
            const Box corner{x + px * std::cos(rotation) - py * std::sin(rotation),
                             y + px * std::sin(rotation) + py * std::cos(rotation), 1e-9, 1e-9};
            result = result | corner;
        }
    }
    return result;
}

// _root is a node inside _document, so _document has to be declared, and thereby made, before it.
Layout::Layout(std::string name, const std::vector<Picture>& pictures,
               const std::vector<std::filesystem::path>& sources, LayoutNames names)
    : _name(std::move(name)), _names(std::move(names)), _root(_document.append_child("library")) {
    set(_root, "name", _name);
    // Pictures come before the lines, since "smear" and "joined" look up the boxes of their
    // pictures as soon as they are read.
    for (const Picture& picture : pictures)
        addPicture(picture);
    for (const auto& source : sources) {
        for (const Line& line : readLines(source))
            addLine(line);
    }
}

void Layout::writeAll() {
    // Expanding the templates adds symbols, so it has to be finished before the loop goes through
    // them. Writing a symbol adds none.
    useTemplates();
    // Symbols that are done return at once, so xml() and particlePictures() can both come here
    // without writing anything twice. No place is needed for a message about a missing symbol,
    // since the names come from the map itself.
    for (const auto& [name, symbol] : _symbols)
        boxOf(name, {});
}

std::string Layout::xml() {
    writeAll();
    return toText(_document);
}

std::set<std::string> Layout::particlePictures() {
    // The textures of emitters are only in the document once writeEmitter() has run. The path
    // leaves out the textures of images, which lie below "image" and not "particle".
    writeAll();
    std::set<std::string> names;
    for (const pugi::xpath_node texture : _root.select_nodes("particle/texture"))
        names.insert(texture.node().attribute("name").value());
    return names;
}

const std::map<std::string, std::string>& Layout::smears() {
    // Smears and joined pictures are noted when their lines are added, so expanding the templates
    // is enough. No container has to be written, and mistakes in containers don't show up here.
    useTemplates();
    return _smears;
}

const std::map<std::string, std::vector<std::string>>& Layout::joined() {
    useTemplates();
    return _joined;
}

void Layout::addPicture(const Picture& picture) {
    // A picture has no source line, which is how framesOf() tells it from a container or flipbook.
    // It is done from the start, so boxOf() just returns its box. The name is claimed before
    // anything is appended, so a duplicate leaves no second image.
    if (!_symbols.try_emplace(picture.name, Symbol{{}, picture.box, Symbol::done}).second)
        throw SourceError(picture.place, fmt::format("there is another picture \"{}\" in this pack", picture.name));
    pugi::xml_node image = append("image", picture.name, picture.box);
    set(image.append_child("texture"), "name", picture.name);
    // The part of the picture that is kept as its middle; a picture without one gets no
    // "nineSlice" at all.
    if (picture.middle) {
        pugi::xml_node middle = image.append_child("nineSlice");
        set(middle, "left", picture.middle->left);
        set(middle, "top", picture.middle->top);
        set(middle, "width", picture.middle->width);
        set(middle, "height", picture.middle->height);
    }
}

void Layout::addLine(const Line& line) {
    // Sorts a line by its first word. Containers and flipbooks are only stored, while smears,
    // joined pictures and components take effect at once. A smear can therefore use a joined
    // picture from a line above it, but not from one below.
    Words words(line);
    const std::string kind = words.next("a symbol");
    if (kind == "container" || kind == "flipbook") {
        addSymbol(line);
    } else if (kind == "smear") {
        addSmear(line);
    } else if (kind == "joined") {
        addJoined(line);
    } else if (kind == "component") {
        addComponent(line);
    } else if (kind == "template") {
        // Only the name is read here. The parameters behind it and the lines below are kept as
        // they are, until a call supplies values for them.
        const std::string name = words.next("the name of the template");
        if (!_templates.try_emplace(name, line).second)
            throw SourceError(line.place, fmt::format("there is another template \"{}\" in this pack", name));
    } else {
        // Any other word is taken for the name of a template. It may be defined further down or in
        // another source, so the call waits. A misspelt "container" ends up here as well and is
        // reported by useTemplate().
        _calls.push_back(line);
    }
}

void Layout::useTemplates() {
    // The lines of a template can use templates themselves, and addLine() puts those calls into
    // the same list. So this goes on until the list is empty, not just once over what was there at
    // the start. After that, calling it again costs nothing.
    while (!_calls.empty()) {
        // The call is moved out and removed before it is used, since addLine() can push to _calls
        // meanwhile, which would invalidate a reference into it.
        const Line call = std::move(_calls.back());
        _calls.pop_back();
        useTemplate(call);
    }
}

void Layout::useTemplate(const Line& call) {
    Words arguments(call);
    const std::string name = arguments.next("a template");
    // "pack:name" takes the template from another pack. Without a colon, npos + 1 wraps around to
    // 0, so that substr() below gives the whole name.
    const size_t colon = name.find(':');
    const Layout* library = colon == std::string::npos ? this : _names.library(name.substr(0, colon));
    // Without a library, the end of the own templates only gives the variable a value. The
    // condition below tests the library first and never compares iterators of different maps.
    const auto found = library ? library->_templates.find(name.substr(colon + 1)) : _templates.end();
    if (!library || found == library->_templates.end())
        throw SourceError(call.place,
                          fmt::format("a symbol is a container, a flipbook or made by a template, not a \"{}\"", name));

    // The first line of a template lists its parameters, and they get the words of the call by
    // position. With "template button NAME LABEL", the call "button play go" sets NAME to play and
    // LABEL to go, and "container NAME" becomes "container play".
    Words parameters(found->second);
    parameters.next("template");
    parameters.next("its name");
    std::vector<std::pair<std::string, std::string>> values;
    while (const auto parameter = parameters.nextIfAny())
        values.emplace_back(*parameter, arguments.next("a word for " + *parameter));
    arguments.end();
    // The lines are added to this pack, even when the template is from another. So its pictures
    // and further templates are looked up here, unless their names have a pack in front. Their
    // place is that of the call.
    for (const Line& line : found->second.children)
        addLine(filledIn(line, values, call.place));
}

void Layout::addSymbol(const Line& line) {
    Words words(line);
    words.next("a symbol");
    const std::string name = words.next("the name of the symbol");
    // Pictures, containers and flipbooks share one map, so none can have the name of another. The
    // line is only stored with an empty box; boxOf() reads it when the symbol is needed.
    if (!_symbols.try_emplace(name, Symbol{line, {}}).second)
        throw SourceError(line.place, fmt::format("there is another picture or symbol \"{}\" in this pack", name));
}

/// A line such as "smear smear_s07 plum": what is seen of the plum while it rushes past.
void Layout::addSmear(const Line& line) {
    Words words(line);
    words.next("a smear");
    const std::string name = words.next("the name of the symbol");
    // For pictures numbered like "plum.1" and "plum.2", the first one is used. framesOf() throws
    // rather than return nothing, and returns only names of pictures, so both front() and the
    // lookup of the box below hold.
    const std::string symbol = framesOf(words.next("a picture"), line.place).front();
    words.end();
    const std::string picture = name + "Picture";
    // The made picture is the key and its model the value: "smear_s07Picture" leads to "plum". The
    // picture itself is only announced here, with the box that it will have.
    _smears[picture] = symbol;
    addPicture({line.place, picture, smearBox(_symbols.at(symbol).box), {}, ""});
    // The container has the name that layouts use, and shows the made picture at a fixed scale. As
    // it is given as a line of text, it is written like any other container.
    addSymbol({line.place,
               "container " + name,
               {{line.place, fmt::format("{} scale={},{}", picture, smearWidth, smearHeight), {}}}});
}

/// A line such as "joined shownPlum plate plum": a plum on a plate, which takes no longer to draw than the plum alone.
void Layout::addJoined(const Line& line) {
    Words words(line);
    words.next("a joined picture");
    const std::string name = words.next("the name of the picture");
    Box box;
    // The first picture is demanded and the others are optional, so the list never stays empty.
    // Their order is kept, and the box grows to hold all of them.
    for (std::optional part = words.next("a picture"); part; part = words.nextIfAny()) {
        const std::string picture = framesOf(*part, line.place).front();
        box = box | _symbols.at(picture).box;
        _joined[name].push_back(picture);
    }
    addPicture({line.place, name, box, {}, ""});
}

/// A line such as "component ButtonComponent TabButtonComponent", with a line for each setting below: "txtLabel text".
void Layout::addComponent(const Line& line) {
    // The empty kind is that of a setting without a second word; checkSetting() then accepts
    // whatever value it gets.
    static const std::set<std::string> kinds{"", "text", "event", "number", "switch", "json"};
    Component component;
    // The settings are read before the names, since each name in the line gets its own copy of the
    // same settings. A component without lines below has none, so writeComponent() refuses any
    // setting for it.
    for (const Line& setting : line.children) {
        Words words(setting);
        const std::string name = words.next("the name of a setting");
        // A setting that is listed twice keeps the kind from its last line.
        const std::string kind = component[name] = words.nextIfAny().value_or("");
        words.end();
        if (!kinds.contains(kind))
            throw SourceError(
                setting.place,
                fmt::format("a setting is a text, an event, a number, a switch or json, not a \"{}\"", kind));
    }
    Words words(line);
    words.next("a component");
    for (std::optional name = words.next("the name of the component"); name; name = words.nextIfAny()) {
        if (!_components.try_emplace(*name, component).second)
            throw SourceError(line.place, fmt::format("there is another component \"{}\"", *name));
    }
    words.end();
}

const Component* Layout::component(const std::string& name) const {
    const auto component = _components.find(name);
    return component == _components.end() ? nullptr : &component->second;
}

bool Layout::has(const std::string& symbol) {
    // The symbol may come from a template. It counts as there even if it isn't written yet, and so
    // does a picture.
    useTemplates();
    return _symbols.contains(symbol);
}

void Layout::expect(const std::string& symbol, const std::vector<std::string>& children) {
    // hasChild() searches the written document, so the symbol has to be written first. With it,
    // boxOf() also writes the symbols of this pack that it places.
    boxOf(symbol, {_name + ".pak"});
    for (const std::string& child : children)
        if (!hasChild(symbol, child))
            throw SourceError(_symbols.at(symbol).source->place,
                              fmt::format("\"{}\" needs a child \"{}\"", symbol, child));
}

/// The game also finds what lies deeper.
bool Layout::hasChild(const std::string& symbol, const std::string& name) const {
    // When the symbol isn't found or has no children, pugixml gives an empty node, and any_of over
    // it is false. That ends the descent at images and text fields.
    const pugi::xml_node children = _root.find_child_by_attribute("name", symbol.c_str()).child("children");
    return std::ranges::any_of(children, [&](pugi::xml_node child) {
        return child.attribute("name").value() == name || hasChild(child.attribute("reference").value(), name);
    });
}

// The way to a symbol from anywhere: it writes the symbol if it still waits, and returns its box.
// If a container "a" places "b", writing "a" asks for the box of "b", so "b" stands before "a" in
// the file.
const Box& Layout::boxOf(const std::string& name, const Place& place) {
    useTemplates();
    const auto found = _symbols.find(name);
    if (found == _symbols.end())
        throw SourceError(place, fmt::format("there is no picture or symbol \"{}\" in \"{}\"", name, _name));
    Symbol& symbol = found->second;
    // Whoever asks for a symbol in work is being written for its sake. If "a" places "b" and "b"
    // places "a", the second request for "a" ends here instead of recurring forever.
    if (symbol.state == Symbol::inWork)
        throw SourceError(place, fmt::format("\"{}\" contains itself", name));
    if (symbol.state == Symbol::waiting) {
        // Has to be set before the symbol is written, since the check above relies on it in the
        // nested calls.
        symbol.state = Symbol::inWork;
        Words words(*symbol.source);
        // addLine() stores only containers and flipbooks with a source, and pictures never wait,
        // so what is no container below is a flipbook.
        const std::string kind = words.next("a symbol");
        words.next("its name");
        try {
            symbol.box = kind == "container" ? writeContainer(name, words, symbol.source->children)
                                             : writeFlipbook(name, words, symbol.source->children);
        } catch (...) {
            // The next one who uses it has the same mistake.
            symbol.state = Symbol::waiting;
            throw;
        }
        symbol.state = Symbol::done;
    }
    return symbol.box;
}

Box Layout::writeFlipbook(const std::string& name, Words& words, const std::vector<Line>& lines) {
    const double fps = words.number("fps", 24);
    words.end();
    if (lines.empty())
        throw SourceError(words.place(), "a flipbook needs a line for each of its sequences: a label and its pictures");
    // The flipbook's own node starts with its box, which is known only after the last frame. So
    // the sequences are collected aside and copied, and a mistake in them leaves no half flipbook
    // in the library.
    pugi::xml_document sequences;
    Box box;
    for (const Line& line : lines) {
        Words frames(line);
        const std::string label = frames.next("a label");
        if (sequences.find_child_by_attribute("label", label.c_str()))
            throw SourceError(line.place, fmt::format("\"{}\" has another sequence \"{}\"", name, label));
        pugi::xml_node sequence = sequences.append_child("sequence");
        set(sequence, "label", label);
        for (std::optional word = frames.next("a picture"); word; word = frames.nextIfAny()) {
            // "plum*3" shows the picture three times as long as "plum". If it stands for "plum.1"
            // and "plum.2", both of them get the duration 3.
            const auto parts = split(*word, '*');
            for (const std::string& picture : framesOf(parts[0], line.place)) {
                pugi::xml_node frame = sequence.append_child("frame");
                set(frame, "reference", picture);
                set(frame, "duration", parts.size() > 1 ? toNumber(parts[1], line.place) : 1);
                // The box covers the frames of all sequences, so it doesn't change with the one
                // that is shown.
                box = box | boxOf(picture, line.place);
            }
        }
        frames.end();
    }
    pugi::xml_node flipbook = append("flipbook", name, box);
    set(flipbook, "fps", fps);
    pugi::xml_node target = flipbook.append_child("sequences");
    for (const pugi::xml_node sequence : sequences.children())
        target.append_copy(sequence);
    return box;
}

// Returns the picture itself, or else its numbered frames, and never an empty list. Containers and
// flipbooks don't count, even if they have the name.
std::vector<std::string> Layout::framesOf(const std::string& picture, const Place& place) const {
    const auto isPicture = [&](const std::string& name) {
        const auto symbol = _symbols.find(name);
        return symbol != _symbols.end() && !symbol->second.source;
    };
    if (isPicture(picture))
        return {picture};
    std::vector<std::string> frames;
    // The number is one more than the frames found so far, so counting starts at 1 and stops at
    // the first gap: with "plum.1", "plum.2" and "plum.4", the last is left out.
    for (std::string frame; isPicture(frame = fmt::format("{}.{}", picture, frames.size() + 1));)
        frames.push_back(frame);
    if (frames.empty())
        throw SourceError(place, fmt::format("there is no picture \"{}\" in \"{}\"", picture, _name));
    return frames;
}

Box Layout::writeContainer(const std::string& name, Words& words, const std::vector<Line>& lines) {
    words.end();
    // Written aside, since the symbols that it places may have to be written before it.
    pugi::xml_document content;
    pugi::xml_node children = content.append_child("children");
    pugi::xml_node states = content.append_child("states");
    Children known;
    Box box;
    // Children are read in a first pass and states in a second, so a state can stand above the
    // children that it moves. Only the children at rest count for the box, not where motions take
    // them.
    for (const Line& line : lines) {
        if (!line.text.starts_with("state "))
            box = box | writeChild(children, name, line, known);
    }
    for (const Line& line : lines) {
        if (line.text.starts_with("state "))
            writeState(states, name, line, known);
    }
    // A mask can be a child from a later line, so masks are checked only when all children are
    // known.
    for (const pugi::xml_node child : children.children()) {
        const std::string mask = child.attribute("mask").value();
        if (!mask.empty() && !known.contains(mask))
            throw SourceError(words.place(), fmt::format("\"{}\" has no child \"{}\" to mask with", name, mask));
    }
    // By now the symbols that this container places, and the text fields and emitters made for it,
    // have been appended, so it follows them.
    pugi::xml_node container = append("container", name, box);
    container.append_copy(children);
    if (states.first_child())
        container.append_copy(states);
    return box;
}

Box Layout::writeChild(pugi::xml_node children, const std::string& container, const Line& line, Children& known) {
    Words words(line);
    const std::string kind = words.next("what to place");
    // Texts and emitters become symbols of their own, named after the container and the child,
    // such as "menu_title", so they can't do without a name. A placed symbol can, but then no
    // state or mask can refer to it.
    const bool isMadeHere = kind == "text" || kind == "particles";
    const std::string instance = isMadeHere ? words.next("the name of the child") : words.nextIfAny().value_or("");
    pugi::xml_node node = children.append_child("child");
    if (!instance.empty())
        set(node, "name", instance);
    Child child;
    child.isEmitter = kind == "particles";
    Placement& placement = child.placement;
    placement.read(words);

    const std::string symbol = container + "_" + instance;
    // All three fill in the node and return a box in the child's own coordinates. writeText() also
    // sets the anchor, which the transform below needs.
    const Box box = kind == "text"    ? writeText(node, symbol, words, placement)
                    : child.isEmitter ? writeEmitter(node, symbol, words)
                                      : writeReference(node, kind, words);
    // A size replaces the scale, whatever "scale" said: a box 200 wide with "size=50,20" gets
    // scaleX 0.25. It is worked out here because it needs the box of what is placed.
    if (const auto size = words.numbers("size", 2, {}); !size.empty()) {
        placement.scaleX = size[0] / box.width;
        placement.scaleY = size[1] / box.height;
        if (const auto align = words.setting("align")) {
            if (*align != "center")
                throw SourceError(line.place, fmt::format("a picture with a size aligns center, not \"{}\"", *align));
            // x then names the middle of the picture rather than its origin. For a box from -10
            // with a width of 40, the anchor is 10. The vertical anchor stays as it is.
            placement.anchorX = box.left + box.width / 2;
        }
    }
    placement.writeMatrix(node.append_child("transform"));
    if (placement.alpha != 1)
        set(node.append_child("color"), "alpha", placement.alpha);
    if (const auto visible = words.setting("visible")) {
        set(node.append_child("visible"), "value", *visible);
        // Kept for writeMotion(), which lets a hidden child wait for its start without complaint.
        child.isVisible = *visible == "true";
    }
    if (const auto mask = words.setting("mask"))
        set(node, "mask", *mask);
    if (const auto blend = words.setting("blend")) {
        // A name for which the game's own blend modes give the automatic one is refused here.
        if (platform::BlendMode::standard(*blend).isAuto())
            throw SourceError(line.place, fmt::format("\"{}\" is no blending such as add", *blend));
        pugi::xml_node params = node.append_child("params");
        set(params, "mutex", "blendMode");
        pugi::xml_node param = params.append_child("param");
        set(param, "name", "blendMode");
        set(param, "type", "string");
        set(param, "value", *blend);
    }
    words.end();
    for (const Line& component : line.children)
        writeComponent(node, component);
    // The child is stored last, when its scale, anchor and visibility are final, since motions
    // start from this copy. Children without names aren't stored, so there can be several of them.
    if (!instance.empty() && !known.try_emplace(instance, child).second)
        throw SourceError(line.place, fmt::format("\"{}\" has another child \"{}\"", container, instance));
    return placement.around(box);
}

void Layout::writeComponent(pugi::xml_node child, const Line& line) const {
    Words words(line);
    const std::string type = words.next("the type of a component");
    // The component may be declared in the layouts of another pack, so the question goes to _names
    // and not to component().
    const Component* component = _names.component(type);
    if (!component)
        throw SourceError(line.place, fmt::format("there is no component \"{}\"", type));
    pugi::xml_node params = child.append_child("params");
    set(params, "type", type);
    set(params, "mutex", slotOf(type));
    const auto addParam = [&](const std::string& name, const char* kind, const std::string& value) {
        pugi::xml_node param = params.append_child("param");
        set(param, "name", name);
        set(param, "type", kind);
        set(param, "value", value);
    };
    // A label that has to shrink stays in the middle of its button. The layout can say otherwise: the last one counts.
    if (type.ends_with("ButtonComponent"))
        addParam("verticalAlignment", "string", "center");
    // Words keep the order of the line. A word without a key has no setting to belong to, and is
    // an error here.
    for (const Word& word : words.rest()) {
        if (word.key.empty())
            throw SourceError(line.place, fmt::format("expected settings of the component, not \"{}\"", word.value));
        const auto setting = component->find(word.key);
        if (setting == component->end())
            throw SourceError(line.place, fmt::format("{} has no setting \"{}\"", type, word.key));
        checkSetting(setting->second, word, line.place);
        const bool isSwitch = word.value == "true" || word.value == "false";
        // The type in the file follows from how the value is written, not from the declared kind:
        // 12 is a number and true a boolean, but in quotes both are strings.
        const char* kind = word.quoted ? "string" : toNumber(word.value) ? "number" : isSwitch ? "boolean" : "string";
        addParam(word.key, kind, word.value);
    }
}

// Throws if a value doesn't suit its declared kind, and otherwise changes nothing. A setting
// without a kind matches none of the cases and passes.
void Layout::checkSetting(const std::string& kind, const Word& word, const Place& place) const {
    if (kind == "text")
        checkText(word.value, place);
    else if (kind == "event" && !_names.hasEvent(word.value))
        throw SourceError(place, fmt::format("nobody hears the event \"{}\"", word.value));
    else if (kind == "number")
        toNumber(word.value, place);
    else if (kind == "switch" && word.value != "true" && word.value != "false")
        throw SourceError(place, fmt::format("{} is true or false, not \"{}\"", word.key, word.value));
    else if (kind == "json" && !nlohmann::json::accept(word.value))
        throw SourceError(place, fmt::format("{} is no JSON: {}", word.key, word.value));
}

void Layout::checkText(const std::string& text, const Place& place) const {
    // Only what looks like an id has to exist. A sentence with spaces passes, since it is shown as
    // it is.
    if (isTextId(text) && !_names.hasText(text))
        throw SourceError(place, fmt::format("there is no text \"{}\"", text));
}

Box Layout::writeReference(pugi::xml_node child, const std::string& reference, Words& words) {
    // "pack:symbol" is split into two attributes, while a name without a colon refers to this
    // pack.
    const size_t colon = reference.find(':');
    set(child, "reference", reference.substr(colon == std::string::npos ? 0 : colon + 1));
    if (colon == std::string::npos)
        return boxOf(reference, words.place());
    const std::string library = reference.substr(0, colon);
    set(child, "library", library);
    Layout* other = _names.library(library);
    if (!other)
        throw SourceError(words.place(), fmt::format("there is no pack \"{}\"", library));
    // The other layout writes the symbol into its own document; only the box comes back. Its
    // states work as here, so packs whose symbols contain each other in a circle are found out
    // too. A missing symbol is reported at this line.
    return other->boxOf(reference.substr(colon + 1), words.place());
}

Box Layout::writeText(pugi::xml_node child, const std::string& symbol, Words& words, Placement& placement) {
    const auto font = split(words.setting("font", ""), ',');
    if (font.size() != 2)
        throw SourceError(words.place(), "a text needs a font=NAME,SIZE");
    const double fontSize = toNumber(font[1], words.place());
    // The default of 0 makes a missing width fail in the same check as one that isn't positive.
    const double width = words.number("width", 0);
    if (width <= 0)
        throw SourceError(words.place(), "a text needs the width that it has to fit into");
    // Without a height, the box holds one line, rounded up to whole units.
    const Box box{0, 0, width, words.number("height", std::ceil(lineHeight * fontSize))};

    // The author names the point where the first line begins, or its middle, or its end.
    const std::string align = words.setting("align", "left");
    if (align != "left" && align != "center" && align != "right")
        throw SourceError(words.place(), fmt::format("a text aligns left, center or right, not \"{}\"", align));
    // The anchor is the point of the box that goes to x and y. A centred text with a width of 200
    // at x 100 reaches from 0 to 200, and one that aligns right from -100 to 100.
    placement.anchorX = align == "left" ? 0 : align == "center" ? width / 2 : width;
    // Half a line and not half the box, so y remains the middle of the first line when the text
    // has room for several.
    placement.anchorY = lineHeight * fontSize / 2;

    const std::string fontItem = fontNamed(font[0], fontSize);
    pugi::xml_node text = append("textField", symbol, box);
    set(text, "font", fontItem);
    set(text, "color", toColor(words.setting("color", "#FFFFFF"), words.place()));
    set(text, "hAlignment", align);
    // The content is optional; without it, the field gets no "textString" and nothing is checked.
    if (const auto content = words.nextIfAny()) {
        checkText(*content, words.place());
        set(text, "textString", *content);
    }
    set(child, "reference", symbol);
    return box;
}

std::string Layout::fontNamed(const std::string& name, double size) {
    // Name and size together make the item, so texts that agree in both share one entry, and
    // another size of the same font gets its own.
    const std::string item = fmt::format("{}_{}", name, size);
    if (_fonts.insert(item).second) {
        pugi::xml_node font = append("font", item);
        set(font, "fontName", name);
        set(font, "size", size);
    }
    return item;
}

Box Layout::writeEmitter(pugi::xml_node child, const std::string& symbol, Words& words) {
    pugi::xml_node emitter = append("particle", symbol, {});
    // The name of the particles comes before the pictures. Both are plain words, so only their
    // order tells them apart.
    const std::string particles = words.next("the name of the particles");
    if (!_names.hasParticles(particles))
        throw SourceError(words.place(), fmt::format("there are no particles \"{}\"", particles));
    set(emitter, "descriptor", particles);
    for (std::optional picture = words.next("a picture"); picture; picture = words.nextIfAny()) {
        // particlePictures() finds these nodes by their tags, so "particle" and "texture" have to
        // stay the same in both places. A numbered picture adds all its frames.
        for (const std::string& frame : framesOf(*picture, words.place()))
            set(emitter.append_child("texture"), "name", frame);
    }
    set(child, "reference", symbol);
    return {};
}

void Layout::writeState(pugi::xml_node states, const std::string& container, const Line& line,
                        const Children& children) {
    Words words(line);
    words.next("a state");
    const std::string name = words.next("the name of the state");
    const std::optional<std::string> isWatched = words.setting("watched");
    words.end();
    if (states.find_child_by_attribute("name", name.c_str()))
        throw SourceError(line.place, fmt::format("\"{}\" has another state \"{}\"", container, name));
    pugi::xml_node state = states.append_child("state");
    set(state, "name", name);
    if (isWatched)
        set(state, "watched", *isWatched);
    // At one frame a second, what counts frames in the file counts seconds.
    set(state, "fps", 1);
    // A copy, since the lines below it are appended to its text. readMotion() then sees one long
    // line, and its times have to grow across all of them.
    for (Line motion : line.children) {
        // A long motion goes on in the lines below it.
        for (const Line& rest : motion.children)
            motion.text += " " + rest.text;
        // The prefix tells apart the tweens of the same child in different states: "plum" in the
        // state "open" of "menu" gets "menu_open_plum".
        writeMotion(state, container + "_" + name + "_", motion, children);
    }
}

// A line ends in one of three ways: an emission, a still look for the state, or a look at the
// start with a tween that goes on from it.
void Layout::writeMotion(pugi::xml_node state, const std::string& prefix, const Line& line, const Children& children) {
    Words words(line);
    const std::string target = words.next("the name of a child");
    const auto child = children.find(target);
    if (child == children.end())
        throw SourceError(line.place, fmt::format("there is no child \"{}\"", target));
    // An emitter can move like all others. With times alone, it emits.
    const bool hasSettings = line.text.find('=') != std::string::npos;
    if (child->second.isEmitter && !hasSettings) {
        pugi::xml_node emission = state.append_child("particle");
        // "sparks 1 3" starts to emit at 1 and has a duration of 2, since the file wants a length
        // and not an end.
        const double start = toNumber(words.next("the time when it starts to emit"), line.place);
        const double end = toNumber(words.next("the time when it stops"), line.place);
        if (end <= start)
            throw SourceError(line.place, "an emitter has to stop after its start");
        set(emission, "target", target);
        set(emission, "startFrame", start);
        set(emission, "duration", end - start);
        words.end();
        return;
    }

    pugi::xml_node first = state.append_child("static");
    set(first, "target", target);
    // Taken out before readMotion() reads the rest, because propertiesOf() knows no setting
    // "visible" and would throw.
    const auto visible = words.setting("visible");
    // A copy, so each state begins with the look that the child has in the container, whatever
    // other states do with it. readMotion() then changes it into the look at the start.
    Placement placement = child->second.placement;
    const Motion motion = readMotion(words, placement);
    // No time was given, so the state only says whether the child is seen: it is, unless the line
    // says otherwise.
    if (!motion.start) {
        set(first, "visible", visible.value_or("true"));
        return;
    }
    // A child that comes later is hidden at first, and shows itself at its start. One that is there anyway, and doesn't
    // look different then, was rather meant to wait.
    if (*motion.start > 0 && !visible && child->second.isVisible && !motion.hasFirstLook)
        throw SourceError(line.place,
                          fmt::format("\"{}\" would vanish until {}: let it begin at 0, or say visible=false", target,
                                      *motion.start));
    set(first, "visible", visible.value_or(*motion.start > 0 ? "false" : "true"));
    set(first, "startFrame", *motion.start);
    placement.writeMatrix(first);
    set(first, "alpha", placement.alpha);
    // All settings belonged to the first time, so there is a look but no movement, and no tween is
    // needed.
    if (motion.tracks.empty())
        return;

    const std::string tween = prefix + target;
    // The tween ends with its longest track. Its duration counts from the start: from 1 to 3 it is
    // 2.
    const double end = writeTween(tween, motion, placement);
    pugi::xml_node play = state.append_child("tween");
    set(play, "reference", tween);
    set(play, "target", target);
    set(play, "startFrame", *motion.start);
    set(play, "duration", end - *motion.start);
}

double Layout::writeTween(const std::string& name, const Motion& motion, const Placement& placement) {
    pugi::xml_node tween = append("tween", name);
    set(tween, "fps", 1);
    double end = *motion.start;
    // The values at the start aren't among the keyframes; writeMotion() has put them into the
    // "static" node.
    for (const auto& [property, steps] : aroundAnchor(motion, placement)) {
        pugi::xml_node track = tween.append_child("property");
        set(track, "type", property);
        double previous = *motion.start;
        for (const auto& [time, value] : steps) {
            // A keyframe holds the time since the one before it. With a start at 1 and steps at
            // 1.5 and 3, the durations are 0.5 and 1.5.
            pugi::xml_node keyframe = track.append_child("keyframe");
            set(keyframe, "value", value);
            set(keyframe, "duration", time - previous);
            previous = time;
        }
        end = std::max(end, previous);
    }
    return end;
}

// The file has no anchor, only positions from which it is already subtracted. When the scale
// changes, the position has to move along, or the anchor would drift. With x 100, anchor 50 and a
// scale from 1 to 2, the written x goes from 50 to 0, though the source never moves it.
std::map<std::string, Layout::Track> Layout::aroundAnchor(const Motion& motion, const Placement& placement) {
    std::map<std::string, Track> tracks = motion.tracks;
    const auto trackOf = [&](const char* property, double start) {
        // The start is put in front, so that valueAt() finds a value even before the first step,
        // and a property that never changes still has one.
        Track track{{*motion.start, start}};
        if (const auto found = motion.tracks.find(property); found != motion.tracks.end())
            track.insert(track.end(), found->second.begin(), found->second.end());
        return track;
    };
    const auto valueAt = [](const Track& track, double time) {
        // The first step after the time. There is one before it, since tracks begin with the start
        // and the times asked for are later. Behind the last step, its value holds.
        const auto next = std::ranges::upper_bound(track, time, {}, &Track::value_type::first);
        const auto last = std::prev(next);
        return next == track.end()
                   ? last->second
                   : std::lerp(last->second, next->second, (time - last->first) / (next->first - last->first));
    };
    const auto follow = [&](const char* property, const Track& positions, const Track& scales, double anchor) {
        std::set<double> times;
        // The times of both tracks are merged, as a step in either of them changes the sum. The
        // start is skipped, since it is no keyframe.
        for (const Track* track : {&positions, &scales})
            std::transform(std::next(track->begin()), track->end(), std::inserter(times, times.end()),
                           [](const auto& step) { return step.first; });
        // Without an anchor, the tracks of the motion are right already. Without times, neither
        // position nor scale changes.
        if (anchor == 0 || times.empty())
            return;
        Track& track = tracks[property];
        track.clear();
        for (const double time : times)
            track.emplace_back(time, valueAt(positions, time) - anchor * valueAt(scales, time));
    };
    follow("x", trackOf("x", placement.x), trackOf("scaleX", placement.scaleX), placement.anchorX);
    follow("y", trackOf("y", placement.y), trackOf("scaleY", placement.scaleY), placement.anchorY);
    return tracks;
}

// Reads times, each followed by the settings reached then. Those at the first time go into the
// placement, later ones become tracks. "0 x=10 1 x=50 2 3 x=0" starts at 10, reaches 50 at 1,
// stays there until 2 and comes to 0 at 3.
Layout::Motion Layout::readMotion(Words& words, Placement& placement) {
    Motion motion;
    double time = 0, heldUntil = 0;
    bool isEven = false, isBare = false;
    for (const Word& word : words.rest()) {
        if (word.key.empty() && word.value == "evenly") {
            // Holds for all settings behind it in the line, not for those before.
            isEven = true;
            continue;
        }
        if (word.key.empty()) {
            const double next = toNumber(word.value, words.place());
            if (motion.start && next <= time)
                throw SourceError(words.place(), "the times of a motion have to grow");
            // What comes after a time without settings begins to change then.
            if (std::exchange(isBare, true))
                heldUntil = time;
            time = next;
            motion.start = motion.start.value_or(time);
            continue;
        }
        // Settings without a time have no moment to belong to, so "x=5" alone is an error in a
        // motion.
        if (!motion.start)
            throw SourceError(words.place(), "expected a time in seconds before the settings");
        isBare = false;
        for (const auto& [property, value] : propertiesOf(word, words.place())) {
            // The comparison is exact, since the start is a copy of this very time. These values
            // have to be in the placement before a track begins with them, and they are, because
            // times only grow.
            if (time == *motion.start) {
                motion.hasFirstLook = true;
                placement.*(property->member) = value;
                continue;
            }
            Track& track = motion.tracks[property->name];
            // A change begins where the last step of the same property ended, or at the start. So
            // in "0 x=0 1 y=5 2 x=10", x moves all the way from 0 to 2. The pair is a copy, since
            // adding to the track could move its steps.
            auto [startTime, start] =
                track.empty() ? std::pair(*motion.start, placement.*(property->member)) : track.back();
            if (startTime < heldUntil) {
                startTime = heldUntil;
                // Repeats the old value at the end of the pause, so nothing moves before it.
                track.emplace_back(startTime, start);
            }
            // The game slows down towards each keyframe. With many of them that isn't seen.
            const int steps = isEven ? 8 : 1;
            // Evenly from 0 to 80 within a second gives a keyframe each 0.125 seconds, and each is
            // 10 further. The last step lands on the time and value themselves.
            for (int step = 1; step <= steps; ++step)
                track.emplace_back(std::lerp(startTime, time, double(step) / steps),
                                   std::lerp(start, value, double(step) / steps));
        }
    }
    return motion;
}

// Adds to the end of the library, so symbols stand in the order in which they are finished.
pugi::xml_node Layout::append(const char* tag, const std::string& name) {
    pugi::xml_node node = _root.append_child(tag);
    set(node, "name", name);
    return node;
}

pugi::xml_node Layout::append(const char* tag, const std::string& name, const Box& box) {
    pugi::xml_node node = append(tag, name);
    set(node, "width", box.width);
    set(node, "height", box.height);
    set(node, "left", box.left);
    set(node, "top", box.top);
    return node;
}

} // namespace packer
