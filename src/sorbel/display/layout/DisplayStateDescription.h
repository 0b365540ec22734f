#pragma once

#include "platform/display/Geometry.h"
#include "sorbel/display/layout/DisplayElementDescription.h"

namespace sorbel {

/// Where something stands, and how it looks there: what the tweens of a layout can change.
struct Placement {
    /// What a matrix does, but for its shear.
    static Placement of(const Matrix& matrix);

    double x = 0;
    double y = 0;
    double scaleX = 1;
    double scaleY = 1;
    double rotation = 0;
    double alpha = 1;
};

/// One step of a tween: over so many seconds, its property goes to the last value of the path, pulled at by those
/// before. Without a path, nothing moves.
struct TweenAnimationKeyframe {
    double duration;
    std::vector<double> path;
};

/// What one property of a target does, step after step.
struct TweenAnimationProperty {
    /// The name of the property.
    std::string type;
    std::vector<TweenAnimationKeyframe> keyframes;

    double duration() const;
};

/// Moves any target that it is applied to. Its properties move side by side.
struct TweenAnimationDescription {
    explicit TweenAnimationDescription(pugi::xml_node element);

    std::string name;
    std::vector<TweenAnimationProperty> properties;

    /// The seconds until the last property has arrived.
    double duration() const;
};

/// Something that a display state does to a child of its container. All times are in seconds.
struct DisplayStateReference {
    DisplayStateReference(pugi::xml_node element, double fps);

    /// The name of the child.
    std::string target;
    /// Since the state began.
    double startTime;
    double duration;
};

/// What a child is like when the state begins.
struct StaticDisplayStateReference : DisplayStateReference {
    StaticDisplayStateReference(pugi::xml_node element, double fps);

    bool isVisible;
    /// None leaves the child where it is. One with a start time also shows the child at that time.
    std::optional<Placement> placement;
};

struct TweenDisplayStateReference : DisplayStateReference {
    TweenDisplayStateReference(pugi::xml_node element, double fps, const DisplayLibraryDescription& library);

    /// None when the library has no such tween.
    std::shared_ptr<const TweenAnimationDescription> animation;
};

/// A short timeline of a container, which places its children, moves them and starts their particles.
struct DisplayStateDescription {
    DisplayStateDescription(pugi::xml_node element, const DisplayLibraryDescription& library);

    std::string name;
    /// Whether players look at it while it plays, also when it plays without an end.
    bool isWatched;
    std::vector<StaticDisplayStateReference> staticReferences;
    std::vector<TweenDisplayStateReference> tweenAnimationReferences;
    std::vector<DisplayStateReference> particleReferences;
};

} // namespace sorbel
