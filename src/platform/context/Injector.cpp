#include "platform/context/Injector.h"

#include "platform/core/Event.h"
#include "platform/core/TypeName.h"
#include "platform/runtime/Error.h"

namespace platform {

/// What a command is made from: the shared objects, and the event that it answers.
class Injector::ForEvent : public Supplier {
public:
    ForEvent(Injector& injector, const Event* event) : _injector(injector), _event(event) {}

    std::shared_ptr<void> supply(std::type_index type) override { return _injector.supply(type); }
    const Event& event() override { return _event ? *_event : _injector.event(); }

private:
    Injector& _injector;
    const Event* _event;
};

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

std::shared_ptr<Object> Injector::make(const Class& wanted, const Event* event) {
    struct Making {
        Injector* const outer;
        ~Making() { _making = outer; }
    } const making{std::exchange(_making, this)};
    ForEvent supplier(*this, event);
    auto object = wanted.make(supplier);
    wanted.inject(*object, supplier);
    return object;
}

void Injector::injectInto(Object& object) {
    object.objectClass().inject(object, *this);
}

std::shared_ptr<void> Injector::supply(std::type_index type) {
    if (const auto provider = _providers.find(type); provider != _providers.end())
        return provider->second(*this);
    if (_parent)
        return _parent->supply(type);
    throw Error("Nothing is mapped to " + typeName(type));
}

const Event& Injector::event() {
    throw Error("An object that takes an event can only be made for one");
}

bool Injector::has(std::type_index type) const {
    return _providers.contains(type) || (_parent && _parent->has(type));
}

} // namespace platform
