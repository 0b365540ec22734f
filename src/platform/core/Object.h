#pragma once

#include "platform/core/Layers.h"
#include "platform/core/Pool.h"

#include <memory>
#include <utility>
#include <vector>

namespace platform {

class Class;

/// The root of everything that is known by its class's name, or that others call back.
///
/// A callback bound to an object dies with it: see Callback.h.
class Object : public std::enable_shared_from_this<Object> {
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object() { endCallbacks(); }

    static void* operator new(std::size_t size) { return pool::take(size); }
    static void operator delete(void* memory, std::size_t size) { pool::give(memory, size); }

    virtual const Class& objectClass() const = 0;

    /// True until the object has lost its last owner. Shared by every callback that is bound to the object.
    std::shared_ptr<const bool> life() const;

protected:
    /// What only a complete object can do, such as announcing itself. Runs once, at the end of create().
    virtual void onCreated() {}

private:
    template <class T, class... Arguments>
    friend std::shared_ptr<T> create(Arguments&&... arguments);
    friend class Dispatch;

    /// Gives a new object its first owner.
    static std::shared_ptr<Object> complete(Object* object);

    void endCallbacks() {
        if (_life)
            *_life = false;
    }

    mutable std::shared_ptr<bool> _life;
};

/// Marks that callbacks are running, for as long as it stands on the stack. An object that loses its last owner
/// meanwhile gets no more calls, and is deleted when the outermost dispatch has ended: so a view can be disposed of
/// inside its own event. Each thread has its own, and objects stay on theirs.
class Dispatch {
public:
    Dispatch() { ++_depth; }
    ~Dispatch() {
        if (--_depth == 0 && _hasRetired)
            deleteRetired();
    }
    Dispatch(const Dispatch&) = delete;
    Dispatch& operator=(const Dispatch&) = delete;

    static bool isRunning() { return _depth > 0; }

    /// Deletes an object that nobody owns any more, now or after the dispatch.
    struct Retire {
        void operator()(Object* object) const;
    };

private:
    static void deleteRetired();

    static inline constinit thread_local int _depth = 0;
    static inline constinit thread_local bool _hasRetired = false;
    static std::vector<std::shared_ptr<Object>>& retired();
};

/// Makes an object: constructs it, then lets it do what only a complete object can. The one way to make a view.
template <class T, class... Arguments>
std::shared_ptr<T> create(Arguments&&... arguments) {
    T* const object = new T(std::forward<Arguments>(arguments)...);
    return {Object::complete(object), object};
}

/// One more owner of an object that waits for something: [self = sharedFrom(this)] { ... }.
template <class T>
std::shared_ptr<T> sharedFrom(T* object) {
    return std::static_pointer_cast<T>(object->shared_from_this());
}

} // namespace platform
