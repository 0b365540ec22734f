/*
 * Turns SVG files into pictures that each carry a complete SVG text of their own, and draws them
 * with librsvg. readPictures opens a file as a Drawing and hands each picture in it to append,
 * which works out its box and has svgOf write the text, once for each frame of an animation. That
 * text holds copies of all that it shares with others, so a Picture no longer needs its file. join
 * and Picture::draw work on these texts alone. Errors name the place in the file, which a Drawing
 * finds from a node.
 */
#include "packer/Picture.h"

#include "packer/Canvas.h"

#include <fmt/format.h>
#include <librsvg/rsvg.h>
#include <pugixml.hpp>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>
#include <sstream>

namespace packer {

namespace {

/// What this file of the art is made of, with the means to say where in it something is wrong.
class Drawing {
public:
    // The text is kept beside the document, which is parsed from a copy of it, so that offsets can
    // still be turned into lines.
    explicit Drawing(std::filesystem::path file) : _file(std::move(file)), _text(readFile(_file)) {
        // Blanks between elements are kept too, since they show where they stand between parts of
        // a text.
        const auto result =
            _document.load_buffer(_text.data(), _text.size(), pugi::parse_default | pugi::parse_ws_pcdata);
        if (!result)
            throw SourceError(placeAt(result.offset), result.description());
        if (std::strcmp(root().name(), "svg") != 0)
            throw SourceError({_file}, "is no SVG drawing");
    }

    pugi::xml_node root() const { return _document.document_element(); }
    // Works for nodes that were parsed from this file, not for copies in another document. So the
    // functions below pass the original node along wherever something may be wrong with it.
    Place placeOf(pugi::xml_node node) const { return placeAt(node.offset_debug()); }
    const std::filesystem::path& file() const { return _file; }

private:
    Place placeAt(ptrdiff_t offset) const {
        return {_file, int(1 + std::count(_text.begin(), _text.begin() + offset, '\n'))};
    }

