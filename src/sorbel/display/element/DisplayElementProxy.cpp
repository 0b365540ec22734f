/*
 * Records settings made on a placeholder and replays them on the real element. Each setting
 * carries its own way of being applied, and a later one of the same name replaces the former. A
 * wanted display state is kept apart from the settings and played after them.
 */
#include "sorbel/display/element/DisplayElementProxy.h"

#include "platform/core/Log.h"

#include <algorithm>

namespace sorbel {

void DisplayElementProxy::copyPropertiesToElement(IDisplayElement& element) const {
    for (const Setting& setting : _settings) {
        try {
            // One property that the element lacks is logged, and the rest are still applied.
            setting.apply(element, setting.value);
        } catch (const std::exception&) {
            logError("{0} does not support the property {1}", element.name(), setting.name);
        }
    }
    auto* container = dynamic_cast<IDisplayElementContainer*>(&element);
    if (container && _playDisplayState)
        _playDisplayState(*container);
}

void DisplayElementProxy::setTextWithParameters(std::string_view text, std::shared_ptr<Record> parameters) {
    remember(
        {"setTextWithParameters", {}, [text = std::string(text), parameters](IDisplayElement& element, const auto&) {
             dynamic_cast<ITextDisplayElement&>(element).setTextWithParameters(text, parameters);
         }});
}

bool DisplayElementProxy::playDisplayState(std::string_view name, StateCallback onComplete, int times,
                                           double playbackSpeed) {
    // The name is copied into a string because the view may be gone by the time this runs. Only
    // the latest request is kept.
    _playDisplayState = [=, name = std::string(name)](IDisplayElementContainer& container) {
        container.playDisplayState(name, onComplete, times, playbackSpeed);
    };
    // Nothing plays yet, hence false.
    return false;
}

DisplayElementProxy::Nothing DisplayElementProxy::unsupported(std::string_view operation) {
    logWarn("This is an [class IDisplayElementProxy]. {0}() method not supported.", operation);
    return {};
}

void DisplayElementProxy::remember(Setting setting) {
    // Erasing first moves a repeated setting to the end: x, y, x is replayed as y, x.
    std::erase_if(_settings, [&](const Setting& former) { return former.name == setting.name; });
    _settings.push_back(std::move(setting));
}

const DisplayElementProxy::Setting* DisplayElementProxy::find(std::string_view name) const {
    const auto setting = std::find_if(_settings.begin(), _settings.end(),
                                      [&](const Setting& candidate) { return candidate.name == name; });
    return setting == _settings.end() ? nullptr : &*setting;
}

} // namespace sorbel
