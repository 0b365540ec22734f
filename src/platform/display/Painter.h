#pragma once

#include "platform/display/DrawState.h"
#include "platform/display/Drawing.h"

#include <functional>
#include <utility>

namespace platform {

/// Takes down what the nodes draw, and copies from its last drawing what has not changed since.
class Painter {
public:
    /// Where a part of the tree stands in the drawing that it was last in.
    struct Kept {
        std::uint64_t drawing = 0;
        DrawState state;
        std::optional<Rect> clip;
        std::size_t batch = 0;
        std::size_t begin = 0;
        std::size_t end = 0;
    };

    /// What a function draws in a space of its own, to be added where it is needed.
    static Drawing record(const std::function<void(Painter&, const DrawState&)>& draw);

    /// Starts a new drawing.
    void begin();
    const Drawing& drawing() const { return _drawing; }
    /// The one before.
    const Drawing& formerDrawing() const { return _former; }

    /// Room for some quads, for the caller to fill at once. Their places are in pixels: the state's matrix leads there.
    Vertex* addQuads(const std::shared_ptr<TextureRoot>& texture, BlendMode mode, std::size_t count) {
        return _drawing.addQuads(texture, mode, _clip, count);
    }
    /// A box of the node's own space, filled with a part of a texture, or with the colour alone if there is none.
    void addQuad(const std::shared_ptr<TextureRoot>& texture, const Rect& part, const Rect& box, std::uint32_t color,
                 const DrawState& state);
    /// All of a drawing that was made in the node's own space.
    void add(const Drawing& drawing, const DrawState& state);

    /// Nothing is drawn outside of the clip, in pixels, while the function draws.
    template <class Function>
    void drawClipped(const Rect& clip, Function draw);

    /// Has the function draw, or copies what it drew last time if that still holds.
    template <class Function>
    void drawKept(Kept& kept, const DrawState& state, bool hasChanged, Function draw);

    /// For what looks different without a change of its node, such as a texture. Called while a node draws, it keeps
    /// that node and its ancestors from being copied next time.
    static void drawAnewNextTime() { ++_surprises; }
    /// Whether that was called since this drawing began.
    bool isOutdated() const { return _surprises != _formerSurprises; }

private:
    void repeat(const Kept& kept);

    static inline std::uint64_t _lastDrawing = 0;
    static inline std::uint64_t _surprises = 0;

    std::uint64_t _number = 0;
    std::uint64_t _formerNumber = 0;
    Drawing _drawing;
    Drawing _former;
    std::optional<Rect> _clip;
    std::uint64_t _formerSurprises = 0;
};

template <class Function>
void Painter::drawClipped(const Rect& clip, Function draw) {
    const auto outer = std::exchange(_clip, _clip ? _clip->intersection(clip) : clip);
    if (!_clip->isEmpty())
        draw();
    _clip = outer;
}

template <class Function>
void Painter::drawKept(Kept& kept, const DrawState& state, bool hasChanged, Function draw) {
    const bool holds =
        !hasChanged && kept.drawing != 0 && kept.drawing == _formerNumber && kept.state == state && kept.clip == _clip;
    const std::uint64_t surprises = _surprises;
    const std::size_t batches = _drawing.batches().size();
    Kept now{_number, state, _clip, batches ? batches - 1 : 0, _drawing.vertices().size(), 0};
    if (holds)
        repeat(kept);
    else
        draw();
    now.end = _drawing.vertices().size();
    if (_surprises != surprises)
        now.drawing = 0;
    kept = now;
}

} // namespace platform
