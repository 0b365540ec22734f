/*
 * Sends finished drawings to the GPU through SDL, into the window, a texture or a bitmap. Each
 * batch becomes one call, with its texture, blend mode and clip set just before. open() makes the
 * context and gives it a new generation number; recreate() drops the old context first. Drawing
 * into a texture or for a capture switches the target and ends with the window as the target
 * again.
 */
#include "platform/display/Renderer.h"

#include "platform/runtime/Error.h"

#include <SDL.h>

namespace platform {
namespace {

/// The two triangles of each quad.
const std::vector<int>& quadIndices(std::size_t quads) {
    static std::vector<int> indices;
    // The list only grows, so it may hold more than was asked for, and callers pass their own
    // count. The second quad adds 4, 5, 6, 5, 7, 6.
    for (std::size_t quad = indices.size() / 6; quad < quads; ++quad)
        for (const int corner : {0, 1, 2, 1, 3, 2})
            indices.push_back(static_cast<int>(4 * quad) + corner);
    return indices;
}

void setClip(SDL_Renderer* renderer, const std::optional<Rect>& clip) {
    if (!clip) {
        SDL_RenderSetClipRect(renderer, nullptr);
        return;
    }
    const auto round = [](double edge) { return static_cast<int>(std::lround(std::clamp(edge, -1e6, 1e6))); };
    const int left = round(clip->x);
    const int top = round(clip->y);
    // The size comes from the rounded edges, so that clips which share an edge meet without a gap:
    // 0.4 to 10.6 becomes 0 to 11, and a neighbour from 10.6 starts at 11.
    const SDL_Rect pixels{left, top, round(clip->right()) - left, round(clip->bottom()) - top};
    SDL_RenderSetClipRect(renderer, &pixels);
}

} // namespace

// SDL's video has to be running, since the driver has no name before.
bool Renderer::isHeadless() {
    return std::string_view(SDL_GetCurrentVideoDriver()) == headlessDriver;
}

Renderer::~Renderer() {
    SDL_DestroyRenderer(_renderer);
    // What still waits for its transfer goes only now, and has no texture left to destroy.
    _generation = 0;
}

void Renderer::recreate() {
    SDL_DestroyRenderer(std::exchange(_renderer, nullptr));
    open();
}

void Renderer::open() {
    static std::uint64_t lastGeneration = 0;
    // No two contexts have the same number, even across renderers, and none has 0, which the
    // destructor sets.
    _generation = ++lastGeneration;
    // The OpenGL back end knows custom blend modes; a driver chosen by name would otherwise draw each call by itself.
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    _renderer = SDL_CreateRenderer(_window, -1, SDL_RENDERER_TARGETTEXTURE | SDL_RENDERER_PRESENTVSYNC);
    if (!_renderer)
        throw Error(std::string("There is no GPU context: ") + SDL_GetError(), 3702);
    if (isHeadless())
        _finish = reinterpret_cast<void (*)()>(SDL_GL_GetProcAddress("glFinish"));
}

void Renderer::fill(std::uint8_t alpha) {
    SDL_SetRenderDrawColor(_renderer, 0, 0, 0, alpha);
    SDL_RenderClear(_renderer);
}

Renderer::Size Renderer::size() const {
    Size size{};
    SDL_GetRendererOutputSize(_renderer, &size.width, &size.height);
    return size;
}

// Begin and end count vertices and may cut through batches. From a batch of 8 to 40, the range 0
// to 20 takes 12 vertices: 3 quads, 18 indices.
void Renderer::draw(const Drawing& drawing, std::size_t begin, std::size_t end) {
    _drawCalls = 0;
    for (std::size_t index = 0; index < drawing.batches().size(); ++index) {
        const Batch& batch = drawing.batches()[index];
        const std::size_t first = std::max(batch.begin, begin);
        const std::size_t last = std::min(drawing.end(index), end);
        if (first >= last)
            continue;
        SDL_Texture* texture = batch.texture ? batch.texture->handle(*this) : nullptr;
        // Without this, quads whose texture has no handle would be filled with their bare colour.
        if (batch.texture && !texture)
            continue;
        const auto mode = static_cast<SDL_BlendMode>(batch.blendMode.code());
        // SDL takes the blend mode from the texture if there is one, and from the renderer
        // otherwise.
        if (texture)
            SDL_SetTextureBlendMode(texture, mode);
        else
            SDL_SetRenderDrawBlendMode(_renderer, mode);
        setClip(_renderer, batch.clip);

        const Vertex* vertices = drawing.vertices().data() + first;
        const int count = static_cast<int>(last - first);
        const auto& indices = quadIndices(count / 4);
        // Position, colour and texture place lie together in each Vertex, so all three are read
        // with its size as the stride.
        SDL_RenderGeometryRaw(_renderer, texture, &vertices->x, sizeof(Vertex),
                              reinterpret_cast<const SDL_Color*>(&vertices->color), sizeof(Vertex), &vertices->u,
                              sizeof(Vertex), count, indices.data(), count / 4 * 6, sizeof(int));
        ++_drawCalls;
    }
    // The last batch's clip would otherwise cut off what is drawn next.
    setClip(_renderer, {});
}

bool Renderer::drawInto(TextureRoot& texture, const std::function<void()>& draw) {
    SDL_Texture* target = texture.handle(*this);
    if (!target)
        return false;
    SDL_SetRenderTarget(_renderer, target);
    draw();
    // Goes back to the window, not to an earlier target, so these calls must not be nested.
    SDL_SetRenderTarget(_renderer, nullptr);
    return true;
}

void Renderer::drawTo(TextureRoot& texture, const Drawing& drawing) {
    drawInto(texture, [&] {
        fill(0);
        draw(drawing);
    });
}

void Renderer::present() {
    // Nothing else waits for a picture that nobody sees, and the driver would keep what dozens of them are made of.
    if (_finish)
        _finish();
    SDL_RenderPresent(_renderer);
}

std::shared_ptr<Bitmap> Renderer::capture(const Drawing& drawing) {
    const auto [width, height] = size();
    const std::unique_ptr<SDL_Texture, decltype(&SDL_DestroyTexture)> target(
        SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, width, height),
        &SDL_DestroyTexture);
    auto bitmap = create<Bitmap>(width, height);
    SDL_SetRenderTarget(_renderer, target.get());
    clear();
    draw(drawing);
    const int failure =
        SDL_RenderReadPixels(_renderer, nullptr, SDL_PIXELFORMAT_RGBA32, bitmap->pixel(0, 0), 4 * width);
    // Comes after the pixels are read, which is done from the current target, and before the
    // error, so that a failed capture leaves the window as the target.
    SDL_SetRenderTarget(_renderer, nullptr);
    if (!target || failure != 0)
        throw Error(std::string("The screen cannot be read: ") + SDL_GetError());
    // A window shows its colours whatever the alpha that blending has left.
    std::uint8_t* const pixels = bitmap->pixel(0, 0);
    // Alpha is the last of each pixel's four bytes: 3, 7, 11 and so on.
    for (std::size_t alpha = 3; alpha < std::size_t{4} * width * height; alpha += 4)
        pixels[alpha] = 255;
    return bitmap;
}

} // namespace platform
