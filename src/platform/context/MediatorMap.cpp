#include "platform/context/MediatorMap.h"

namespace platform {

void MediatorMap::registerView(Object& view) {
    if (const auto known = _mediated.find(&view); known != _mediated.end()) {
        known->second.isMarked = false;
        return;
    }
    const auto mapping = _mediatorClasses.find(&view.objectClass());
    if (mapping == _mediatorClasses.end())
        return;

    const auto forView = create<Injector>(_injector);
    mapping->second.mapView(*forView, view);
    auto mediator = std::static_pointer_cast<Mediator>(forView->make(*mapping->second.mediator));
    _mediated[&view] = {view.shared_from_this(), mediator, false};
    mediator->onRegister();
}

void MediatorMap::unregisterView(Object& view) {
    if (const auto known = _mediated.find(&view); known != _mediated.end())
        known->second.isMarked = _hasMarked = true;
}

void MediatorMap::removeMarked() {
    if (!std::exchange(_hasMarked, false))
        return;
    std::vector<Mediated> removed;
    std::erase_if(_mediated, [&](auto& entry) {
        if (entry.second.isMarked)
            removed.push_back(std::move(entry.second));
        return entry.second.isMarked;
    });
    for (const Mediated& mediated : removed)
        mediated.mediator->onRemove();
}

std::shared_ptr<Mediator> MediatorMap::mediatorOf(const Object& view) const {
    const auto known = _mediated.find(&view);
    return known == _mediated.end() ? nullptr : known->second.mediator;
}

} // namespace platform
