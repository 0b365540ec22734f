/*
 * Reads tweens and display states, and turns their frame counts into seconds on the way. A tween
 * holds tracks of keyframes, each for one property; a state points at children by name and at
 * tweens through the library, which must have read them before. A tween and a state each use their
 * own fps, so the same number of frames can last differently in the two.
 */
#include "sorbel/display/layout/DisplayStateDescription.h"

#include "platform/core/Log.h"
#include "sorbel/core/MathUtils.h"
#include "sorbel/core/Numbers.h"
#include "sorbel/core/XmlUtils.h"
#include "sorbel/display/layout/DisplayLibraryDescription.h"

#include <algorithm>

namespace sorbel {
namespace {

// The result is above zero whatever the layout says, as it is used as a divisor: 0, a negative
// number and NaN all give 60.
double parseFps(pugi::xml_node element) {
    constexpr double usual = 60;
    const double fps = parseNumberAttribute(element, "fps", usual);
    return fps > 0 ? fps : usual;
}

// A plain keyframe gives a path of one value, a bezierKeyframe one value for each part of its
// list, so "0,5,10" gives three. Other tags, and a bezierKeyframe without a list, give an empty
// path, and the keyframe then only takes up time.
std::vector<double> parsePath(pugi::xml_node keyframe) {
    const std::string_view kind = keyframe.name();
    if (kind == "keyframe")
        return {parseNumberAttribute(keyframe, "value")};
    std::vector<double> path;
    if (kind == "bezierKeyframe")
        for (const std::string& point :
             parseCommaSeparatedAttribute(keyframe, "value").value_or(std::vector<std::string>()))
            path.push_back(parseNumber(point));
    return path;
}

} // namespace

// A matrix holds no alpha, so that stays 1 and callers set it afterwards.
Placement Placement::of(const Matrix& matrix) {
    const RotationAndScale parts = rotationAndScaleOf(matrix.a, matrix.b, matrix.c, matrix.d);
    return {matrix.tx, matrix.ty, parts.scaleX, parts.scaleY, parts.rotation};
}

double TweenAnimationProperty::duration() const {
    double sum = 0;
    for (const TweenAnimationKeyframe& keyframe : keyframes)
        sum += keyframe.duration;
    return sum;
}

TweenAnimationDescription::TweenAnimationDescription(pugi::xml_node element) : name(element.attribute("name").value()) {
    const double fps = parseFps(element);
    for (const pugi::xml_node track : element.children("property")) {
        auto& property = properties.emplace_back(TweenAnimationProperty{track.attribute("type").value(), {}});
        // A duration of 30 frames at 60 fps becomes 0.5 seconds.
        for (const pugi::xml_node keyframe : track)
            property.keyframes.push_back({parseNumberAttribute(keyframe, "duration") / fps, parsePath(keyframe)});
    }
}

// The properties run at the same time, so the longest counts and not the sum: tracks of 0.5 and
// 0.75 seconds give 0.75. Without properties it is 0.
double TweenAnimationDescription::duration() const {
    double longest = 0;
    for (const TweenAnimationProperty& property : properties)
        longest = std::max(longest, property.duration());
    return longest;
}

DisplayStateReference::DisplayStateReference(pugi::xml_node element, double fps)
    : target(element.attribute("target").value()), startTime(parseNumberAttribute(element, "startFrame") / fps),
      duration(parseNumberAttribute(element, "duration") / fps) {}

StaticDisplayStateReference::StaticDisplayStateReference(pugi::xml_node element, double fps)
    : DisplayStateReference(element, fps), isVisible(parseBooleanAttribute(element, "visible", true)) {
    // Without a startFrame the reference only sets the visibility, and placement stays empty.
    if (!element.attribute("startFrame"))
        return;
    // Both a and d fall back to 1, so missing attributes leave the identity matrix and not one
    // that scales to nothing.
    placement = Placement::of({parseNumberAttribute(element, "a", 1), parseNumberAttribute(element, "b"),
                               parseNumberAttribute(element, "c"), parseNumberAttribute(element, "d", 1),
                               parseNumberAttribute(element, "x"), parseNumberAttribute(element, "y")});
    placement->alpha = parseNumberAttribute(element, "alpha", 1);
}

TweenDisplayStateReference::TweenDisplayStateReference(pugi::xml_node element, double fps,
                                                       const DisplayLibraryDescription& library)
    : DisplayStateReference(element, fps) {
    const std::string reference = element.attribute("reference").value();
    animation = library.tween(reference);
    if (!animation)
        logWarn("No animation found for name {} in library {}", reference, library.name());
}

DisplayStateDescription::DisplayStateDescription(pugi::xml_node element, const DisplayLibraryDescription& library)
    : name(element.attribute("name").value()), isWatched(element.attribute("watched").as_bool()) {
    const double fps = parseFps(element);
    for (const pugi::xml_node reference : element) {
        const std::string_view kind = reference.name();
        if (kind == "static")
            staticReferences.emplace_back(reference, fps);
        else if (kind == "tween")
            tweenAnimationReferences.emplace_back(reference, fps, library);
        else if (kind == "particle")
            particleReferences.emplace_back(reference, fps);
    }
}

} // namespace sorbel
