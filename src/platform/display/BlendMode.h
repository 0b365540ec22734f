#pragma once

#include <deque>
#include <string>
#include <string_view>

namespace platform {

/// What a colour is multiplied by before the two are added. The source is what is drawn, with its colour already
/// multiplied by its alpha; the destination is what it is drawn on.
enum class BlendFactor {
    zero = 1,
    one,
    sourceColor,
    oneMinusSourceColor,
    sourceAlpha,
    oneMinusSourceAlpha,
    destinationColor,
    oneMinusDestinationColor,
    destinationAlpha,
    oneMinusDestinationAlpha
};

/// How a node's colours join those below it: "auto" (as its parent's do), "normal", "none", "add", "multiply",
/// "screen", "erase", or a mode that was added by name.
class BlendMode {
public:
    BlendMode() = default;
    /// The mode of that name, in exactly that spelling; "auto" for a name that is not known.
    BlendMode(std::string_view name);
    BlendMode(const char* name) : BlendMode(std::string_view(name)) {}
    BlendMode(const std::string& name) : BlendMode(std::string_view(name)) {}

    /// The mode of that name if it is one of those above, which layouts and game code choose from; otherwise "auto".
    static BlendMode standard(std::string_view name);
    /// Makes a mode known by its name. One that is known stays as it is.
    static BlendMode add(std::string_view name, BlendFactor source, BlendFactor destination);

    const std::string& name() const;
    bool isAuto() const { return !_formula; }
    /// The mode as the renderer takes it.
    int code() const;

    bool operator==(const BlendMode&) const = default;

private:
    struct Formula {
        std::string name;
        int code;
        bool isStandard = true;
    };
    /// A deque, so that each keeps its place.
    static std::deque<Formula>& formulas();
    static const Formula* find(std::string_view name);

    explicit BlendMode(const Formula* formula) : _formula(formula) {}

    const Formula* _formula = nullptr;
};

} // namespace platform
