/*
 * Looks up shared objects by type, here and then in the parents, and makes objects whose Shared
 * members find this injector through current().
 */
#include "platform/context/Injector.h"

#include "platform/core/Find.h"
#include "platform/core/TypeName.h"
#include "platform/runtime/Error.h"

namespace platform {

Injector::~Injector() {
    // Another injector may serve the application by now, and then stays.
    if (_ofApplication == this)
        _ofApplication = nullptr;
}

Injector& Injector::current() {
    Injector* current = _making ? _making : _ofApplication;
    if (!current)
        throw Error("There is no application to share anything");
    return *current;
}

std::shared_ptr<Object> Injector::make(const Class& wanted) {
    const Making making(*this);
    auto object = wanted.make({});
    if (!object)
        throw std::logic_error(std::string(wanted.name()) + " can't be made without arguments");
    return object;
}

std::shared_ptr<void> Injector::find(std::type_index type) {
    // The provider gets the injector that holds it, so a parent's singleton is made without the
    // child's mappings.
    if (Provider* provider = findIn(_providers, type))
        return (*provider)(*this);
    if (_parent)
        return _parent->find(type);
    throw Error("Nothing is mapped to " + typeName(type));
}

} // namespace platform
