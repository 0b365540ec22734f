#include "platform/context/Injector.h"

#include "platform/core/TypeName.h"
#include "platform/runtime/Error.h"

namespace platform {

Injector::~Injector() {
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

void Injector::provide(std::type_index type, Provider provider) {
    _providers[type] = std::move(provider);
}

std::shared_ptr<void> Injector::find(std::type_index type) {
    if (const auto provider = _providers.find(type); provider != _providers.end())
        return provider->second(*this);
    if (_parent)
        return _parent->find(type);
    throw Error("Nothing is mapped to " + typeName(type));
}

bool Injector::has(std::type_index type) const {
    return _providers.contains(type) || (_parent && _parent->has(type));
}

} // namespace platform
