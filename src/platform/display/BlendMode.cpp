/*
 * Keeps one table of named formulas and hands out modes that are pointers into it. A name is
 * looked up once, when a mode is made; comparing modes afterwards compares pointers. The null
 * pointer means "auto", which is also what a failed lookup leaves.
 */
#include "platform/display/BlendMode.h"

#include <SDL_blendmode.h>

#include <algorithm>

namespace platform {
namespace {

int codeOf(BlendFactor source, BlendFactor destination) {
    const auto from = static_cast<SDL_BlendFactor>(source);
    const auto onto = static_cast<SDL_BlendFactor>(destination);
    // Colour and alpha share the factors, as suits premultiplied colours: with "normal", a source
    // alpha of 0.25 over an opaque pixel gives 0.25 + 1 · 0.75 = 1.
    return SDL_ComposeCustomBlendMode(from, onto, SDL_BLENDOPERATION_ADD, from, onto, SDL_BLENDOPERATION_ADD);
}

} // namespace

std::deque<BlendMode::Formula>& BlendMode::formulas() {
    static std::deque<Formula> known = {
        {"normal", codeOf(BlendFactor::one, BlendFactor::oneMinusSourceAlpha)},
        {"none", codeOf(BlendFactor::one, BlendFactor::zero)},
        {"add", codeOf(BlendFactor::one, BlendFactor::one)},
        {"multiply", codeOf(BlendFactor::destinationColor, BlendFactor::oneMinusSourceAlpha)},
        {"screen", codeOf(BlendFactor::one, BlendFactor::oneMinusSourceColor)},
        {"erase", codeOf(BlendFactor::zero, BlendFactor::oneMinusSourceAlpha)},
    };
    return known;
}

BlendMode::BlendMode(std::string_view name) : _formula(find(name)) {}

BlendMode BlendMode::standard(std::string_view name) {
    const Formula* known = find(name);
    // Modes made by add() carry isStandard = false, so they become "auto" here although the
    // constructor finds them.
    return BlendMode(known && known->isStandard ? known : nullptr);
}

BlendMode BlendMode::add(std::string_view name, BlendFactor source, BlendFactor destination) {
    // For a known name the given factors are ignored.
    if (const Formula* known = find(name))
        return BlendMode(known);
    return BlendMode(&formulas().emplace_back(Formula{std::string(name), codeOf(source, destination), false}));
}

const std::string& BlendMode::name() const {
    static const std::string automatic = "auto";
    return _formula ? _formula->name : automatic;
}

int BlendMode::code() const {
    // The dereference relies on "normal" staying in the table.
    return _formula ? _formula->code : BlendMode("normal")._formula->code;
}

const BlendMode::Formula* BlendMode::find(std::string_view name) {
    const auto& known = formulas();
    const auto formula =
        std::find_if(known.begin(), known.end(), [&](const Formula& candidate) { return candidate.name == name; });
    return formula == known.end() ? nullptr : &*formula;
}

} // namespace platform
