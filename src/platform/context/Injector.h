#pragma once

#include "platform/core/Class.h"

#include <functional>
#include <memory>
#include <typeindex>
#include <unordered_map>

namespace platform {

/// Holds the shared objects of the application by their type, and gives each new object those that its members ask for:
/// see Shared.
class Injector : public Described<Injector, Object> {
public:
    /// An injector that asks its parent for what it has not mapped itself.
    explicit Injector(std::shared_ptr<Injector> parent = nullptr) : _parent(std::move(parent)) {}
    ~Injector() override;

    /// The one that makes an object now, or else that of the application. Throws when there is none.
    static Injector& current();
    /// Makes this one the application's.
    void serveApplication() { _ofApplication = this; }

    /// A new mapping of a type replaces the former one.
    template <class T>
    void mapValue(std::shared_ptr<T> value) {
        _providers[typeid(T)] = [value = std::move(value)](Injector&) { return value; };
    }
    /// One shared object of the class, made when it is first asked for.
    template <class T, class Implementation = T>
    void mapSingleton() {
        _providers[typeid(T)] = [shared = std::shared_ptr<T>()](Injector& injector) mutable {
            if (!shared)
                shared = injector.make<Implementation>();
            return shared;
        };
    }
    /// What is mapped to another type, as this type too.
    template <class T, class Mapped>
    void mapAlias() {
        _providers[typeid(T)] = [](Injector& injector) { return std::shared_ptr<T>(injector.get<Mapped>()); };
    }
    template <class T>
    void unmap() {
        _providers.erase(typeid(T));
    }
    template <class T>
    bool has() const {
        return has(typeid(T));
    }

    void unmapAll() { std::exchange(_providers, {}).clear(); }

    /// The shared object of that type. Throws when nothing is mapped to it.
    template <class T>
    std::shared_ptr<T> get() {
        return std::static_pointer_cast<T>(find(typeid(T)));
    }

    /// Makes an object whose members get their shared objects from here.
    template <class T>
    std::shared_ptr<T> make() {
        const Making making(*this);
        return create<T>();
    }
    std::shared_ptr<Object> make(const Class& wanted);

private:
    using Provider = std::function<std::shared_ptr<void>(Injector&)>;

    /// While there is one, its injector is the current one.
    struct Making {
        explicit Making(Injector& injector) : outer(std::exchange(_making, &injector)) {}
        ~Making() { _making = outer; }
        Injector* const outer;
    };

    std::shared_ptr<void> find(std::type_index type);
    bool has(std::type_index type) const { return _providers.contains(type) || (_parent && _parent->has(type)); }

    static inline Injector* _ofApplication = nullptr;
    static inline Injector* _making = nullptr;

    std::shared_ptr<Injector> _parent;
    /// Each type has one name, whose address is found faster than its letters.
    struct ByAddress {
        std::size_t operator()(std::type_index type) const { return std::hash<const void*>()(type.name()); }
    };
    std::unordered_map<std::type_index, Provider, ByAddress> _providers;
};

/// A member that holds a shared object, and is all that its class has to say about it:
///
///     Shared<BasePlayerModel> _wallet;
///
/// Whoever has one is made by the injector, or while there is an application.
template <class T>
class Shared : public std::shared_ptr<T> {
public:
    Shared() : std::shared_ptr<T>(Injector::current().get<T>()) {}
};

} // namespace platform
