#pragma once

#include "packer/Picture.h"

#include <pugixml.hpp>

#include <functional>
#include <map>
#include <set>

namespace packer {

class Layout;

/// The settings that a component takes, by their names, and what each has to be: a "text" is shown to the player, an
/// "event" is heard by the game, a "number", a "switch" or "json" are checked, and any word will do for the others.
using Component = std::map<std::string, std::string>;

/// What the layouts of a pack can name besides its pictures. Each answers none, or false, for what isn't there.
struct LayoutNames {
    std::function<Layout*(const std::string& pack)> library;
    std::function<const Component*(const std::string& name)> component;
    std::function<bool(const std::string& id)> hasText;
    std::function<bool(const std::string& name)> hasParticles;
    std::function<bool(const std::string& name)> hasEvent;
};

/// The layout library of a pack: an image for each of its pictures, and the symbols that its layouts compose. Measures
/// everything itself, and finds mistakes before the game does.
class Layout {
public:
    Layout(std::string name, const std::vector<Picture>& pictures, const std::vector<std::filesystem::path>& sources,
           LayoutNames names);

    /// The component of that name that these layouts declare; none when they don't.
    const Component* component(const std::string& name) const;

    /// Whether there is such a picture or symbol.
    bool has(const std::string& symbol);
    /// Throws unless there is such a symbol, with children of all these names.
    void expect(const std::string& symbol, const std::vector<std::string>& children = {});

    /// The library as the game reads it.
    std::string xml();
    /// What its particles look like.
    std::set<std::string> particlePictures();
    /// The pictures that are to be made of others, as their smears: by their names, what each is made of.
    const std::map<std::string, std::string>& smears();
    /// Those that are to be made of several, from the back to the front.
    const std::map<std::string, std::vector<std::string>>& joined();

private:
    struct Symbol {
        /// None for a picture.
        std::optional<Line> source;
        Box box;
        enum { waiting, inWork, done } state = waiting;
    };
    /// How a child stands in its container.
    struct Placement {
        double x = 0, y = 0, scaleX = 1, scaleY = 1, rotation = 0, alpha = 1;
        /// Where the point that the author places lies in the child.
        double anchorX = 0, anchorY = 0;

        void read(Words& words);
        void writeMatrix(pugi::xml_node node) const;
        Box around(const Box& box) const;
    };
    struct Child {
        Placement placement;
        bool isEmitter = false;
        bool isVisible = true;
    };
    using Children = std::map<std::string, Child>;
    struct Property;
    /// What a property reaches at which times.
    using Track = std::vector<std::pair<double, double>>;
    /// How a child moves in a state: from when on, and what its properties reach at which times.
    struct Motion {
        std::optional<double> start;
        /// Whether it says what the child is like at the start.
        bool hasFirstLook = false;
        std::map<std::string, Track> tracks;
    };

    void writeAll();
    void addPicture(const Picture& picture);
    void addLine(const Line& line);
    void addSymbol(const Line& line);
    void addSmear(const Line& line);
    void addJoined(const Line& line);
    void addComponent(const Line& line);
    /// Adds the symbols that the templates make. Templates are known before that, so packs can use each other's.
    void useTemplates();
    void useTemplate(const Line& call);

    /// The box of a symbol, which is written first when that has not happened yet.
    const Box& boxOf(const std::string& symbol, const Place& place);
    bool hasChild(const std::string& symbol, const std::string& name) const;
    Box writeFlipbook(const std::string& name, Words& words, const std::vector<Line>& sequences);
    Box writeContainer(const std::string& name, Words& words, const std::vector<Line>& lines);
    Box writeChild(pugi::xml_node children, const std::string& container, const Line& line, Children& known);
    void writeComponent(pugi::xml_node child, const Line& line) const;
    void checkText(const std::string& text, const Place& place) const;
    void checkSetting(const std::string& kind, const Word& word, const Place& place) const;
    Box writeText(pugi::xml_node child, const std::string& symbol, Words& words, Placement& placement);
    Box writeEmitter(pugi::xml_node child, const std::string& symbol, Words& words);
    Box writeReference(pugi::xml_node child, const std::string& reference, Words& words);
    void writeState(pugi::xml_node states, const std::string& container, const Line& line, const Children& children);
    void writeMotion(pugi::xml_node state, const std::string& prefix, const Line& line, const Children& children);
    /// Returns when the motion ends.
    double writeTween(const std::string& name, const Motion& motion, const Placement& placement);
    /// A text that grows stays around the point that places it: its position moves with its scale.
    static std::map<std::string, Track> aroundAnchor(const Motion& motion, const Placement& placement);
    /// The rest of the line; what holds at the start goes into the placement.
    static Motion readMotion(Words& words, Placement& placement);
    static std::vector<std::pair<const Property*, double>> propertiesOf(const Word& word, const Place& place);

    /// The frames that a word of a sequence stands for: a picture, or all of an animated one.
    std::vector<std::string> framesOf(const std::string& picture, const Place& place) const;
    std::string fontNamed(const std::string& name, double size);
    pugi::xml_node append(const char* tag, const std::string& name);
    pugi::xml_node append(const char* tag, const std::string& name, const Box& box);

    std::string _name;
    LayoutNames _names;
    std::map<std::string, Component> _components;
    std::map<std::string, Symbol> _symbols;
    std::map<std::string, Line> _templates;
    /// Lines that use templates, and are still to be replaced.
    std::vector<Line> _calls;
    std::set<std::string> _fonts;
    std::map<std::string, std::string> _smears;
    std::map<std::string, std::vector<std::string>> _joined;
    pugi::xml_document _document;
    pugi::xml_node _root;
};

} // namespace packer