    std::filesystem::path _file;
    std::string _text;
    pugi::xml_document _document;
};

bool isShared(pugi::xml_node node) {
    return !std::strcmp(node.name(), "defs") || !std::strcmp(node.name(), "style");
}

/// Copies what the pictures of a file share. <defs href="…"> takes over what another file shares.
void copyShared(const Drawing& drawing, pugi::xml_node target) {
    for (const pugi::xml_node node : drawing.root().children()) {
        if (!isShared(node))
            continue;
        if (const char* other = node.attribute("href").as_string(nullptr)) {
            const auto file = drawing.file().parent_path() / other;
            if (!exists(file))
                throw SourceError(drawing.placeOf(node), fmt::format("there is no file {}", file.string()));
            // The other file's parts come first, so where its styles and this file's own are
            // equally specific, the later ones of this file win. Its own references are followed
            // too, from its own folder. The nodes are copied, so that Drawing may go at the end of
            // this line.
            copyShared(Drawing(file), target);
        }
        target.append_copy(node);
    }
}

/// Blanks or commas separate them.
std::vector<double> numbersIn(std::string text, const Place& place) {
    std::replace(text.begin(), text.end(), ',', ' ');
    std::istringstream stream(text);
    std::vector<double> numbers;
    for (std::string word; stream >> word;)
        numbers.push_back(toNumber(word, place));
    return numbers;
}

std::vector<double> numbersOf(const Drawing& drawing, pugi::xml_node node, const char* attribute) {
    // A missing attribute reads as empty text and gives no numbers, which viewOf and middleOf take
    // as not set.
    return numbersIn(node.attribute(attribute).value(), drawing.placeOf(node));
}

/// The part of the drawing that a picture shows, in the drawing's own units.
Box viewOf(const Drawing& drawing, pugi::xml_node node) {
    const auto view = numbersOf(drawing, node, "viewBox");
    if (view.size() == 4)
        return {view[0], view[1], view[2], view[3]};
    // If these are missing too, the view is empty, and boxOf refuses the picture.
    return {0, 0, node.attribute("width").as_double(), node.attribute("height").as_double()};
}

Box boxOf(const Drawing& drawing, pugi::xml_node node, const Box& view) {
    const double width = node.attribute("width").as_double(view.width);
    const double height = node.attribute("height").as_double(view.height);
    if (width <= 0 || height <= 0 || width != std::floor(width) || height != std::floor(height))
        throw SourceError(drawing.placeOf(node), "a picture needs a width and a height in whole units");
    // Brings the view into the units of the picture. With the viewBox "10 20 50 50" and a width
    // and height of 100, the scale is 2 and the box starts at 20, 40.
    const double scale = width / view.width;
    // One scale has to serve both directions, or the picture would be distorted. The tolerance is
    // for rounding.
    if (std::abs(view.height * scale - height) > 1e-3)
        throw SourceError(drawing.placeOf(node), "the viewBox has other proportions than the picture");
    return {view.left * scale, view.top * scale, width, height};
}

/// The attribute "slice": how far the corners reach in, for all sides, or for top, right, bottom and left.
std::optional<Box> middleOf(const Drawing& drawing, pugi::xml_node node, const Box& box) {
    auto edges = numbersOf(drawing, node, "slice");
    if (edges.empty())
        return {};
    if (edges.size() == 1)
        edges.resize(4, edges[0]);
    if (edges.size() != 4)
        throw SourceError(drawing.placeOf(node), "slice takes one number, or four: top, right, bottom and left");
    // Counted from the picture's own corner, not from that of the drawing. In a box of 30 by 20,
    // the slice "4 6 5 8" leaves a middle at 8, 4 that is 16 wide and 11 high.
    const Box middle{edges[3], edges[0], box.width - edges[1] - edges[3], box.height - edges[0] - edges[2]};
    if (middle.width <= 0 || middle.height <= 0)
        throw SourceError(drawing.placeOf(node), "slice leaves no middle to stretch");
    return middle;
}

/// The value of an animation at a moment between 0 and 1: its "values", each a list of numbers, followed in even steps.
std::string valueIn(const Drawing& drawing, pugi::xml_node animation, double moment) {
    std::vector<std::vector<double>> values;
    for (const std::string& value : split(animation.attribute("values").value(), ';'))
        values.push_back(numbersIn(value, drawing.placeOf(animation)));
    // Three values have two steps between them. With "0;10;20", the moment 0.25 is at position
    // 0.5, halfway from the first to the second, which gives 5.
    const double position = moment * double(values.size() - 1);
    const auto& from = values[size_t(position)];
    // At the moment 1 there is no further value, so the last stands for both.
    const auto& to = values[std::min(size_t(position) + 1, values.size() - 1)];
    if (from.empty() || from.size() != to.size())
        throw SourceError(drawing.placeOf(animation), "the values of an animation need the same count of numbers each");
    std::string text;
    for (size_t i = 0; i < from.size(); ++i)
        text += fmt::format("{}{:.5g}", i ? " " : "", std::lerp(from[i], to[i], position - std::floor(position)));
    return text;
}

/// Replaces the animations below the node by what they show at the moment.
void freeze(const Drawing& drawing, pugi::xml_node source, pugi::xml_node target, double moment) {
    // The target is a fresh copy of the source, so their children can be walked side by side: the
    // original tells the place of an error, and the copy is changed.
    pugi::xml_node child = target.first_child();
    for (const pugi::xml_node original : source.children()) {
        // Fetched now, since the child may be removed below.
        const pugi::xml_node next = child.next_sibling();
        const bool isTransform = !std::strcmp(original.name(), "animateTransform");
        if (isTransform || !std::strcmp(original.name(), "animate")) {
            std::string value = valueIn(drawing, original, moment);
            // For the type "rotate" and the values "0 8 8;90 8 8", the moment 0.5 gives "rotate(45
            // 8 8)".
            if (isTransform)
                value = fmt::format("{}({})", original.attribute("type").value(), value);
            const char* attribute = isTransform ? "transform" : original.attribute("attributeName").value();
            // The value that the element has without its animation must go, or the attribute would
            // be there twice. If several animations change the same attribute, the last one
            // counts.
            target.remove_attribute(attribute);
            target.append_attribute(attribute) = value.c_str();
            target.remove_child(child);
        } else {
            freeze(drawing, original, child, moment);
        }
        child = next;
    }
}

std::string svgOf(const Drawing& drawing, pugi::xml_node node, const Box& box, const Box& view, double moment) {
    pugi::xml_document document;
    pugi::xml_node root = document.append_child("svg");
    // The picture inherits from the whole drawing, such as its namespaces and colours. Its own
    // attributes come second and replace those of the same name.
    for (const pugi::xml_node source : {drawing.root(), node}) {
        for (const pugi::xml_attribute attribute : source.attributes()) {
            root.remove_attribute(attribute.name());
            root.append_copy(attribute);
        }
    }
    // The id too: a picture may be called like a gradient that it uses.
    for (const char* attribute : {"id", "x", "y", "width", "height", "viewBox"})
        root.remove_attribute(attribute);
    root.append_attribute("width") = box.width;
    root.append_attribute("height") = box.height;
    root.append_attribute("viewBox") = fmt::format("{} {} {} {}", view.left, view.top, view.width, view.height).c_str();
    copyShared(drawing, root);
    for (const pugi::xml_node child : node.children()) {
        // If the whole file is the picture, copyShared has already copied these. What a picture
        // within a file defines for itself is still copied here.
        if (node == drawing.root() && isShared(child))
            continue;
        freeze(drawing, child, root.append_copy(child), moment);
    }
    std::ostringstream text;
    // Without a declaration, since join puts these texts inside another SVG, where none is
    // allowed.
    document.save(text, "", pugi::format_raw | pugi::format_no_declaration);
    return std::move(text).str();
}

void append(std::vector<Picture>& pictures, const Drawing& drawing, pugi::xml_node node, const std::string& name) {
    const Place place = drawing.placeOf(node);
    const Box view = viewOf(drawing, node);
    const Box box = boxOf(drawing, node, view);
    const auto middle = middleOf(drawing, node, box);
    const int frames = node.attribute("frames").as_int();
    // Without the attribute there is one picture, which shows the start of its animations and
    // keeps its plain name.
    if (frames == 0)
        pictures.push_back({place, name, box, middle, svgOf(drawing, node, box, view, 0)});
    // Four frames, called .1 to .4, show the moments 0, 0.25, 0.5 and 0.75. The moment 1 is left
    // out, so an animation that ends as it began doesn't show the same picture twice when it
    // repeats.
    for (int frame = 0; frame < frames; ++frame)
        pictures.push_back({place, fmt::format("{}.{}", name, frame + 1), box, middle,
                            svgOf(drawing, node, box, view, double(frame) / frames)});
}

} // namespace

Box Box::operator|(const Box& other) const {
    // An empty box adds nothing, not even its corner, so a union can start from one.
    if (width <= 0 || height <= 0)
        return other;
    if (other.width <= 0 || other.height <= 0)
        return *this;
    const double newLeft = std::min(left, other.left), newTop = std::min(top, other.top);
    return {newLeft, newTop, std::max(right(), other.right()) - newLeft, std::max(bottom(), other.bottom()) - newTop};
}

std::vector<Picture> readPictures(const std::filesystem::path& file) {
    const Drawing drawing(file);
    std::vector<Picture> pictures;
    // Only pictures directly below the root count. If there are none, the whole file is one
    // picture, named after the file.
    for (const pugi::xml_node node : drawing.root().children("svg"))
        append(pictures, drawing, node, node.attribute("id").value());
    if (pictures.empty())
        append(pictures, drawing, drawing.root(), file.stem());
    return pictures;
}

// Lays the parts over each other, later ones on top, where their boxes put them. It needs at least
// one part, whose place then stands for the whole in errors.
Picture join(const std::vector<Picture>& parts, const std::string& name) {
    Box box;
    for (const Picture& part : parts)
        box = box | part.box;
    std::string svg =
        fmt::format(R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="{}" height="{}">)svg", box.width, box.height);
    // Each part draws from its own corner, so it is moved by how far its box lies from that of the
    // union.
    for (const Picture& part : parts)
        svg += fmt::format(R"svg(<g transform="translate({} {})">{}</g>)svg", part.box.left - box.left,
                           part.box.top - box.top, part.svg);
    return {parts.front().place, name, box, {}, svg + "</svg>"};
}

void Picture::draw(cairo_t* context, double scale) const {
    // The line of our art is the hard edge of a blur, which has gaps where a unit is only a pixel.
    if (scale < 2) {
        // Draws at twice the scale and halves the result, again and again if need be: 0.5 goes by
        // way of 1 to 2, where librsvg draws. So the scale must be above 0. Rounding up keeps the
        // last part of a pixel at the edges.
        const Canvas larger(int(std::ceil(box.width * scale * 2)), int(std::ceil(box.height * scale * 2)));
        draw(larger.context(), scale * 2);
        cairo_save(context);
        cairo_scale(context, 0.5, 0.5);
        cairo_set_source_surface(context, cairo_get_target(larger.context()), 0, 0);
        cairo_paint(context);
        cairo_restore(context);
        return;
    }
    GError* error = nullptr;
    const std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> handle(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error), g_object_unref);
    const RsvgRectangle area{0, 0, box.width * scale, box.height * scale};
    cairo_save(context);
    // Keeps what reaches beyond the picture from being drawn over its neighbours.
    cairo_rectangle(context, area.x, area.y, area.width, area.height);
    cairo_clip(context);
    // Whichever of the two steps fails has set the error, so there is a message below whenever
    // nothing was drawn.
    const bool drawn = handle && rsvg_handle_render_document(handle.get(), context, &area, &error);
    cairo_restore(context);
    if (!drawn) {
        // Copied first, since the text goes with the error.
        const std::string message = error->message;
        g_error_free(error);
        throw SourceError(place, message);
    }
}

} // namespace packer
