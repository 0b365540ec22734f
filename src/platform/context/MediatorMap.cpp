/*
 * Keeps one mediator for each registered view whose class is mapped. Leaving the tree only marks
 * it: registerView() takes the mark back, and removeMarked() ends those still marked, so a view
 * that moves keeps its mediator.
 */
#include "platform/context/MediatorMap.h"

#include "platform/core/Find.h"
#include "platform/runtime/Loop.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

namespace platform {

void MediatorMap::map(const Class& view, Mapping mapping) {
    // emplace() leaves a former entry alone, so mapping the same mediator again passes and another
    // one throws.
    const Class* const known = _mediatorClasses.emplace(&view, mapping).first->second.mediator;
    if (known != mapping.mediator)
        throw std::logic_error(fmt::format("{} has the mediator {} already, and can't have {}, too", view.name(),
                                           known->name(), mapping.mediator->name()));
}

void MediatorMap::registerView(Object& view) {
    if (Mediated* known = findIn(_mediated, &view))
        known->isMarked = false;
    else if (const Mapping* mapping = findIn(_mediatorClasses, &view.objectClass()))
        Loop::current().guard([&] { mediate(view, *mapping); });
}

void MediatorMap::mediate(Object& view, const Mapping& mapping) {
    // Each view is mapped in an injector of its own, so that two views of one class don't replace
    // each other.
    const auto forView = create<Injector>(_injector);
    mapping.mapView(*forView, view);
    const auto mediator = std::static_pointer_cast<Mediator>(forView->make(*mapping.mediator));
    // Stored before onRegister(), so the entry stays even when that throws.
    _mediated[&view] = {view.shared_from_this(), mediator, ++_registrations, false};
    mediator->onRegister();
}

void MediatorMap::unregisterView(Object& view) {
    if (Mediated* known = findIn(_mediated, &view))
        known->isMarked = _hasMarked = true;
}

void MediatorMap::removeMarked() {
    if (!std::exchange(_hasMarked, false))
        return;
    // Taken out of the map first, so that an onRemove() that registers views doesn't disturb the
    // walk.
    std::vector<Mediated> removed;
    std::erase_if(_mediated, [&](auto& entry) {
        if (entry.second.isMarked)
            removed.push_back(std::move(entry.second));
        return entry.second.isMarked;
    });
    // Ascending, as the loop takes from the back: orders 2, 5 and 7 are removed as 7, 5, 2.
    std::sort(removed.begin(), removed.end(), [](const Mediated& a, const Mediated& b) { return a.order < b.order; });
    // The views around a view outlive it. What their mediators still tell must not reach one whose view is gone.
    for (; !removed.empty(); removed.pop_back())
        Loop::current().guard([&] { removed.back().mediator->onRemove(); });
}

void MediatorMap::removeMediatorOf(const Object& view) {
    if (const auto removed = _mediated.extract(&view))
        Loop::current().guard([&] { removed.mapped().mediator->onRemove(); });
}

} // namespace platform
